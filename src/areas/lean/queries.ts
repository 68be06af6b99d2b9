// What the query tab tells about improvements.
import { navTo, route } from '@/common/nav'
import { isTopic } from './records'

/** As a list shows it; which of the further fields are there depends on the list. */
export interface ImproveEntry {
  id: string
  motionName?: string
  auditDate?: string
  [field: string]: unknown
}

export const kindOf = ({ id }: { id: string }) => (isTopic(id) ? '课题: ' : '提案: ')

export const openImprovement = ({ id }: { id: string }) =>
  navTo(route('/pages/business/query/report-detail', { key: id, codeName: '改善详情', code: 'WDGS' }))
