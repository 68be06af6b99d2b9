import { byCompany, mayDecide, ok, refuse, unitName, type Demo } from '../kit'

const periods = { '202612': '2026年12月', '202611': '2026年11月' }
const schemes = { F01: '中层干部年度考核', F02: '民主测评' }
const items: Record<string, [explain: string, rate: number][]> = {
  F01: [
    ['工作业绩：完成年度目标和重点任务的质量与效率', 40],
    ['团队建设', 25],
    ['创新与改进', 17.5],
    ['廉洁自律', 17.5],
  ],
  F02: [
    ['工作态度', 30],
    ['群众满意度', 70],
  ],
}

/** Marks that the leaders give the heads of departments. */
export default function appraisals(demo: Demo) {
  const heads = demo.people.filter(({ job }) => ['部门负责人', '分管领导', '售后经理', '审批人'].includes(job))
  const marks = byCompany(() => new Map<string, Record<string, string>>())
  const keyOf = (...parts: unknown[]) => parts.join('/')
  const coded = (names: Record<string, string>) => Object.entries(names).map(([code, desc]) => ({ code, desc }))

  demo.on('getPeriodList', () => ok.beans(coded(periods).reverse()))
  demo.on('getPatternList', () => ok.beans(coded(schemes)))
  demo.on('getExamineeList', call => {
    const { period, schemeId, empNo } = call.data
    if (!mayDecide(call.caller, 'appraisal')) return ok.beans([])
    return ok.beans(
      heads
        .filter(({ company, employeeNo }) => company === call.company.companyCode && employeeNo !== empNo)
        .map(({ employeeNo, name, deptNo, job }) => {
          const given = marks(call).get(keyOf(period, schemeId, empNo, employeeNo))
          return {
            realid: employeeNo,
            realdesc: name,
            deptname: unitName(deptNo),
            note: `${unitName(deptNo)}${periods[period as keyof typeof periods]}工作`,
            rolename: job,
            khrate: '30%',
            gsum: Number(given?.sumScore ?? 0),
            gradeperiod: period,
            grademan: empNo,
            centerid: deptNo,
            roleid: `R${employeeNo.slice(-2)}`,
            scores: items[schemeId].map(([EXPLAIN, rate], at) => {
              const scorename = `score${at + 1}`
              return { scorename, EXPLAIN, rate, score: Number(given?.[scorename] ?? 0) }
            }),
          }
        }),
    )
  })
  demo.decision('appraisal', 'updateScore', call => {
    const { period, schemeId, empNo, realId } = call.data
    const given = items[schemeId]?.map((_, at) => Number(call.data[`score${at + 1}`]))
    if (!given?.every(score => score >= 70 && score <= 99)) return refuse('评分应在70至99之间')
    marks(call).set(keyOf(period, schemeId, empNo, realId), call.data)
    return ok()
  })
}
