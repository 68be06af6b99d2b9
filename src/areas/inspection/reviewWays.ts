// What inspections wait for: that somebody else may take one over, and that there is more time.
import { getApp } from '@/App'
import type { EhsRowWindow } from '@/areas/ehs/inspection'
import { appConfig } from '@/common/config'
import type { InfoRow } from '@/components/infoRows/infoRows.vue'
import { isTaken, rowsOf } from '@/http/outcome'
import { request, type EhsReply } from '@/http/request'

interface Decision<Row> {
  send(record: Row, userId: string, reason: string): Promise<EhsReply>
  took(reply: EhsReply): boolean
  /** What is said afterwards. */
  done: string
  failed?: string
}

export interface ReviewWay<Row = any> {
  title: string
  /** `type` is 1 for what waits, 2 for what was agreed, 3 for what was refused. */
  load(asked: { userId: string; type: number } & EhsRowWindow): Promise<EhsReply>
  rows(reply: EhsReply): Row[] | undefined
  /** Further pages come until one is empty. */
  end?: 'empty page'
  idOf(record: Row): string
  lines: InfoRow<Row>[]
  /** Whoever sees the record when absent. */
  mayDecide?(record: Row, userId: string): boolean
  agree: Decision<Row>
  refuse: Decision<Row>
  /** Asks for the reason of a refusal. */
  reasonTitle?: string
}

interface TransferAuditRecord {
  auditId: string
  riskName: string
  /** Whose it was, and who is to get it. */
  rName: string
  rdeptName: string
  shiftName: string
  deptName: string
  checkDeadline: string
}

const handOvers: ReviewWay<TransferAuditRecord> = {
  title: '巡检转移审核',
  load: asked => request('ehsInspectionLogGetAuditList', {}, { ...asked }),
  rows: reply => (String(reply.code) === '-1' ? [] : rowsOf(reply)),
  idOf: ({ auditId }) => auditId,
  lines: [
    { label: '巡检名称：', value: 'riskName' },
    { label: '原巡检人员：', value: 'rName' },
    { label: '原部门：', value: 'rdeptName' },
    { label: '转移给：', value: 'shiftName' },
    { label: '转移到：', value: 'deptName' },
    { label: '巡检截止时间：', value: 'checkDeadline' },
  ],
  agree: {
    send: ({ auditId }, userId) => request('ehsInspectionLogAuditConsent', {}, { userId, auditId, adds: auditId }),
    took: isTaken,
    done: '已同意转移',
  },
  refuse: {
    send: ({ auditId }, userId, rejectCause) =>
      request('ehsInspectionLogRefuse', {}, { userId, auditId, rejectCause, adds: auditId }),
    took: isTaken,
    done: '已拒绝转移',
  },
  reasonTitle: '巡检转移驳回原因',
}

interface ExtensionAuditRecord {
  id: string
  factoryName: string
  applyUserId: string
  applyUserName: string
  applyDate: string
  applyType: number | string
  applyStart: string
  countDay: number | string
  /** 1 is decided by the approver whom the settings name, 2 by `user`. */
  stata: number | string
  user?: string
}

const kinds: Record<string, string> = { 2: '任务延期', 3: '节假日延期' }
const isOne = ({ data }: EhsReply) => Number(data) === 1

const extensions: ReviewWay<ExtensionAuditRecord> = {
  title: '节假日延期申请',
  load: ({ userId, type, rowStart, rowEnd }) =>
    request('ehsInspectionLoGqueryRecordAudit', {
      type,
      rowStart,
      rowEnd,
      factoryId: getApp().getGlobalData().user?.factoryId,
      userId,
    }),
  rows: rowsOf,
  end: 'empty page',
  idOf: ({ id }) => id,
  lines: [
    { label: '申请部门：', value: 'factoryName' },
    { label: '操作人员工号：', value: 'applyUserId' },
    { label: '操作人：', value: 'applyUserName' },
    { label: '操作日期：', value: 'applyDate' },
    { label: '申请类型：', value: ({ applyType }) => kinds[applyType] ?? '其他' },
    { label: '申请开始日期：', value: 'applyStart' },
    { label: '申请天数：', value: 'countDay' },
  ],
  mayDecide({ stata, user }, userId) {
    if (Number(stata) === 1) return userId === appConfig.holidayApproverEmpNo
    return Number(stata) !== 2 || userId === String(user)
  },
  agree: {
    send: ({ id }) => request('ehsInspectionLogApply', {}, { id, adds: id }),
    took: isOne,
    done: '已同意',
    failed: '操作失败',
  },
  refuse: {
    send: ({ id }) => request('ehsInspectionLogReject', {}, { id, adds: id }),
    took: isOne,
    done: '已驳回',
    failed: '驳回失败',
  },
}

export const reviewWays = { handOvers, extensions }
