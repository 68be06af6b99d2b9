// Takes reported hidden dangers and violations, and only such as a careful server would take.
import { now, type Call, type EhsServer } from '../kit'
import { arePictures, isViolation, type Danger, type EhsState } from './state'
import type { Inspections } from './tasks'

/**
 * Each of these must be present, though it may be empty unless a later check says otherwise. The
 * pieces are joined and split at spaces, hence the space at the end of all but the last.
 */
const usual =
  'companyId factoryId workAreaId groupId deptId acceptorId hiddenDangerName hiddenDangerLevelId hiddenDangerContent ' +
  'punishStandardId rectifyTime beforeImgStr findUser hiddenDangerType'
const ofViolation = 'breakRulesClass breakUserId breakDeptId deptType'

/** What is wrong with a record, if anything is. The first company group's form gives days for the mending. */
function fault(state: EhsState, sent: Record<string, any>, byDays: boolean): string | undefined {
  // Decides which fields are wanted, so it comes before the check that the type is one of the
  // four.
  const violation = isViolation(sent.hiddenDangerType)
  const wanted = `${usual} ${violation ? ofViolation : `hiddenDangerClass${byDays ? ' changeDay' : ''}`}`.split(' ')
  const missing = wanted.find(field => sent[field] === undefined)
  if (missing) return `缺少字段${missing}`
  // Fields beyond the wanted ones are refused as well, so a new field in the form must be added to
  // the lists above. riskId is optional for a hidden danger and unknown for a violation.
  const foreign = Object.keys(sent).find(field => !wanted.includes(field) && (violation || field !== 'riskId'))
  if (foreign) return `未知字段${foreign}`

  if (!['1', '2', '3', '4'].includes(String(sent.hiddenDangerType))) return '类型不正确'
  if (!String(sent.hiddenDangerName).trim() || !String(sent.hiddenDangerContent).trim()) return '名称和描述不能为空'
  if (!state.person(sent.findUser)) return '发现人不存在'
  if (!state.unit(sent.companyId)) return '公司不存在'
  // Levels that were left empty drop out, and the last one that remains is the unit concerned.
  const chosen = [sent.factoryId, sent.workAreaId, sent.groupId].filter(Boolean)
  const lowest = String(chosen.at(-1) ?? sent.companyId)
  // With factory 'A', work area 'B' and no group, deptId must be 'B'. If just the company was
  // chosen, it must be 1, whatever the company.
  if (String(sent.deptId) !== String(chosen.at(-1) ?? 1)) return '部门不正确'
  // The whole path has to agree, so a group without its work area, or a factory of another
  // company, is refused here.
  if (state.pathOf(lowest).join() !== [sent.companyId, ...chosen].join()) return '部门不属于该公司'
  if (!state.officers(lowest).some(({ userId }) => userId === String(sent.acceptorId))) return '安全员不负责该部门'
  const group = state.group(sent.hiddenDangerType)
  if (!state.grades[group].some(({ id }) => id === sent.hiddenDangerLevelId)) return '等级不正确'
  // A violation and the form without days must name a method from the list. A hidden danger by
  // days must leave punishStandardId empty, and any value is an error.
  const picksMethod = violation || !byDays
  if (picksMethod ? !state.methods[group].some(({ id }) => id === sent.punishStandardId) : sent.punishStandardId)
    return '处理方式不正确'
  const ofClass = violation ? sent.breakRulesClass : sent.hiddenDangerClass
  if (!state.classes.some(({ kind, dictValue }) => isViolation(kind) === violation && dictValue === ofClass))
    return '分类不正确'
  // The form by days sends the time of day too; the other sends the bare day.
  const moment = byDays ? /^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/ : /^\d{4}-\d\d-\d\d$/
  if (!moment.test(sent.rectifyTime)) return '整改期限不正确'
  // A whole number from 1 to 15. Number.isInteger is false for text, so '5' is refused.
  if (!violation && byDays && !(Number.isInteger(sent.changeDay) && sent.changeDay > 0 && sent.changeDay <= 15))
    return '整改天数不正确'
  // For deptType '1' both person and unit must be known here. For '2' the firm must be one of the
  // outsiders, while the person just has to be filled in. Other values fail.
  if (violation) {
    const known =
      sent.deptType === '1'
        ? state.person(sent.breakUserId) && state.unit(sent.breakDeptId)
        : sent.deptType === '2' && sent.breakUserId && state.outsiders.some(({ id }) => id === sent.breakDeptId)
    if (!known) return '违章人不正确'
  }
  if (!arePictures(sent.beforeImgStr)) return '照片不正确'
}

export function reporting(server: EhsServer, state: EhsState, riskPoints: Inspections['riskPoints']) {
  // Expects a record that has been checked. What stands after the spread can't be overruled by the
  // sender: the type becomes text, the status 6, and the history starts empty before note adds the
  // first line.
  function keep(sent: Record<string, any>) {
    const danger = state.dangers.save({
      riskDangerTypeId: riskPoints.find(sent.riskId)?.riskClassifityId,
      ...sent,
      hiddenDangerType: String(sent.hiddenDangerType),
      status: 6,
      findTime: now(),
      history: [],
    } as unknown as Danger)
    state.note(danger, danger.findUser, isViolation(danger.hiddenDangerType) ? '违章录入' : '隐患录入')
  }
  // Makes one handler for each form. The message goes out under both msg and returnMessage, for
  // refusals and successes alike.
  const save =
    (byDays: boolean) =>
    ({ data }: Call) => {
      const words = fault(state, data, byDays)
      if (words) return { code: 500, msg: words, returnMessage: words }
      keep(data)
      return { code: 0, msg: '操作成功', returnMessage: '操作成功' }
    }
  // Each company group has its own form, but inspections open the first one's on both servers.
  server.on('subMitaddSaveNew', save(true))
  server.on('subMitaddSave', save(false))

  server.on('ehsHiddenTroubleAccountGetDangerById', ({ data }) => {
    const danger = state.dangers.find(data.id)
    return danger ? state.readBack(danger) : {}
  })

  /** Files what was found in an inspection and sent with the item's result; tells what is wrong with it. */
  return (found: Record<string, any>): string | undefined => {
    // Here the levels are worked out from deptId instead of being sent, and missing ones become
    // empty texts. A unit without a path has no company and is refused below.
    const [companyId, factoryId = '', workAreaId = '', groupId = ''] = state.pathOf(String(found.deptId))
    const type = String(found.hiddenDangerType)
    if (!companyId || !['1', '2', '3'].includes(type)) return '部门或类型不正确'
    if (!String(found.hiddenDangerName ?? '').trim() || !String(found.hiddenDangerContent ?? '').trim())
      return '名称和描述不能为空'
    if (!state.officers(found.deptId).some(({ userId }) => userId === found.acceptorId)) return '安全员不负责该部门'
    if (!arePictures(found.beforeImgStr)) return '照片不正确'
    if (!/^\d{4}-\d\d-\d\d$/.test(found.rectifyTime)) return '整改期限不正确'
    // "003" stands for any grade; the result tells whether it is an ordinary one.
    const grades = state.grades[state.group(type)]
    // A grade id that is known for this type is kept. Otherwise result '2' takes the first grade
    // of the list and any other result the second, so the order of state.grades matters here.
    const grade =
      grades.find(({ id }) => id === found.hiddenDangerLevelId) ?? grades[found.inspectionResult === '2' ? 0 : 1]
    // Fields are picked by name because the inspection's result comes in the same object and
    // doesn't belong in the record.
    const { hiddenDangerName, hiddenDangerContent, acceptorId, rectifyTime, beforeImgStr, findUser, riskId } = found
    const { punishStandardId = '', deptType, breakUserId, breakDeptId, riskDangerTypeId } = found
    keep({
      ...{ companyId, factoryId, workAreaId, groupId, deptId: found.deptId, riskId, riskDangerTypeId },
      ...{ hiddenDangerName, hiddenDangerContent, acceptorId, rectifyTime, beforeImgStr, findUser, punishStandardId },
      ...(deptType && { deptType, breakUserId, breakDeptId }),
      hiddenDangerType: type,
      hiddenDangerLevelId: grade.id,
    })
  }
}
