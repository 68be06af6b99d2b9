import { navTo, route } from '@/common/nav'
import { request } from '@/http/request'
import { joined, reviewText, type ReviewCompany, type WarrantyBill } from './orders'
import { useReviewList } from './useReviewList'

const ways = {
  VQ: { list: 'getListByBaoxiu', detail: 'shenHeBaoxiuDetail' },
  YY: { list: 'getYybxshList', detail: 'yybxsh/yybxshDetail' },
} as const

/** The repair orders that a company's reviewer decides. */
export function useOrderReviews(responseCompany: ReviewCompany) {
  const { list, detail } = ways[responseCompany]
  return useReviewList<WarrantyBill>({
    load: asked => request(list, { ...asked, responseCompany }),
    states: [1, -1],
    rows: [
      { label: '客户名称:', value: 'CUSTOMERNAME' },
      { label: '支架型号:', value: 'bracketType' },
      {
        label: '处理状态:',
        value: ({ state }) => reviewText(state),
        as: 'tag',
        tone: ({ state }) => (({ 1: 'waiting', 3: 'bad' }) as const)[Number(state)] ?? 'done',
      },
      { label: '填报人:', value: ({ ADDUSERNAME, ADDUSERTEL }) => joined(' ', ADDUSERNAME, ADDUSERTEL) },
      { label: '时间:', value: 'addTime' },
    ],
    open: ({ warrantyBillId }) => navTo(route(`/pages/business/service/shouHou/${detail}`, { warrantyBillId })),
  })
}
