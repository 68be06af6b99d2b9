import type { FormRow } from '@/components/formRows/formRows.vue'
import { choiceOf, isLoading, type ServerList } from '@/components/formRows/useList'
import type { FormSection } from '@/components/formSections/formSections.vue'
import { readOnly, siteRows } from './customers'
import * as codes from './feedback'
import type { WarrantyBill } from './orders'
import type { FeedbackForm } from './useFeedback'

type Row = FormRow<FeedbackForm>

const choice = (options: Row['options'], hint: string) => ({ as: 'choice' as const, options, hint })
const long = (label: string, key: keyof FeedbackForm): Row => ({ label, key, as: 'long', hint: '请输入' })

const oldOrder: FormSection = {
  title: '是否旧单',
  rows: [{ label: '是否旧单：', key: 'isOld', ...choice(codes.oldOrders, '请选择是否旧单') }],
}

interface Shown {
  orders: ServerList<WarrantyBill>
  writes: boolean
  /** Says whether it follows up an old order. */
  reviews: boolean
  /** A new feedback may be given to another order until the server has it. */
  takeOrder?: (warrantyBillId: string) => void
  /** Its grade follows from its level. */
  setGrade?: (grade: string) => void
}

/** All that a feedback says, to fill in or to read. */
export function feedbackSections({ orders, writes, reviews, takeOrder, setGrade }: Shown): FormSection[] {
  const grade: Row = {
    label: '缺陷等级：',
    key: 'defectGrade',
    ...choice(codes.defectGrades, '请选择缺陷等级'),
    fixed: !!setGrade,
  }
  const basics: Row[] = [
    {
      label: '报修单：',
      key: 'warrantyBillId',
      ...choiceOf(orders, order => ({ title: order.bracketType, value: order.warrantyBillId })),
      ...(!isLoading(orders) && { hint: '请选择报修单' }),
      fixed: !takeOrder,
      changed: takeOrder,
    },
    { label: '问题等级：', key: 'problemLevel', changed: level => setGrade?.(codes.gradeOf(level)) },
    ...(setGrade ? [grade] : []),
    { label: '运行阶段：', key: 'runPhase', ...choice(codes.runPhases, '请选择运行阶段') },
    { label: '是否在保质期内：', key: 'isGuaranteePeriod', ...choice(codes.warranties, '请选择是否在保质期内') },
    { label: '反馈单状态：', key: 'state', ...choice(codes.feedbackStates, '请选择反馈单状态') },
    { label: '施工号', key: 'constructionNo', hint: '请输入' },
    ...(setGrade ? [] : [grade]),
  ]
  const customer: Row[] = [
    { label: '区域名称：', key: 'areaName', fixed: true },
    { label: '客户名称：', key: 'CUSTOMER_NAME', fixed: true },
    ...(siteRows as Row[]),
  ]
  const analysis: Row[] = [
    { label: '原因分析：', key: 'analysisOfCauses', ...choice(codes.causes, '请选择原因分析') },
    { label: '解决措施：', key: 'solution', ...choice(codes.solutions, '请选择解决措施') },
    long('备注', 'solutionRemark'),
  ]
  const pictures: Row[] = [
    { label: '', key: 'attachments', when: now => now.attachments.length },
    { label: '', key: 'photos', as: 'photos', max: 99, when: () => writes },
  ]
  const all: FormSection[] = [
    { title: '基本信息', rows: basics },
    { title: '客户信息', rows: customer },
    { title: '问题描述', rows: [{ label: '', key: 'itemS' }] },
    { rows: [long('调研情况', 'researchSituation')] },
    { title: '原因分析', rows: analysis },
    { rows: [long('商务影响', 'businessImpact')] },
    { rows: [long('合理化建议', 'proposal')] },
    { title: '附件列表', fold: false, rows: pictures },
  ]
  if (writes) return all
  const shown = all.map(section => ({ ...section, rows: readOnly(section.rows) }))
  return reviews ? [...shown, oldOrder] : shown
}
