// Risk points as the offices see them: counted by unit, with those that inspections cover, and new ones under audit.
import { collection, momentAgo, ehsOk, ehsRefuse, mayDecide, NOT_YOURS, now, type Call, type EhsServer } from '../kit'
import type { RiskPoint } from './riskPoints'
import type { EhsState } from './state'
import type { Inspections } from './tasks'

/**
 * A date of null marks a step that is still open; pending looks for exactly that.
 */
interface Step {
  id: string
  userId: string
  approvalDate: string | null
  approvalResult: string | null
  remark?: string
}
/**
 * Holds its own copy of the risk point, which enters riskPoints when the last step is passed.
 */
interface Audit {
  riskId: string
  risk: RiskPoint
  steps: Step[]
}

/** New risk points, each like one that is known. */
const planned = (second: boolean) =>
  second
    ? [
        ['5号液压试验台', '1号液压试验台'],
        ['二号电镀槽区', '电镀槽区'],
      ]
    : [
        ['23号车床', '1号车床'],
        ['24号车床', '1号车床'],
        ['二号油料库', '油料库'],
      ]

export function riskAudits(server: EhsServer, state: EhsState, { riskPoints, tasks, headOf }: Inspections) {
  const { units, unit, pathOf, person, nameOf, second } = state
  const lowestUnit = (userId: string) => unit(person(userId)?.path.at(-1))?.deptName

  // Counts

  const pointsIn = (id: string) => riskPoints.rows.filter(risk => pathOf(risk.unit).includes(id))
  const partsOf = (id: string) => units.filter(({ parentId }) => parentId === id)
  // Wraps a handler that needs the company of the asking user, and refuses users who are unknown
  // or have none.
  const ofCompany = (answer: (company: string) => unknown) => (call: Call) => {
    const company = person(call.params.userId)?.path[0]
    return company ? answer(company) : ehsRefuse('用户不存在')
  }
  server.on(
    'riskTableList',
    ofCompany(company =>
      partsOf(company)
        .map(({ deptId, deptName }) => ({ deptId, deptName, points: pointsIn(deptId) }))
        .filter(({ points }) => points.length)
        .map(({ points, ...department }) => {
          // Grades 1 to 4 in this order. A point with another grade would still count in
          // riskCount.
          const [heightRisk, higher, generalRisk, lowRisk] = [1, 2, 3, 4].map(
            grade => points.filter(({ riskGrade }) => riskGrade === grade).length,
          )
          return { ...department, riskCount: points.length, heightRisk, higher, generalRisk, lowRisk }
        }),
    ),
  )

  /** The parts of a unit; the risk points that belong to the unit itself stand first. */
  function coverage(id: string) {
    // One task for the risk point is enough, whether it is done or not.
    const isCovered = (risk: RiskPoint) => tasks.rows.some(task => task.risk?.riskId === risk.riskId)
    const own = pointsIn(id).filter(risk => risk.unit === id)
    const parts = partsOf(id).map(part => ({ part, points: pointsIn(part.deptId) }))
    // Own points and those of the parts don't overlap, so the rows add up to the whole unit. Rows
    // without points must go before the share is worked out, or it would divide by zero; 3 covered
    // of 4 give 0.75.
    return [{ part: unit(id)!, points: own }, ...parts]
      .filter(({ points }) => points.length)
      .map(({ part: { deptId, deptName, deptLevel }, points }) => {
        const coverCount = points.filter(isCovered).length
        const riskCount = points.length
        return { deptName, deptLevel, riskSubDeptId: deptId, riskCount, coverCount, riskCover: coverCount / riskCount }
      })
  }
  server.on('TaskTable', ofCompany(coverage))
  server.on('TaskDownTable', ({ params }) => (unit(params.deptId) ? coverage(params.deptId) : ehsRefuse('部门不存在')))

  // Audits: the head of the department decides first, then the company's safety officer.

  let lastStep = 0
  // With a result the step counts as decided and gets a date. Without one, && passes the null on
  // and the step is open.
  const step = (userId: string, approvalResult: string | null = null): Step => ({
    id: String(++lastStep),
    userId,
    approvalDate: approvalResult && momentAgo(1, '09:20:00'),
    approvalResult,
  })
  const officerOf = (id: string) =>
    state.people.find(({ job, path }) => job === '安全员' && path[0] === pathOf(id)[0])!.userId
  // Each audit starts with the submission already done by the person in charge and the head's step
  // open. The model must exist under its exact name. The first ids are FX1901 on one server and
  // FX5901 on the other.
  const audits = collection<Audit>(
    planned(second).map(([riskName, like], at) => {
      const model = riskPoints.rows.find(risk => risk.riskName === like)!
      const risk = { ...model, riskName, riskId: `FX${second ? 5 : 1}90${at + 1}`, assetsNo: '' }
      return { riskId: risk.riskId, risk, steps: [step(risk.chargePerson, '提交'), step(headOf(risk.unit).userId)] }
    }),
    'riskId',
  )
  // At most one step is open at a time, because the next is added after the one before has been
  // passed. Undefined means that the audit is over.
  const pending = ({ steps }: Audit) => steps.find(({ approvalDate }) => !approvalDate)
  const waitsFor = (userId: unknown) => (audit: Audit) => pending(audit)?.userId === String(userId)

  server.on('get_list', call => {
    const { approvalUser, factoryId, riskWorkAreaId, deptId, riskTeamId, riskClassify, riskGrade, riskName } = call.data
    // Filters left empty drop out. The rest must all lie on the path of the unit, so with no
    // filter every risk point fits.
    const asked = [factoryId, riskWorkAreaId, deptId, riskTeamId].filter(Boolean).map(String)
    const fits = (risk: RiskPoint) =>
      asked.every(id => pathOf(risk.unit).includes(id)) &&
      (!riskClassify || risk.riskClassifityId === riskClassify) &&
      (!riskGrade || risk.riskGrade === Number(riskGrade)) &&
      risk.riskName.includes(riskName ?? '')
    // For an approver the risk points under audit are put into a collection of their own, so that
    // filtering and paging work as for the known ones.
    const known = approvalUser
      ? collection(
          audits.rows.filter(waitsFor(approvalUser)).map(({ risk }) => risk),
          'riskId',
        )
      : riskPoints
    const { rows, total } = known.page(call, fits)
    return ehsOk.rows(
      rows.map(({ riskId, riskName, riskGrade, chargePerson }) => ({
        riskId,
        riskName,
        riskGrade,
        chargePerson: nameOf(chargePerson),
      })),
      total,
    )
  })

  const detail = ({ contents, chargePerson, ...risk }: RiskPoint) => ({
    ...risk,
    reportingTime: momentAgo(30, '10:15:00'),
    ehsRiskContents: contents,
    chargePerson: nameOf(chargePerson),
    chargePersonName: nameOf(chargePerson),
  })
  server.on('getUpdateRiskMsgById', ({ query }) => {
    const risk = riskPoints.find(query.riskId)
    return risk ? detail(risk) : ehsRefuse('风险点不存在')
  })
  server.on('selectApprovalLogByRiskId', ({ params }) => {
    const audit = audits.find(params.id)
    if (!audit) return ehsRefuse('风险点不存在')
    // The company's name is skipped. A unit high up has a short path, and the levels below it stay
    // undefined.
    const [, riskBranchFactory, riskWorkArea, riskTeam] = pathOf(audit.risk.unit).map(id => unit(id)!.deptName)
    return {
      ...detail(audit.risk),
      ...{ riskBranchFactory, riskWorkArea, riskTeam },
      riskClassifyName: audit.risk.kind,
      ehsApprovalLogs: audit.steps.map(({ userId, ...one }) => ({
        ...one,
        userName: nameOf(userId),
        deptName: lowestUnit(userId),
      })),
    }
  })
  server.on('approvalRisk', ({ data, caller }) => {
    const audit = audits.find(data.riskId)
    const mine = audit && pending(audit)
    // The id must be that of the open step, so a decision sent twice, or from a page loaded before
    // the last step, is refused. This is asked before whose turn it is.
    if (!mine || mine.id !== String(data.id)) return ehsRefuse('该风险点已审核')
    if (!mayDecide(caller, mine.userId)) return ehsRefuse(NOT_YOURS)
    if (!['通过', '驳回'].includes(data.approvalResult)) return ehsRefuse('审核结果不正确')
    Object.assign(mine, { approvalDate: now(), approvalResult: data.approvalResult, remark: data.remark })
    // No step follows a refusal. The audit then waits for nobody, and its risk point stays out of
    // riskPoints.
    if (data.approvalResult === '驳回') return ehsOk()
    const officer = officerOf(audit.risk.unit)
    // Compares persons, not positions: where the safety officer is also the head of the
    // department, one approval is enough. Otherwise the officer's step is opened next.
    if (mine.userId === officer) riskPoints.save(audit.risk)
    else audit.steps.push(step(officer))
    return ehsOk()
  })

  return { waiting: (userId: string) => audits.rows.filter(waitsFor(userId)).length }
}
