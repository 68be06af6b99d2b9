// How much of a risk a customer is, assessed a second time before the contract.
import { crmOk, daysAgo, momentAgo, type Demo } from '../kit'
import { contracts } from '../trade'
import { answerList, crmCompany, holds, salesDept, type CrmRow } from './records'

/**
 * Sixteen names at the third level. The marks in findAppEcfxDetailList go by their position in the
 * flattened list, so inserting one shifts the marks and detail ids of those after it.
 */
const indicators: [level1: string, level2: string, level3: string[]][] = [
  ['客户资信', '企业实力', ['企业性质', '注册资本', '成立年限', '矿井产能']],
  ['客户资信', '信用记录', ['诉讼情况', '失信记录', '历史逾期', '担保情况', '评级']],
  ['合同条款', '付款条件', ['预付比例', '质保金比例', '付款方式']],
  ['履约能力', '回款', ['近一年回款率', '应收账款账龄']],
  ['履约能力', '项目', ['资金来源', '证照办理']],
]
const states: Record<string, string> = { 1: '未提交', 2: '已提交', 3: '审批中', 4: '已审批' }

export default function risks(demo: Demo) {
  // The oldest of the 26 is 25 * 3 = 75 days old, so the "90" of answerList keeps them all.
  const assessments = Array.from({ length: 26 }, (_, at): CrmRow => {
    const { customer, contractNo } = contracts[at % contracts.length]
    // Two of three are '4'. For the rest, index 0 gives 1 + 2 = '3', index 3 gives '4' and index 9
    // gives '2'; no row gets '1'. The contract number and audit date below depend on '4'.
    const state = at % 3 ? '4' : String(1 + (at % 4 || 2))
    return {
      crmRiskAssessId: String(880 - at),
      compId: crmCompany,
      workId: salesDept,
      customerName: customer.name,
      customerZdName: customer.mines[at % customer.mines.length],
      contractNo: state === '4' ? contractNo : null,
      assessScore: 71 + ((at * 7) % 24),
      billNo: `FX26${String(300 - at).padStart(4, '0')}`,
      bidBillNo: `TB26${String(120 - at).padStart(4, '0')}`,
      state,
      assessStatusDesc: states[state],
      crmDeptName: '销售部',
      salesEmpName: ['魏销售', '俞销售'][at % 2],
      updateEmpName: '任经理',
      updateDate: momentAgo(at * 3, '15:10:00'),
      createDate: daysAgo(at * 3),
      auditDate: state === '4' ? momentAgo(at * 3, '17:00:00') : null,
    }
  })
  const find = (id: unknown) => assessments.find(({ crmRiskAssessId }) => crmRiskAssessId === id)

  // assessStatusJoin is a comma list such as '2,3'. When it is missing, String makes it
  // 'undefined', which matches no state, and the list is empty.
  demo.crm('POST /crm-service/findAppEcfxList', call => {
    const { workId, assessStatusJoin, queryCriteria } = call.data
    const wanted = assessments.filter(
      row =>
        row.workId === workId &&
        String(assessStatusJoin).split(',').includes(row.state) &&
        holds(row, queryCriteria, 'customerName'),
    )
    return answerList(call, wanted)
  })
  // An unknown id gets the same empty list as an assessment that isn't approved yet.
  demo.crm('POST /crm-service/findAppEcfxApprovalList', ({ data }) =>
    crmOk(find(data.crmRiskAssessId)?.state === '4' ? [{ empName: '任经理' }, { empName: '魏销售' }] : []),
  )
  // Four indicators at 7 and twelve at 6 make a full score of 28 + 72 = 100, which a changed
  // number of indicators would upset. Assessment 880 gets the detail ids 88001 to 88016.
  demo.crm('POST /crm-service/findAppEcfxDetailList', ({ data: { crmRiskAssessId } }) =>
    crmOk(
      indicators
        .flatMap(([level1Name, level2Name, names]) => names.map(level3Name => ({ level1Name, level2Name, level3Name })))
        .map((names, at) => ({
          crmRiskAssessDetailId: `${crmRiskAssessId}${String(at + 1).padStart(2, '0')}`,
          ...names,
          stdScore: at % 4 ? 6 : 7,
          scoringValue: 4 + (at % 3),
        })),
    ),
  )
}
