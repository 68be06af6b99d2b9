// Inspections of risk points, special equipment and high-risk work: their lists, their items and what was found.
import { ehsOk, ehsRefuse, mayDecide, NOT_YOURS, type Call, type EhsServer } from '../kit'
import { classificationsOf } from './riskPoints'
import { arePictures, type EhsState } from './state'
import type { Inspections, Task, TaskKind } from './tasks'

/** How the result of a checked item is answered when the department has nobody to confirm a finding. */
const NO_OFFICER = 3

/** `uploads` has the names of the site photos that were sent as files; `file` files a finding and tells what is wrong. */
export function inspections(
  server: EhsServer,
  state: EhsState,
  all: Inspections,
  uploads: ReadonlySet<string>,
  file: (finding: Record<string, any>) => string | undefined,
) {
  const { unit, person, nameOf, pathOf, people } = state
  const { tasks } = all

  // Lists

  const unitsOf = (task: Task) => pathOf(task.unit).map(id => unit(id)!.deptName)
  const handOverOf = (task: Task) => {
    const waiting = all.waitingHandOver(task)
    return waiting ? { astatus: 1, receiveName: nameOf(waiting.reviewer) } : { astatus: 0 }
  }
  const common = (task: Task) => ({
    inspectionLogId: task.id,
    inspectionUserName: nameOf(task.inspector),
    checkDeadline: task.deadline,
    checkDate: task.done,
    checkState: task.done ? 2 : 1,
    ...handOverOf(task),
  })
  const rows: Record<TaskKind, (task: Task) => object> = {
    risk(task) {
      const { riskId, riskName, safety, assetsNo, riskClassifityId, kind } = task.risk!
      const [riskComponeyId, riskBranchFactoryId] = pathOf(task.unit)
      const [riskComponey, riskBranchFactory, riskWorkArea, riskTeam] = unitsOf(task)
      return {
        ...common(task),
        ...{ riskId, riskName, safety, assetsNo, riskComponey, riskBranchFactory, riskWorkArea, riskTeam },
        riskClassifityName: kind === '危险源' ? riskClassifityId : kind,
        riskSubDeptId: task.unit,
        riskComponeyId,
        riskBranchFactoryId,
      }
    },
    special: task => ({
      ...common(task),
      ...task.about,
      specialLogId: task.id,
      headOfEquipment: nameOf(task.inspector),
    }),
    highRisk(task) {
      const [highRiskcompanyId, highRiskfactoryId] = pathOf(task.unit)
      const ids = { highriskLogId: task.id, highriskTaskId: task.id, highRiskdeptId: task.unit }
      const auditStatus = all.waitingHandOver(task) ? 1 : 0
      const deptName = unit(task.unit)!.deptName
      return { ...common(task), ...task.about, ...ids, highRiskcompanyId, highRiskfactoryId, auditStatus, deptName }
    },
  }
  const list = (kind: TaskKind, field: string) => (call: Call) =>
    ehsOk({ [field]: all.list(kind, call).map(rows[kind]) })
  server.on('getInspectionLogTaskList', list('risk', 'list'))
  server.on('waitList', list('special', 'rows'))
  server.on('gwzy_getInspectionLogTaskList', list('highRisk', 'list'))
  server.on('queryMyLogNum', ({ params }) => all.counts('risk', params.userId))
  server.on('queryMyLogNum2', ({ params }) => all.counts('special', params.userId))
  server.on('gwzy_queryMyLogNum', ({ params }) => all.counts('highRisk', params.userId))

  // The items of one inspection

  server.on('getNowUserInspectionLogMsgByRiskId', ({ query }) => {
    const task = query.inspectionLogId
      ? tasks.find(query.inspectionLogId)
      : all.scan(query.riskId, query.inspectionUserId)
    if (!task?.risk) return ehsRefuse('风险点不存在')
    const { kind, riskClassifityId } = task.risk
    return {
      riskClassifityId,
      riskClassifityName: kind === '危险源' ? riskClassifityId : kind,
      inspLogContents: task.items.map(({ id, contentId, scope, text, result }) => ({
        inspectionLogContentId: id,
        inspectionLogId: task.id,
        riskContentId: contentId,
        riskInfluenceScope: scope,
        riskContent: text,
        inspectionResult: result ?? null,
      })),
    }
  })
  server.on('getByRiskId', ({ query }) => {
    const items = tasks.find(query.id)?.items
    if (!items) return ehsRefuse('巡检任务不存在')
    return ehsOk.rows(
      items.map(({ id, text, checked }) => ({
        inspectionLogContentId: id,
        specialContent: text,
        specialInspLogId: query.id,
        ...(checked && { checkDate: checked }),
      })),
    )
  })
  server.on('getInspectionLogContentMessageByTaskId', ({ params }) => {
    const task = tasks.find(params.highriskLogId)
    if (!task) return ehsRefuse('巡检任务不存在')
    return {
      riskClassifityName: '作业活动',
      highRiskInspLogContents: task.items.map(({ id, text, result }) => ({
        inspectionLogContentId: id,
        highriskContent: text,
        inspectionResult: result ?? null,
      })),
    }
  })

  // The site photo

  const hasPhoto = (id: string) => (tasks.find(id)?.photo ? 1 : 0)
  const takePhoto = (id: unknown, photo: string) => {
    const task = tasks.find(id)
    if (!task || !(uploads.has(photo) || arePictures(photo))) return false
    task.photo = photo
    return true
  }
  server.on('selectImage', ({ params }) => hasPhoto(params.riskTaskId))
  server.on('insertImage', ({ data }) =>
    takePhoto(data.inspectionLogId, data.checkImgStr) ? ehsOk.data(1) : ehsRefuse('照片不正确'),
  )
  server.on('RecordselectImage', ({ params }) => hasPhoto(params.highriskLogId))
  server.on('highRiskRecord_img', ({ data }) => (takePhoto(data.highriskLogId, data.checkImgUrl) ? 1 : 0))

  // Results

  const checked = (taskId: unknown, itemId: unknown, result: unknown, photos?: string) =>
    all.check(taskId, itemId, result, photos) ?? ehsRefuse('检查项不存在，或已经检查')
  const photosFit = (photos: unknown) => !photos || arePictures(photos)

  // With everything that was found, in one call.
  server.on('spotCheckMsg', ({ data }) => {
    if (!photosFit(data.scenePhotosStr)) return ehsRefuse('照片不正确')
    const task = tasks.find(data.inspectionLogId)
    const item = task?.items.find(({ id }) => id === data.inspectionLogContentId)
    if (String(data.inspectionResult) !== '1' && !item?.result) {
      const deptId = data.deptId || task?.unit
      if (!state.officers(deptId).length) return NO_OFFICER
      const fault = file({ ...data, deptId, beforeImgStr: data.scenePhotosStr })
      if (fault) return ehsRefuse(fault)
    }
    return checked(data.inspectionLogId, data.inspectionLogContentId, data.inspectionResult, data.scenePhotosStr)
  })
  // What was found is on file already.
  server.on('spotCheckMsgNew', ({ data }) =>
    checked(data.inspectionLogId, data.inspectionLogContentId, data.inspectionResult, data.scenePhotosStr),
  )
  server.on('spotCheckMsg1', ({ data }) =>
    photosFit(data.sceneImg)
      ? checked(data.specialInspLogId, data.inspectionLogContentId, data.inspectionResult, data.sceneImg)
      : ehsRefuse('照片不正确'),
  )
  server.on('spotHighRiskCheckMsg', ({ data }) =>
    state.officers(data.deptId).length
      ? checked(data.highriskLogId, data.highRiskInspectionLogContentId, data.inspectionResult, data.scenePhotosStr)
      : NO_OFFICER,
  )

  // One task, and who else could take it

  const detail = (id: string) => {
    const task = tasks.find(id)
    if (!task) return ehsRefuse('巡检任务不存在')
    const [companyName, factoryName = '', workAreaName = '', groupName = ''] = unitsOf(task)
    const riskName = task.risk?.riskName ?? task.about?.highRiskCode
    const { safety, assetsNo } = task.risk ?? {}
    const place = { companyName, factoryName, workAreaName, groupName, subDeptId: task.unit }
    return { ...common(task), riskName, safety, assetsNo, ...place }
  }
  server.on('getDeptSelectData', ({ params }) => detail(params.id))
  server.on('gethighRiskData', ({ params }) => detail(params.id))

  const colleagues = ({ params }: Call) => {
    const [, department] = pathOf(params.deptId)
    return people
      .filter(({ userId, path }) => path[1] === department && userId !== tasks.find(params.id)?.inspector)
      .map(({ userId, userName }) => ({ userId, userName }))
  }
  server.on('queryManagerUser', colleagues)
  server.on('RecordqueryManagerUser', colleagues)
  server.on('queryManagerDept', ({ params }) => {
    const [company, department] = pathOf(params.deptId)
    const departments = state.units.filter(({ deptLevel, parentId }) => deptLevel === '2' && parentId === company)
    // The own one first.
    return departments
      .sort((a, b) => Number(b.deptId === department) - Number(a.deptId === department))
      .map(({ deptId, deptName }) => ({ deptId, deptName }))
  })
  server.on('inspectionTransfer', ({ query, caller }) => {
    const { inspectionLogId, inspectionUserId, subDeptId } = query
    const task = tasks.find(inspectionLogId)
    if (!task || task.done || all.waitingHandOver(task)) return ehsRefuse('该任务不能转移')
    if (!mayDecide(caller, task.inspector)) return ehsRefuse(NOT_YOURS)
    if (!person(inspectionUserId) || !unit(subDeptId)) return ehsRefuse('接收人不存在')
    const reviewer = all.headOf(task.unit).userId
    const [from, to] = [task.inspector, inspectionUserId]
    all.handOvers.save({ task: task.id, from, to, unit: subDeptId, reviewer, state: 1 })
    return ehsOk()
  })
  server.on('cancelTask', ({ params }) => {
    const task = tasks.find(params.id)
    const waiting = task && all.waitingHandOver(task)
    if (!waiting) return ehsRefuse('该转移已审核')
    all.handOvers.remove(waiting.auditId)
    return ehsOk()
  })

  server.on('selectRiskClassify', () => classificationsOf(state.second))
}
