// Carries a reported record through its life. Its state says who has to act, and that person's lists have it.
import { collection, ehsOk, ehsRefuse, mayDecide, NOT_YOURS, now, type Call, type EhsServer } from '../kit'
import { arePictures, isViolation, withoutPhotos, type Danger, type EhsState } from './state'

/** What leads from one state to the next. */
const steps: Record<number, Record<number, string>> = {
  6: { 1: '确认', 7: '驳回' },
  1: { 2: '整改' },
  2: { 3: '整改合格', 1: '整改不合格' },
  3: { 3: '整改合格', 1: '整改不合格' },
  7: { 8: '上诉' },
  8: { 1: '确认', 5: '误报取消' },
}

/** The states of the records under each tab of the lists: whatever waits for a decision is to be confirmed. */
const underTab: Record<number, number[]> = { 1: [1], 2: [2], 6: [6, 7, 8] }

interface Extension {
  id: string
  hiddenDangerId: string
  findUserName: string
  pursueReason: string
  userId: string
  userName: string
  /** The deadline asked for, and when it was. */
  until: string
  asked: string
}

export function handling(server: EhsServer, state: EhsState) {
  const { dangers, person, unit, pathOf, people, note } = state

  const actor = (danger: Danger) =>
    ({ 1: danger.principalId, 7: danger.findUser, 8: danger.complainAcceptorId })[danger.status] ?? danger.acceptorId
  const waiting = (userId: unknown, tab: unknown, kind?: unknown) =>
    dangers.rows.filter(
      danger =>
        underTab[Number(tab)]?.includes(danger.status) &&
        actor(danger) === String(userId) &&
        (!kind || danger.hiddenDangerType === String(kind)),
    )

  // The lists

  /** 1 tells the phone to offer the acceptance. */
  const mayAccept = (rows: Danger[], userId: string) => {
    const mended = rows.filter(danger => danger.status === 2)
    return mended.length && mended.every(danger => danger.acceptorId === userId) ? 1 : 0
  }

  const inCharge = (call: Call) => {
    const { principalId, status, hiddenDangerType, startTime } = call.data
    const rows = waiting(principalId, status, hiddenDangerType)
    // Who names a period, even an empty one, gets everything at once.
    const shown = startTime === undefined ? collection(rows, 'id').page(call).rows : rows
    const reply = ehsOk.rows(shown.map(state.readBack).map(withoutPhotos), rows.length)
    return { ...reply, code: mayAccept(rows, principalId) }
  }
  const found = ({ findUser, startTime, endTime }: Call['data']) =>
    dangers.rows.filter(
      danger =>
        danger.findUser === findUser &&
        (!startTime || danger.findTime.slice(0, 10) >= startTime) &&
        (!endTime || danger.findTime.slice(0, 10) <= endTime),
    )
  const foundBy = ({ data }: Call) => {
    const { findUser, deptId, status, hiddenDangerType } = data
    const rows = found(data).filter(
      danger =>
        (!Number(status) || danger.status === Number(status)) &&
        (!hiddenDangerType || danger.hiddenDangerType === hiddenDangerType) &&
        (!deptId || [danger.companyId, danger.factoryId, danger.workAreaId, danger.groupId].includes(deptId)),
    )
    return { ...ehsOk.rows(rows.map(state.readBack).map(withoutPhotos)), code: mayAccept(rows, findUser) }
  }
  server.on('ehsHiddenTroubleAccountTroubleList', call => (call.data.findUser ? foundBy(call) : inCharge(call)))
  // What a person found, counted by department.
  server.on('ehsHiddenTroubleAccountFindHiddenList', ({ data }) => {
    const rows = found(data)
    const departmentOf = (danger: Danger) => danger.factoryId || danger.companyId
    return [...new Set(rows.map(departmentOf))].map(deptId => {
      const here = rows.filter(danger => departmentOf(danger) === deptId)
      const disease = here.filter(danger => isViolation(danger.hiddenDangerType)).length
      return { deptId, deptName: unit(deptId)?.deptName, goods: here.length - disease, disease, total: here.length }
    })
  })
  if (!state.second) {
    server.on('ehsHiddenTroubleAccountTroubleNewList', call =>
      call.data.loginUserId === call.data.principalId ? inCharge(call) : ehsRefuse('用户不正确'),
    )
    server.on('troubleTabCount', ({ data }) => ({
      principalIdTab: waiting(data.principalId, 1, data.hiddenDangerType).length,
      acceptorIdTab: waiting(data.acceptorId, 2, data.hiddenDangerType).length,
      AcceptorIdTab: waiting(data.acceptorId, 6, data.hiddenDangerType).length,
    }))
  }

  // Decisions and the rectification

  const moment = /^\d{4}-\d\d-\d\d \d\d:\d\d(:\d\d)?$/

  /** What is wrong with a decision, if anything is. */
  function fault(danger: Danger, to: number, sent: Record<string, any>): string | undefined {
    if (to === 2) {
      if (!String(sent.rectificationMeasures ?? '')) return '请填写整改措施'
      return arePictures(sent.aImg) ? undefined : '照片不正确'
    }
    const expected = ['reject', 'principalId']
    if (!state.second) expected.push('hiddenDangerPrincipalId', 'changeDay', 'loginUserId')
    const plain = !state.second && danger.hiddenDangerType === '1'
    if (plain) expected.push('rectifyTime', 'hiddenDangerLevelId')
    const missing = expected.find(field => sent[field] === undefined)
    if (missing) return `缺少字段${missing}`
    if (to === 7 && !sent.reject) return '请输入驳回原因'
    if (to !== 1) return
    if (!person(sent.principalId)) return '整改人不存在'
    if (!plain) return
    if (!person(sent.hiddenDangerPrincipalId)) return '隐患责任人不存在'
    if (!moment.test(sent.rectifyTime)) return '整改期限不正确'
    if (!state.grades.danger.some(({ id }) => id === sent.hiddenDangerLevelId)) return '等级不正确'
  }

  const edit = ({ data, caller }: Call) => {
    const danger = dangers.find(data.id)
    if (!danger) return ehsRefuse('记录不存在')
    const to = Number(data.status)
    const step = steps[danger.status]?.[to]
    if (!step) return ehsRefuse('该记录的状态已改变，请刷新后再处理')
    if (!mayDecide(caller, actor(danger))) return ehsRefuse(NOT_YOURS)
    const words = fault(danger, to, data)
    if (words) return ehsRefuse(words)

    note(danger, caller!.employeeNo, step)
    if (to === 1) {
      danger.principalId = data.principalId
      if (!state.second && !isViolation(danger.hiddenDangerType)) {
        danger.hiddenDangerPrincipalId = data.hiddenDangerPrincipalId
        danger.changeDay = Number(data.changeDay)
      }
      if (data.rectifyTime) danger.rectifyTime = data.rectifyTime
      if (data.hiddenDangerLevelId) danger.hiddenDangerLevelId = data.hiddenDangerLevelId
    }
    if (to === 2) {
      const { aImg, rectificationMeasures } = data
      Object.assign(danger, { aImg, rectificationMeasures, realityRectifyTime: now() })
    }
    if (to === 7) danger.reject = data.reject
    if (to === 8) danger.complainAcceptorId = danger.acceptorId
    danger.status = to
    return ehsOk()
  }
  // Each company group has its own record of a decision.
  server.on(state.second ? 'ehsHiddenTroubleAccountEdit' : 'ehsHiddenTroubleAccountEditNew', edit)

  // Appeals

  const names = (found: typeof people) => found.map(({ userId, userName }) => ({ userId, userName }))
  server.on('ehsHiddenTroubleAccountQuerySafeUserByHiddenId', ({ params }) => {
    const danger = dangers.find(params.id)
    return danger ? names(state.officers(danger.deptId)) : []
  })
  server.on('ehsHiddenTroubleAccountApply', ({ data, caller }) => {
    if (!mayDecide(caller, dangers.find(data.id)?.findUser)) return ehsRefuse(NOT_YOURS)
    if (!data.hiddenDangerContent || !person(data.complainAcceptorId)) return ehsRefuse('申诉内容不完整')
    const { hiddenDangerContent, complainAcceptorId } = data
    const danger = dangers.move(data.id, [7], 8, { hiddenDangerContent, complainAcceptorId })
    if (!danger) return ehsRefuse('该记录不能申诉')
    note(danger, danger.findUser, '上诉')
    return ehsOk.data(1)
  })

  // Other people, other units

  server.on('ehsHiddenTroubleAccountSelectCurrentDeptByUser', ({ params }) => {
    const danger = dangers.find(params.id)
    return danger ? state.below(danger.companyId) : []
  })
  server.on('getehsDeptList', () => ehsOk.rows(state.units))
  const peopleOf = (deptId: unknown) => people.filter(({ path }) => path.includes(String(deptId)))
  server.on('getUserByDeptId', ({ data }) => names(peopleOf(data.deptId)))
  server.on('ehsInspectionLogQueryManagerUser', ({ params }) => {
    const danger = dangers.find(params.id)
    const found = peopleOf(params.deptId === 'null' ? danger?.companyId : params.deptId)
    return names(params.isSelectSelf === '0' ? found.filter(({ userId }) => userId !== danger?.acceptorId) : found)
  })
  server.on('ehsHiddenTroubleAccountGetPrincipal', ({ data }) => {
    const danger = dangers.find(data.id)
    const head = danger && people.find(({ job, path }) => job === '部门负责人' && path[0] === danger.companyId)
    if (!head) return {}
    const [companyId, factoryId, workAreaId] = head.path
    const named = (level: string, id?: string) =>
      id ? { [`${level}Id`]: id, [`${level}Name`]: unit(id)?.deptName } : {}
    return {
      ...named('company', companyId),
      ...named('factory', factoryId),
      ...named('workArea', workAreaId),
      principalId: head.userId,
      principalName: head.userName,
    }
  })
  server.on('ehsHiddenTroubleAccountupdateHiddenDangerById', ({ data, caller }) => {
    const danger = dangers.find(data.id)
    if (danger?.status !== 1) return ehsRefuse('该记录不能转移')
    if (!mayDecide(caller, danger.principalId)) return ehsRefuse(NOT_YOURS)
    if (!unit(data.deptId) || !person(data.principalId)) return ehsRefuse('整改人不存在')
    note(danger, danger.principalId, '隐患转移')
    const [companyId, factoryId = '', workAreaId = '', groupId = ''] = pathOf(data.deptId)
    const { deptId, principalId } = data
    Object.assign(danger, { companyId, factoryId, workAreaId, groupId, deptId, principalId })
    return ehsOk()
  })

  // More time

  const extensions = collection<Extension>([], 'id')
  server.on('ehsApplicationExtensionAdd', ({ data }) => {
    const danger = dangers.find(data.hiddenDangerId)
    if (danger?.status !== 1 || data.userId !== danger.acceptorId) return ehsRefuse('该记录不能延期')
    if (!data.pursueReason || !moment.test(data.applyTime) || data.applyTime < danger.rectifyTime.slice(0, 16))
      return ehsRefuse('延期时间不正确')
    const { hiddenDangerId, findUserName, pursueReason, userId, userName } = data
    const asked = now()
    extensions.save({ hiddenDangerId, findUserName, pursueReason, userId, userName, until: data.applyTime, asked })
    note(danger, danger.principalId, '申请延期')
    return ehsOk()
  })
  server.on('ehsApplicationExtensionList', call => {
    const { rows, total } = extensions.page(call, ({ userId }) => userId === call.data.userId)
    const shown = rows.map(({ until, asked, ...others }) => ({ ...others, rectifyTime: until, applyTime: asked }))
    return ehsOk.rows(shown, total)
  })
  server.on('ehsApplicationExtensionRemove', ({ data, caller }) => {
    const extension = extensions.find(data.ids)
    if (!extension) return ehsRefuse('该申请已处理')
    if (!mayDecide(caller, extension.userId)) return ehsRefuse(NOT_YOURS)
    extensions.remove(extension.id)
    return ehsOk()
  })
  server.on('ehsApplicationExtensionEdit', ({ data, caller }) => {
    const extension = extensions.find(data.id)
    const danger = dangers.find(data.hiddenDangerId)
    if (!extension || !danger || String(data.status) !== '1') return ehsRefuse('该申请已处理')
    if (!mayDecide(caller, extension.userId)) return ehsRefuse(NOT_YOURS)
    danger.rectifyTime = `${extension.until}:00`
    note(danger, extension.userId, '同意延期')
    extensions.remove(extension.id)
    return ehsOk()
  })

  return {
    /** How many records wait for a person, and how many wishes for more time. */
    records: (userId: string) => [1, 2, 6].reduce((sum, tab) => sum + waiting(userId, tab).length, 0),
    extensions: (userId: string) => extensions.rows.filter(extension => extension.userId === userId).length,
  }
}
