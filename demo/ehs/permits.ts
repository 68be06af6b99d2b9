// Permits for dangerous work: who has applied, whose turn it is, and what each of them must answer.
import { formatDate } from '../../src/common/date'
import { checklists } from '../../src/areas/permits/checklists'
import { collection, ehsOk, mayDecide, now, type Call, type EhsServer } from '../kit'
import { png } from '../png'
import { arePictures, type EhsState } from './state'

/**
 * Mutable record that approve and makeVoid move along. The pair of status and confirmingPerson is
 * changed together by turn, so a permit can't stand in one state and wait for the person of
 * another.
 */
interface Permit {
  id: string
  /** As the app knows it; 12 is void. */
  status: number
  /** What was applied for. */
  form: Record<string, string>
  /** Whose turn it is. */
  confirmingPerson: string
  applicationTime: string
  /**
   * Starts as the end applied for. A day sent in state 7 replaces it.
   */
  end: string
  /** 1 it was returned, 2 its work takes longer. */
  returnDelayFlag: number
  reasonsDisagreement?: string
  /**
   * The next three are filled in as approvers name their successors: officer in state 2, head in
   * state 3, reviewer in state 5 and there just for licence level 1. Until then they are
   * undefined.
   */
  officer?: string
  head?: string
  reviewer?: string
  /**
   * In data1 stands what was done, in data2 the opinion or reason, or an empty text.
   */
  history: { userName: string; data1: string; data2: string; approvalDate: string }[]
}

type Sent = Record<string, any>
type Next = [status: number, person: string]
interface Step {
  name: string
  /** What the approval must bring; the first is the opinion. */
  fields: string
  /** The code that it comes with, where that isn't the state's. */
  code?: number
  /** Nothing when somebody is named who can't be. */
  next(permit: Permit, sent: Sent): Next | undefined
}

/**
 * Neither this nor CLOSED has an entry in steps, so approve answers 0 for both and nothing leads
 * out of them.
 */
const VOID = 12
const CLOSED = 9

/**
 * Names of the form fields that hold a photo, taken from the checklists; rows without one add
 * nothing. The third party's photo isn't taken from those rows and is appended by hand. Both apply
 * and the reading of a permit go through this list.
 */
const photos = checklists.flatMap(({ rows }) => rows.flatMap(({ photo }) => photo ?? [])).concat('partyTheThirdImg')
/**
 * Tests the shape, not the calendar. With year, month and day at fixed widths, two such texts can
 * be compared with > as they are.
 */
const isDay = (text: unknown) => /^\d{4}-\d\d-\d\d$/.test(String(text))

export function permits(server: EhsServer, state: EhsState) {
  const { people, person, nameOf, pathOf, unit, outsiders } = state
  const all = collection<Permit>([], 'id', 'status')
  const pictures = new Map<string, string>()

  // A path runs from the company downwards, so [0] is the company and [1] the department. For a
  // unit without a second level this is undefined, which factoryOf uses to fall back on the
  // applicant.
  const departmentOf = (unitId: unknown) => pathOf(String(unitId))[1]
  const companyOf = (unitId: unknown) => pathOf(String(unitId))[0] ?? '1'
  // Every company needs somebody with this job: the result is read without a check, and a company
  // without one would throw here.
  const safetyOf = (unitId: unknown) =>
    people.find(({ job, path }) => job === '安全员' && path[0] === companyOf(unitId))!.userId
  // A department without a head is answered for by the company's safety officer, so a turn doesn't
  // end up with nobody.
  const headOf = (unitId: unknown) => {
    const department = departmentOf(unitId)
    return people.find(({ job, path }) => job === '部门负责人' && path[1] === department)?.userId ?? safetyOf(unitId)
  }
  /** The department that answers for the work: where it takes place, else the applicant's own. */
  const factoryOf = ({ form }: Permit) => departmentOf(form.deptId) ?? person(form.applicantId)?.path[1] ?? '1'
  // Uses || and not ??, because a form may carry an empty guardianId; the applicant then confirms
  // in the guardian's place.
  const guardianOf = ({ form }: Permit) => form.guardianId || form.applicantId
  // People of the same company whose department has the same name as the safety officer's. If the
  // officer has no department, the right side is undefined, and the '' on the left keeps people
  // without a department from matching it.
  const reviewersOf = (company: unknown) =>
    people.filter(
      ({ path }) =>
        path[0] === companyOf(company) &&
        (unit(path[1])?.deptName ?? '') === unit(departmentOf(safetyUnit(company)))?.deptName,
    )
  const safetyUnit = (company: unknown) => person(safetyOf(company))!.path.at(-1)

  // Keyed by the state a permit is in. The usual way is 1, 2, 3, 5, 7, 8, 11 and then closed; 4
  // comes in between when another department is affected, 6 and 10 follow 5 for licence level 1.
  // From 7 a permit can go back to 1 for longer work. A next that returns undefined makes approve
  // refuse.
  const steps: Record<number, Step> = {
    1: { name: '监护人确认', fields: 'guardianTextarea deptId', next: permit => [2, headOf(factoryOf(permit))] },
    2: {
      name: '部门负责人审批',
      fields: 'opinionsApplication acceptorId confirmingPerson',
      // The chosen person must be one of the officers for the department that answers for the
      // work. The choice is also kept on the permit, for selectMaxFlowNumById and the person's own
      // task list.
      next(permit, { acceptorId }) {
        if (!state.officers(factoryOf(permit)).some(({ userId }) => userId === acceptorId)) return
        permit.officer = acceptorId
        return [3, acceptorId]
      },
    },
    3: {
      name: '安全员审批',
      fields: 'acceptorTextarea isInfluence acceptorUserId',
      // isInfluence '2' goes straight to 5. Otherwise the head of the affected department decides
      // first in 4, and head has to be remembered here because the step after that hands the turn
      // to them.
      next(permit, { isInfluence, influenceDeptId, acceptorUserId }) {
        if (!person(acceptorUserId)) return
        permit.head = acceptorUserId
        if (isInfluence === '2') return [5, acceptorUserId]
        if (unit(influenceDeptId)) return [4, headOf(influenceDeptId)]
      },
    },
    4: { name: '影响方审批', fields: 'influenceTextarea', next: permit => [5, permit.head!] },
    5: {
      name: '部门负责人审核',
      fields: 'annulusSecurityone',
      // Licence levels other than '1' are done here and go to the applicant in 7. Level '1' needs
      // a reviewer out of reviewersOf, and without a valid one the approval is refused.
      next(permit, { annulusUserId }) {
        if (permit.form.licenceLevel !== '1') return [7, permit.form.applicantId]
        if (!reviewersOf(factoryOf(permit)).some(({ userId }) => userId === annulusUserId)) return
        permit.reviewer = annulusUserId
        return [6, annulusUserId]
      },
    },
    6: {
      name: '安环部审核',
      fields: 'factoryDeptTextarea licenceLevel',
      code: 10,
      // An approval in state 6 arrives with status '10', the same as one in state 10 itself, so
      // the permit's own state tells which of the two it is.
      next: permit => [10, safetyOf(factoryOf(permit))],
    },
    10: { name: '安环部审批', fields: 'annulusSecurity', next: permit => [7, permit.form.applicantId] },
    7: {
      name: '申请结束',
      fields: 'constructionEndTime',
      // Without a proper day the work is over and the guardian confirms that in 8. With one, the
      // permit takes the new end and goes through the approvals again from 1, marked by flag 2.
      next(permit, { constructionEndTime }) {
        if (!isDay(constructionEndTime)) return [8, guardianOf(permit)]
        Object.assign(permit, { end: constructionEndTime, returnDelayFlag: 2 })
        return [1, guardianOf(permit)]
      },
    },
    8: { name: '同意结束', fields: '', next: permit => [11, safetyOf(factoryOf(permit))] },
    11: { name: '关闭许可证', fields: '', next: () => [CLOSED, ''] },
  }

  function note(permit: Permit, who: string, data1: string, data2 = '') {
    permit.history.push({ userName: nameOf(who), data1, data2, approvalDate: now() })
  }
  function turn(permit: Permit, [status, confirmingPerson]: Next) {
    Object.assign(permit, { status, confirmingPerson })
  }

  /** 1 when it is done, 0 when it doesn't belong to the permit's state. */
  function approve(sent: Sent, by: string): 0 | 1 {
    const permit = all.find(sent.id)
    // Undefined for an unknown id as well as for a closed or void permit; the next line refuses
    // both.
    const step = permit && steps[permit.status]
    if (!step) return 0
    const { status } = permit
    // Code '19' sends a permit back instead of on. It needs a reason and one of the approving
    // states. Longer work can't be sent back; a refusal there goes through makeVoid.
    if (sent.status === '19') {
      if (![2, 3, 4, 5, 6, 10].includes(status) || !sent.reasonsDisagreement || permit.returnDelayFlag === 2) return 0
      note(permit, by, '退回', sent.reasonsDisagreement)
      Object.assign(permit, { returnDelayFlag: 1, reasonsDisagreement: sent.reasonsDisagreement })
      // The round begins anew with the guardian. Flag 1 and the reason stay readable meanwhile;
      // the flag is cleared when the permit reaches 7.
      turn(permit, [1, guardianOf(permit)])
      return 1
    }
    // Splitting an empty text gives one empty name. Without the filter, states 8 and 11 would
    // demand a field called '' and could not be passed.
    const fields = step.fields.split(' ').filter(Boolean)
    // A field has to be there but may be empty. The status sent must fit the present state, so an
    // approval sent twice is refused once the permit has moved on, except from 6 to 10, which
    // share a code; there the change of person has to stop it.
    if (sent.status !== String(step.code ?? status) || fields.some(field => sent[field] === undefined)) return 0
    // Comes before the note, so that a refused approval leaves no line in the history.
    const next = step.next(permit, sent)
    if (!next) return 0
    // The first field is the opinion, except in 7, where it is a day and is left out. States 8 and
    // 11 have no fields, the lookup gives undefined, and note turns that into an empty text.
    note(permit, by, step.name, status === 7 ? '' : sent[fields[0]])
    turn(permit, next)
    // All approvals of this round are in, so neither "returned" nor "takes longer" applies any
    // more. Left at 2, the flag would keep a later round from being sent back.
    if (next[0] === 7) permit.returnDelayFlag = 0
    return 1
  }

  // Here it is checked whose turn it is; approve itself doesn't ask. Server handlers therefore
  // have to come through this, while past calls approve directly.
  const decide = ({ data, caller }: Call) =>
    mayDecide(caller, all.find(data.id)?.confirmingPerson) ? approve(data, caller!.employeeNo) : 0

  const hasRight = (userId: unknown) => person(userId)?.job === '安全员'
  // Narrower than makeVoid: it fills the list of permits to be voided, with those in state 7 of
  // the officer's own company.
  const mayVoid = (userId: string, permit: Permit) =>
    permit.status === 7 && hasRight(userId) && safetyOf(factoryOf(permit)) === userId

  // Two forms arrive here. One names toVoidPeopleUserId and must give a reason in words; the other
  // leaves it out and must bring pictures.
  function makeVoid({ data, caller }: Call): 0 | 1 {
    const { id, cancellationReason, cancellationReasonImgUrl, toVoidPeopleUserId: userId } = data
    const permit = all.find(id)
    if (!permit || [CLOSED, VOID].includes(permit.status)) return 0
    const officer = safetyOf(factoryOf(permit))
    // With a photo the officer may do it at any time, else while the work goes on. Longer work is void when an approver refuses.
    const isTheirs = userId && permit.returnDelayFlag === 2 && mayDecide(caller, permit.confirmingPerson)
    // Without a named person any state that isn't final will do; with one the permit must be in 7.
    const isRunning = !userId || permit.status === 7
    if (!isTheirs && !(isRunning && mayDecide(caller, officer))) return 0
    if (!(userId ? cancellationReason : arePictures(cancellationReasonImgUrl))) return 0
    note(permit, caller!.employeeNo, '作废', cancellationReason)
    turn(permit, [VOID, ''])
    return 1
  }

  function apply(form: Record<string, string>): 0 | 1 {
    const {
      applicantId,
      workingHeight,
      constructionTimeStr: from,
      constructionEndTimeStr: until,
      jobDescription,
    } = form
    // A missing or unreadable height becomes NaN, for which both comparisons are false. The
    // negated range thus refuses it, where "height < 3 || height > 100" would let it through.
    const height = Number(workingHeight)
    if (!person(applicantId) || !(height >= 3 && height <= 100) || !jobDescription) return 0
    if (!isDay(from) || !isDay(until) || from > until) return 0
    // A photo has to be uploaded first, and the form then carries the name that addhighRiskImg
    // gave. Empty photo fields pass.
    if (photos.some(field => form[field] && !pictures.has(form[field]))) return 0
    const permit = all.save({
      form,
      status: 1,
      applicationTime: now(),
      end: until,
      returnDelayFlag: 0,
      history: [],
    })
    // Set after saving because guardianOf takes a whole permit. Until this line the permit waits
    // for nobody.
    permit.confirmingPerson = guardianOf(permit)
    note(permit, applicantId, '申请')
    return 1
  }

  // The day of application without its hyphens, then the id: eight digits followed by 7 for the
  // permit with id 7.
  const codeOf = ({ id, applicationTime }: Permit) => `GW${applicationTime.slice(0, 10).replaceAll('-', '')}${id}`
  const toRow = (permit: Permit) => ({
    id: permit.id,
    highRiskCode: codeOf(permit),
    applicantName: nameOf(permit.form.applicantId),
    status: permit.status,
    licenceLevel: permit.form.licenceLevel,
    confirmingPersonName: nameOf(permit.confirmingPerson),
    jobDescription: permit.form.jobDescription,
    effectiveEndTime: permit.end,
  })
  const firmName = (id?: string) => outsiders.find(firm => firm.id === id)?.companyName ?? ''

  server.on('gwzy_initSelect', ({ params }) => ({ userId: params.userId, userName: nameOf(params.userId) }))
  server.on('get_jianhu', () => outsiders)
  server.on('selectParentAndChildById', ({ params }) => state.below(person(params.userId)?.path[0] ?? '1'))
  server.on('queryUserDept', ({ params }) =>
    people.filter(({ path }) => path.includes(params.selectId)).map(({ userId, userName }) => ({ userId, userName })),
  )
  // Names count on from the size of the map, which works because nothing is removed from it. past
  // has put one picture in, so the first upload becomes permit-2.jpg.
  server.on('addhighRiskImg', ({ data }) => {
    if (!arePictures(data.img)) return { imgUrl: '' }
    const imgUrl = `permit-${pictures.size + 1}.jpg`
    pictures.set(imgUrl, data.img)
    return { imgUrl }
  })
  server.on('gwzy_submitApply', ({ data }) => apply(data))

  // One address serves two views: num 1 gives the head of the permit with its history, everything
  // else the form as filled in.
  server.on('gwzy_getHighriskById', ({ data }) => {
    const permit = all.find(data.id)
    if (!permit) return { code: 500, msg: '许可证不存在' }
    const { form, status, applicationTime, history } = permit
    const applicant = person(form.applicantId)!
    if (String(data.num) === '1')
      return {
        applicantName: applicant.userName,
        appDeptName: unit(applicant.path[1] ?? applicant.path[0])?.deptName,
        applicationTime,
        status,
        licenceLevel: form.licenceLevel,
        deptId: form.deptId,
        factoryId: factoryOf(permit),
        companyId: companyOf(factoryOf(permit)),
        ehsHighriskLog: history,
      }
    // The order matters: the form comes first, and what follows overwrites its photo names and
    // some ids with contents and readable names.
    return {
      ...form,
      // To be seen, photos come whole.
      ...Object.fromEntries(photos.map(field => [field, pictures.get(form[field]) ?? ''])),
      guardianName: nameOf(form.guardianId),
      partyTheThirdUserName: form.partyTheThirdUserId,
      partyTheThirdSuperviseId: firmName(form.partyTheThirdSuperviseId),
      partyTheThirdConsId: firmName(form.partyTheThirdConsId),
      constructionDeptName: unit(form.constructionDeptId)?.deptName ?? '',
      deptName: unit(form.deptId)?.deptName ?? '',
      effectiveStartTime: form.constructionTimeStr,
      effectiveEndTime: permit.end,
      returnDelayFlag: permit.returnDelayFlag,
      reasonsDisagreement: permit.reasonsDisagreement ?? null,
    }
  })

  const waitsFor = (userId: unknown) => (permit: Permit) => permit.confirmingPerson === String(userId)
  server.on('get_height_list', call => {
    const { rows, total } = all.page(call, waitsFor(call.data.confirmingPerson))
    return ehsOk.rows(rows.map(toRow), total)
  })
  // The user id is the last part of the path, so the query has to be cut off first.
  server.on('get_height_ListToBeVoided', ({ url }) => {
    const userId = url.split('?')[0].split('/').at(-1)!
    return ehsOk.rows(all.rows.filter(permit => mayVoid(userId, permit)).map(toRow))
  })
  // A safety officer sees all permits of their company. Others see those that wait for them and
  // those in which they are named, also after their turn has passed.
  server.on('gwzy_taskList', call => {
    const userId = String(call.data.userId)
    const concerns = (permit: Permit) =>
      hasRight(userId)
        ? safetyOf(factoryOf(permit)) === userId
        : permit.confirmingPerson === userId ||
          [permit.form.applicantId, guardianOf(permit), permit.officer, permit.head, permit.reviewer].includes(userId)
    const { rows, total } = all.page(call, concerns)
    return ehsOk.rows(rows.map(toRow), total)
  })
  server.on('gwzy_initdeptLevel', ({ params }) => ({ deptLevel: hasRight(params.userId) ? 1 : 2 }))

  server.on('selectWorkAcceptorName', ({ data }) =>
    state.officers(data.deptId).map(({ userId, userName }) => ({ acceptorId: userId, acceptorName: userName })),
  )
  server.on('selectAnDeptUser', ({ data }) =>
    reviewersOf(data.deptId).map(({ userId, userName }) => ({ userId, userName })),
  )
  server.on('selectDeptUser', ({ url }) => {
    const place = unit(url.split('?')[0].split('/').at(-1))
    if (!place) return {}
    const userId = headOf(place.deptId)
    return { deptId: place.deptId, deptName: place.deptName, userId, userName: nameOf(userId) }
  })
  // Gives back the person chosen earlier: the officer for flowNum '3', else the reviewer. Empty as
  // long as nobody has been chosen.
  server.on('selectMaxFlowNumById', ({ data }) => {
    const permit = all.find(data.highriskOperationId)
    const userId = data.flowNum === '3' ? permit?.officer : permit?.reviewer
    return userId ? { userId, userName: nameOf(userId) } : {}
  })
  server.on('updateHighRisk', decide)
  // What takes longer than allowed is also approved here.
  server.on('updateHighRiskToVoid', call => ('cancellationReason' in call.data ? makeVoid(call) : decide(call)))

  const types = ['动火作业', '高处作业', '受限空间作业', '吊装作业', '临时用电'].map((dictLabel, at) => ({
    dictLabel,
    dictValue: `${state.tables.prefix}6${at + 1}`,
  }))
  server.on('selectType', () => types)
  server.on('submit_apply', ({ data }) => {
    if (!person(data.employeeno)) return { code: 500, returnMessage: '申请人不存在' }
    if (!types.some(({ dictValue }) => dictValue === data.typeid)) return { code: 500, returnMessage: '请选择作业类型' }
    return ehsOk()
  })

  // The function is hoisted, but steps, pictures and the other constants it uses are not, so the
  // call has to stay below them.
  past()
  /** Three that were under way before the server started. */
  function past() {
    const [applicantId, guardianId, place] = state.second
      ? ['105110', '105102', '1050301']
      : ['100109', '100102', '1000501']
    const tag = png(120, 90, (x, y) => [200 - y, 120 + (x % 60), 60]).toString('base64')
    // Has to be there before apply runs, since the forms below name this picture and apply refuses
    // photos it doesn't know.
    pictures.set('permit-0.jpg', tag)
    const later = (days: number) => formatDate(new Date(Date.now() + days * 86_400_000))
    const ticked = { fallingHigh: '1', taboo: '1', doubleGrooFull: '1', doubleGrooFullImg: 'permit-0.jpg', cordon: '1' }
    // Each row is the description, the licence level, the height and the state in which the permit
    // is to stop.
    const rows: [string, string, number, number][] = [
      ['车间东侧屋面更换采光板，三人轮换作业。', '1', 6, 2],
      ['行车轨道梁补漆。', '2', 12, 7],
      ['清洗间通风管道焊缝修补。', '1', 4, 1],
    ]
    for (const [jobDescription, licenceLevel, height, until] of rows) {
      apply({
        ...{ applicantId, guardianId, guardianDeptId: place, partyTheThird: '2', partyTheThirdImg: '' },
        ...{ licenceLevel, type: '1', jobCategory: '1', jobDescription, workingHeight: String(height) },
        ...{
          constructionDeptId: place,
          deptId: place,
          constructionTimeStr: later(0),
          constructionEndTimeStr: later(3),
        },
        ...ticked,
      })
      const permit = all.rows[0]
      // The second permit goes 1, 2, 3, 5, 7 in four turns, the first needs one and the third
      // none. The limit of 9 ends the loop should an answer be refused, since the state would then
      // stay as it is.
      for (let turns = 0; permit.status !== until && turns < 9; turns++) {
        const officer = safetyOf(place)
        // One answer with the fields of all states passed on the way; a step ignores what it
        // doesn't need. It names no annulusUserId, so a permit of level 1 could not get beyond 5
        // with it.
        const answer = {
          ...{ id: permit.id, status: String(steps[permit.status].code ?? permit.status), deptId: place },
          ...{ guardianTextarea: '', opinionsApplication: '同意', acceptorId: officer, confirmingPerson: officer },
          ...{
            isInfluence: '2',
            acceptorUserId: headOf(place),
            acceptorTextarea: '措施齐全',
            annulusSecurityone: '同意',
          },
        }
        approve(answer, permit.confirmingPerson)
      }
    }
  }

  return { waiting: (userId: string) => all.rows.filter(waitsFor(userId)).length }
}
