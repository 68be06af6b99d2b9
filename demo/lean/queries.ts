// What the query tab asks about improvements: all that were scored, somebody's own, the best and the newest.
import { ok, refuse, type Demo } from '../kit'
import { isTopic, leanOf, nameOf, proposalTypes, stateNames, topicTypes, unitOf, type Improvement } from './records'

/**
 * The states behind the tabs of somebody's own list, by index: 2 stands for rejected ones, not for
 * drafts, which are left out.
 */
const states = ['0', '1', '3']
/**
 * From the lowest to the highest, because the score picks the index.
 */
const awards = ['三等奖', '二等奖', '一等奖']

export default function leanQueries(demo: Demo) {
  const { improvements, filings } = leanOf(demo)
  const name = (employeeNo: unknown) => demo.person(employeeNo)?.name ?? ''
  const typeName = ({ id, fields }: Improvement) =>
    isTopic(id)
      ? topicTypes.find(type => String(type.id) === fields.taskId)?.type
      : proposalTypes.find(type => String(type.id) === fields.typeId)?.type

  // The common columns of the lists below. Score and date come from the latest review and are
  // empty while there is none.
  const shown = (one: Improvement) => ({
    id: one.id,
    motionName: nameOf(one),
    genDate: one.genDate,
    EMP_NAME: name(one.genEmp),
    EMP_NO: one.genEmp,
    USERNAME: name(one.genEmp),
    TYPES: isTopic(one.id) ? '课题' : '提案',
    T2: one.fields.deptName,
    DEPT_NAME: one.fields.workName,
    score: one.reviews.at(-1)?.score ?? '',
    auditId: stateNames[one.auditId],
    auditDate: one.reviews.at(-1)?.day ?? '',
  })

  demo.on('WDGS_getData', ({ data }) =>
    ok.beans(
      improvements.rows
        .filter(({ genEmp, auditId }) => genEmp === data.empNo && auditId === states[Number(data.index)])
        .map(shown),
    ),
  )
  const passed = () => improvements.rows.filter(({ auditId }) => auditId === '1')
  demo.on('YXGS_getGoodList', () =>
    ok.beans(
      passed()
        .filter(({ id }) => isTopic(id))
        .map(shown),
    ),
  )
  // Proposals that were handed in, whatever became of them: waiting, passed and rejected ones, but
  // no drafts.
  demo.on('YXGS_getNewList', () =>
    ok.beans(improvements.rows.filter(({ id, auditId }) => !isTopic(id) && auditId !== '2').map(shown)),
  )
  demo.on(
    'reportDetail',
    ({ data }) => {
      const found = improvements.find(data.keyVals)
      if (!found) return refuse('单据不存在')
      const { fields } = found
      // Proposals and topics describe the state before and after in different fields, so the
      // proposal's field is tried first and the topic's second.
      return ok.bean({
        单据号: found.id,
        名称: nameOf(found),
        类别: typeName(found),
        申请人: name(found.genEmp),
        部门: fields.deptName,
        工区: fields.workName,
        改善前: fields.beforeNote ?? fields.problemNote,
        改善后: fields.afterNote ?? fields.effectNote,
        审批意见: found.reviews.map(({ by, note }) => `${name(by)}：${note}`).join('\n'),
      })
    },
    { when: ({ data }) => data.reportCode === 'WDGS' },
  )

  demo.on('YSSJB_getList', ({ data: { parm, parm1, type1, type2, dept } }) => {
    // Without a type everything fits. Once one is given, a topic is compared with type2 and a
    // proposal with type1, so type1 alone leaves out all topics.
    const wanted = ({ id, fields }: Improvement) =>
      (!type1 && !type2) || (isTopic(id) ? fields.taskId === type2 : fields.typeId === type1)
    return ok.beans(
      improvements.rows
        .filter(one => one.reviews.length && one.genDate >= parm && one.genDate <= parm1)
        .filter(one => wanted(one) && (!dept || one.fields.deptNo === dept))
        .map(one => {
          // The filter above lets through only records with a review, so there is a last one here.
          const { scores, score, medal } = one.reviews.at(-1)!
          const points = Object.entries(scores).map(([key, value]) => [key.toUpperCase(), value])
          // Later entries win: DEPT_NAME from shown holds the work area and is replaced by the
          // department, while the area moves to WORK_NAME.
          return {
            ...shown(one),
            ...Object.fromEntries(points),
            DEPT_NAME: one.fields.deptName,
            WORK_NAME: one.fields.workName,
            thirdTime: one.reviews[2]?.day ?? '',
            THIRD_SCORE: one.reviews[2]?.score ?? '',
            MEDAL: medal,
            TYPE: typeName(one),
            score,
            AWARD: awards[Math.min(2, Math.floor(score / 12))],
          }
        }),
    )
  })

  // Both an empty type2 and '%%' mean any type.
  demo.on('BACX_getList', ({ data: { parm, parm1, type2 } }) =>
    ok.beans(
      filings.rows
        .filter(
          ({ genDate, taskId }) =>
            genDate >= parm && genDate <= parm1 && (!type2 || type2 === '%%' || taskId === type2),
        )
        .map(filing => {
          // The author's unit is looked up at the time of the query. In the answer workId and
          // deptNo carry names, not numbers.
          const unit = demo.person(filing.genEmp)
          return {
            id: filing.id,
            PROJECT_NAME: filing.projectName,
            genEmp: name(filing.genEmp),
            workId: unit && unitOf(unit).deptName,
            deptNo: unit && unitOf(unit).workName,
            genDate: filing.genDate,
            AUDIT_EMP1: name(filing.auditors[0]),
            AUDIT_EMP: name(filing.auditors[1]),
            auditDate: filing.auditDate,
            auditId: stateNames[filing.auditId],
          }
        }),
    ),
  )
  demo.on('BACX_getDetailById', ({ data }) => {
    const filing = filings.find(data.id)
    return filing ? ok.object(filing) : refuse('单据不存在')
  })
}
