// Counts the records that people have reported: the ledger by department, and the month's statistics.
import { ehsRefuse, now, type Call, type EhsServer } from '../kit'
import { withoutPhotos, type Danger, type EhsState } from './state'
import type { Inspections } from './tasks'

const inRange = (start = '', end = '') => {
  return ({ findTime }: Danger) => findTime.slice(0, 10) >= start && (!end || findTime.slice(0, 10) <= end)
}
const isLate = ({ status, rectifyTime }: Danger) => status === 1 && `${rectifyTime} 23:59:59`.slice(0, 19) < now()

function tally(dangers: Danger[]) {
  const due = dangers.filter(({ status }) => [1, 2, 3].includes(status))
  const mended = due.filter(({ status }) => status !== 1)
  return {
    found: dangers.length,
    due: due.length,
    late: due.filter(isLate).length,
    rate: due.length ? mended.length / due.length : null,
  }
}

export function ledger(server: EhsServer, state: EhsState, { riskPoints }: Inspections) {
  const { units, unit, person, dangers } = state
  const isIn = (id: unknown) => (danger: Danger) => state.pathOf(String(danger.deptId)).includes(String(id))
  const pointsIn = (id: string) => riskPoints.rows.filter(({ unit }) => state.pathOf(unit).includes(id))
  const partsOf = (id: string) => units.filter(({ parentId }) => parentId === id)

  /** The records of a unit by its parts; those filed under the unit itself stand first. */
  function byPart(id: string, wanted: Danger[]) {
    const parts = partsOf(id)
    if (!parts.length) return []
    const own = wanted.filter(({ deptId }) => String(deptId) === id)
    return [{ part: unit(id)!, found: own }, ...parts.map(part => ({ part, found: wanted.filter(isIn(part.deptId)) }))]
      .filter(({ found }) => found.length)
      .map(({ part: { deptId, deptName }, found }) => ({ deptId, deptName, dangers: found }))
  }

  /** Answers people that the server knows, with the company that they work in. */
  const known = (answer: (company: string, call: Call) => unknown) => (call: Call) => {
    const company = person(call.params.userId)?.path[0]
    return company ? answer(company, call) : ehsRefuse('用户不存在')
  }

  server.on(
    'ehsRiskHiddenList',
    known((company, { data }) => {
      const ofKind = ({ hiddenDangerType }: Danger) =>
        !data.hiddenDangerType || hiddenDangerType === String(data.hiddenDangerType)
      const wanted = dangers.rows.filter(inRange(data.startTime, data.endTime)).filter(ofKind)
      let sofar: Danger[] = []
      return byPart(data.deptId || company, wanted).map(({ dangers: found, ...part }) => {
        sofar = [...sofar, ...found]
        const { found: findHidden, due: zgHidden, late: hiddenOverdueNum, rate } = tally(found)
        return {
          ...part,
          findHidden,
          zgHidden,
          hiddenOverdueNum,
          hiddenDangersRectification: rate,
          countTaskDoneNum: tally(sofar).rate,
        }
      })
    }),
  )

  server.on('ehsHiddenTroubleAccountTroubleListByDeptId', call => {
    const { deptId, factoryId, companyId, startTimeStr, endTimeStr, hiddenDangerType, hiddenDangerName, status } =
      call.data
    const tests = [
      inRange(startTimeStr, endTimeStr),
      isIn(deptId || factoryId || companyId),
      (danger: Danger) => !hiddenDangerType || danger.hiddenDangerType === String(hiddenDangerType),
      (danger: Danger) => !hiddenDangerName || danger.hiddenDangerName.includes(hiddenDangerName),
      (danger: Danger) => !status || String(danger.status) === String(status),
    ]
    const { rows, total } = dangers.page(call, danger => tests.every(fits => fits(danger)))
    return { code: 0, msg: '查询成功', rows: rows.map(state.readBack).map(withoutPhotos), total }
  })

  const departments = (company: string) => partsOf(company).filter(({ deptLevel }) => deptLevel === '2')
  const monthOf = ({ data }: Call) => String(data.rectifyTime).slice(0, 7)

  server.on(
    'ehsRiskTableDeptList',
    known(company => departments(company).map(({ deptId, deptName }) => ({ deptId, deptName }))),
  )
  // Each risk point is inspected weekly; the month's inspections are done as far as the month has come.
  server.on(
    'ehsRiskRiskTableList',
    known((company, call) => {
      const month = monthOf(call)
      const today = now()
      if (month > today.slice(0, 7)) return []
      const part = month < today.slice(0, 7) ? 1 : Number(today.slice(8, 10)) / 31
      return departments(company)
        .filter(({ deptId }) => !call.data.deptId || deptId === call.data.deptId)
        .map(({ deptId, deptName }) => ({ deptName, countRiskNum: pointsIn(deptId).length }))
        .filter(({ countRiskNum }) => countRiskNum)
        .map(({ deptName, countRiskNum }) => {
          const monthCount = countRiskNum * 4
          const countTaskCover = Math.floor(monthCount * part * (0.8 + (countRiskNum % 3) / 10)) / monthCount
          return {
            deptName,
            countRiskNum,
            countRiskNumCover: Math.min(1, countTaskCover * 2),
            monthCount,
            countTaskCover,
          }
        })
    }),
  )
  server.on(
    'ehsRiskHiddenTableList',
    known((company, call) => {
      const wanted = dangers.rows.filter(({ findTime }) => findTime.startsWith(monthOf(call)))
      return byPart(company, wanted)
        .filter(({ deptId }) => !call.data.deptId || deptId === call.data.deptId)
        .map(({ deptName, dangers: found }) => {
          const { found: monthCount, late: hiddenOverdueNum, rate: hiddenTroubleCorrectionRate } = tally(found)
          return { deptName, monthCount, hiddenTroubleCorrectionRate, hiddenOverdueNum }
        })
    }),
  )
}
