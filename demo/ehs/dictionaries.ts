// The lists that safety forms choose from.
import type { Call, EhsServer } from '../kit'
import { isViolation, type EhsPerson, type EhsState } from './state'
import { inspectionsOf } from './tasks'

export function dictionaries(server: EhsServer, state: EhsState) {
  const { units, below, person, people, grades, methods, group, classes, catalogue, officers, dangers } = state

  server.on('getComlist', () => units.filter(unit => unit.deptLevel === '1'))
  // A person's own company with all its units, the own department marked.
  server.on('getNewDeptSelectData', call => {
    const [company = '1', department] = person(call.params.userId)?.path ?? []
    return below(company).map(unit => ({ ...unit, delFlag: unit.deptId === department ? '1' : '0' }))
  })
  server.on('getahbDeptSelectData', call => below(call.params.comid))

  const gradeList = ({ data }: Call) =>
    grades[group(data.levelType)].map(({ id, name }) => ({ hiddenDangerLevelId: id, hiddenDangerLevelName: name }))
  server.on('getYHDJ', gradeList)
  // Inspectors choose among the dangers' official names.
  server.on('getEhsHiddenDangerLevellist', call =>
    gradeList(call).map(({ hiddenDangerLevelName: name, ...grade }) => ({
      ...grade,
      hiddenDangerLevelName: group(call.data.levelType) === 'danger' ? `${name.slice(0, 2)}事故隐患` : name,
    })),
  )

  const methodList = ({ data }: Call) =>
    methods[String(data.punishStandardType) === '2' ? 'violation' : 'danger'].map(({ id, name }) => ({
      punishStandardId: id,
      punishStandardName: name,
    }))
  server.on('getCLFS', methodList)
  server.on('getEhsPunishStandardlist', methodList)

  const classList =
    (violations: boolean) =>
    ({ data }: Call) =>
      classes
        .filter(({ kind }) => (data.dictValue ? kind === String(data.dictValue) : isViolation(kind) === violations))
        .map(({ dictLabel, dictValue }) => ({ dictLabel, dictValue }))
  server.on('getEhsHiddenDangerClass', classList(false))
  server.on('getEhsBreakRulesClass', classList(true))
  server.on('getEhsHdBreakTypeList', ({ data }) => ({ code: 0, rows: catalogue(data.typeClass) }))

  const officerList = ({ data }: Call) => {
    // Of a scanned risk point the phones know nothing else.
    const deptId = data.deptId || inspectionsOf(state).riskPoints.find(data.riskId)?.unit
    return officers(deptId).map(({ userId, userName }) => ({
      deptName: state.unit(deptId)?.deptName,
      acceptorId: userId,
      acceptorName: userName,
      principalId: userId,
    }))
  }
  server.on('selectAcceptorName', officerList)
  server.on('selectAcceptorNames', officerList)

  server.on('partyTheThird', () => state.outsiders)

  const lookedUp = (found?: EhsPerson) => {
    if (!found) return {}
    const deptId = found.path.at(-1)
    const thisYear = String(new Date().getFullYear())
    return {
      userId: found.userId,
      userName: found.userName,
      violationCount: dangers.rows.filter(
        ({ breakUserId, findTime }) => breakUserId === found.userId && findTime.startsWith(thisYear),
      ).length,
      ...(deptId && { deptId, deptName: state.unit(deptId)?.deptName, breakDeptId: found.path[1] ?? deptId }),
    }
  }
  server.on('setUserIdDeptByEmpNo', call => lookedUp(person(call.params.userNo)))
  server.on('setUserIdDeptByEmpNoOrName', ({ params }) =>
    lookedUp(
      person(params.userId) ??
        people.find(({ userName, path }) => userName === params.userId && (!path[0] || path[0] === params.companyId)),
    ),
  )
}
