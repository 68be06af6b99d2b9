// The lists of what somebody has to inspect: where the tasks come from, what their cards say, and where each leads.
import type { EhsRowWindow } from '@/areas/ehs/inspection'
import { hasUnfiled } from '@/areas/ehs/unfiled'
import { route } from '@/common/nav'
import type { InfoRow } from '@/components/infoRows/infoRows.vue'
import { request, type EhsReply } from '@/http/request'

/** A task as the lists receive it. */
export interface InspectionTask {
  inspectionLogId: string
  /** 1 while somebody has to agree that another person takes it over. */
  astatus?: number | string
  /** Who that is. */
  receiveName?: string
  checkDeadline?: string
  checkDate?: string

  /** Of a risk point. */
  riskName?: string
  inspectionUserName?: string
  safety?: string
  assetsNo?: string
  concatDept?: string
  riskComponey?: string
  riskBranchFactory?: string
  riskWorkArea?: string
  riskTeam?: string
  riskId?: string
  riskClassifityName?: string
  riskSubDeptId?: string
  riskComponeyId?: string
  riskBranchFactoryId?: string

  /** Of special equipment. */
  specialLogId?: string
  equipmentName?: string
  headOfEquipment?: string
  usePlace?: string
  registrationNumber?: string

  /** Of high-risk work. */
  highriskLogId?: string
  highriskTaskId?: string
  highRiskCode?: string
  deptName?: string
  auditStatus?: number | string
  checkState?: number | string
  highRiskcompanyId?: string
  highRiskfactoryId?: string
  highRiskdeptId?: string
}

export interface TaskWay {
  load(asked: { userId: string; type: number } & EhsRowWindow): Promise<EhsReply>
  count(userId: string): Promise<EhsReply>
  /** The first line heads the card. */
  lines: InfoRow<InspectionTask>[]
  /** Its own page, on which it can be handed over. */
  detail?(task: InspectionTask): string
  /** Overdue tasks can still be opened, and their hand-over taken back. */
  opensOverdue?: boolean
  /** Whether something that was found in a finished task still has to be filed. */
  isOpenAgain?(task: InspectionTask): boolean
  /** Said of one that is being handed over, if that keeps it from being inspected. */
  handedOver?: string
  /** Whether the code at its place has to be scanned. */
  isScanned?(task: InspectionTask): boolean
  checkPage(task: InspectionTask): string
}

const page = (name: string) => `/pages/business/service/${name}`
const ofRiskPoint = (name: string) => page(`wdxjrw/rw_qingdan/${name}`)

const riskPoint = (checkPage: string): TaskWay => ({
  load: asked => request('getInspectionLogTaskList', {}, { ...asked }),
  count: userId => request('queryMyLogNum', {}, { userId }),
  lines: [
    { label: '巡检名称:', value: 'riskName' },
    { label: '巡检人员:', value: 'inspectionUserName' },
    { label: '风险点位置:', value: 'safety' },
    { label: '资产编号:', value: 'assetsNo' },
    {
      label: '部门:',
      value: ({ concatDept, riskComponey, riskBranchFactory, riskWorkArea, riskTeam }) =>
        [concatDept, riskComponey, riskBranchFactory, riskWorkArea, riskTeam].join(' '),
    },
  ],
  detail: ({ inspectionLogId: id, astatus }) => route(ofRiskPoint('rw_detail'), { id, astatus }),
  handedOver: '正在转移审核中无法巡检',
  isScanned: ({ riskClassifityName }) => ['设备设施', '作业场所'].includes(riskClassifityName ?? ''),
  checkPage: ({ riskId, inspectionLogId, riskSubDeptId, riskComponeyId, riskBranchFactoryId }) =>
    route(ofRiskPoint(checkPage), {
      scanQRResultId: riskId,
      riskTaskId: inspectionLogId,
      riskSubDeptId,
      riskComponeyId,
      riskBranchFactoryId,
    }),
})

export const taskWays = {
  first: riskPoint('xj_detail_qoz'),
  second: riskPoint('xj_detail'),
  special: {
    load: asked => request('waitList', {}, { ...asked }),
    count: userId => request('queryMyLogNum2', {}, { userId }),
    lines: [
      { label: '巡检名称:', value: 'equipmentName' },
      { label: '巡检人员:', value: 'headOfEquipment' },
      { label: '风险点位置:', value: 'usePlace' },
      { label: '许可证号:', value: 'registrationNumber' },
      { label: '部门:', value: 'usePlace' },
    ],
    isOpenAgain: ({ specialLogId }) => hasUnfiled(specialLogId),
    checkPage: ({ specialLogId: id }) => route(page('tzsb_xj/xj_detail'), { id }),
  },
  highRisk: {
    load: asked => request('gwzy_getInspectionLogTaskList', {}, { ...asked }),
    count: userId => request('gwzy_queryMyLogNum', {}, { userId }),
    lines: [
      { label: '高危作业编码:', value: 'highRiskCode' },
      { label: '巡检人员:', value: 'inspectionUserName' },
      { label: '部门:', value: 'deptName' },
    ],
    detail: ({ highriskLogId, highRiskCode, inspectionUserName, checkDeadline, auditStatus, astatus, checkState }) =>
      route(page('GWZY/GWZY_XQ/gwzy_detail'), {
        id: highriskLogId,
        code: highRiskCode,
        userName: inspectionUserName,
        dataCheckDeadline: checkDeadline,
        dataAuditStatus: auditStatus,
        astatus,
        checkState,
      }),
    opensOverdue: true,
    checkPage: ({ highriskLogId, highriskTaskId, highRiskcompanyId, highRiskfactoryId, highRiskdeptId }) =>
      route(page('GWZY/GWZY_DJ/gwzy_dj'), {
        highriskLogId,
        highriskTaskId,
        highRiskcompanyId,
        highRiskfactoryId,
        highRiskdeptId,
      }),
  },
} satisfies Record<string, TaskWay>
