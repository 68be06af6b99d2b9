// A feedback in a list, and the way to its form.
import { navTo, route } from '@/common/nav'
import type { InfoRow } from '@/components/infoRows/infoRows.vue'
import type { AbnormalFeedbackRow } from './feedback'
import { joined } from './orders'

export const openFeedback = (query: Record<string, unknown> & { type: 'look' | 'edit' | 'add' | 'approval' }) =>
  navTo(route('/pages/business/service/shouHou/abnormal/abnormal-detail', query))

export const feedbackRows: InfoRow<AbnormalFeedbackRow>[] = [
  { label: '区域名称：', value: 'areaName' },
  { label: '客户名称：', value: 'CUSTOMER_NAME' },
  { label: '支架型号：', value: 'BRACKET_TYPE' },
  { label: '传递单号：', value: 'TRANS_NO', when: ({ AUD_STATUS }) => AUD_STATUS === 'Y' },
  { label: '填报人：', value: ({ addUserName, addUserTel }) => joined('', addUserName, addUserTel) },
  { label: '时间：', value: 'ADD_TIME' },
  { label: '反馈人：', value: ({ NAME, afterSalePersonTel }) => joined('', NAME, afterSalePersonTel) },
  { label: '反馈时间：', value: 'createTime' },
]
