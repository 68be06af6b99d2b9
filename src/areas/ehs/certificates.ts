// Who may operate special equipment or do special work.
import { getApp } from '@/App'
import { navTo, route } from '@/common/nav'
import type { InfoRow } from '@/components/infoRows/infoRows.vue'
import { usePagedList } from '@/components/recordList/usePagedList'
import { rowsOf } from '@/http/outcome'
import { request, type EhsReply } from '@/http/request'

export interface OperationCertificate {
  id: string | number
  userName: string
  securityCertificateNo: string
  /** Days, often with a time. */
  approvalDate?: string | null
  reviewDate?: string | null
  companyName: string
  factoryName: string
  workType: string
  gender: number | string
  status: number | string
  specialEquipmentSonTypeName: string
  remarks?: string
}

const dayOf = (moment?: string | null) => moment?.split(' ')[0]

export const certificateLines: InfoRow<OperationCertificate>[] = [
  { label: '员工姓名：', value: 'userName' },
  { label: '证书编号：', value: 'securityCertificateNo' },
  { label: '批准日期：', value: ({ approvalDate }) => dayOf(approvalDate) },
  { label: '复审日期：', value: ({ reviewDate }) => dayOf(reviewDate) },
]

export const toCertificate = ({ id: Id }: OperationCertificate) =>
  navTo(route('/pages/business/service/hiddenDanger/specialDetail', { Id, type: 2 }))

/** The certificates that the user may see, narrowed down by `search`. */
export function useCertificates() {
  let asked: object = { loginUserId: getApp().getGlobalData().userId }
  const list = usePagedList<OperationCertificate, EhsReply>({
    load: () => request('ehsEquipmentInspectionList', asked),
    rows: rowsOf,
    end: 'one reply',
    failure: () => '请求失败',
  })
  function search(conditions: object) {
    asked = conditions
    return list.restart()
  }
  return { list, search }
}
