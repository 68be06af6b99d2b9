/*
 * Answers the lean work's requests from sample lists that are built once, when the function is
 * called, and that no handler here changes. Lists of what waits go only to an approver, and the
 * approval counts are the lengths of the same arrays, so a count and its unfiltered list agree.
 * What was approved is filtered by date before it is paged.
 */
import { approvers } from './approvals'
import { daysAgo, ok, paged, refuse, type Demo } from './kit'

/** Proposals, topics and filings of the lean work that wait for an approval. */
export default function lean(demo: Demo) {
  const waiting = [
    ['KT270011', '降低立柱镀铬返修率', '课题上报', '陈车工'],
    ['TA270052', '缸筒吊具改为快换夹持，换件时间由 12 分钟减为 4 分钟', '提案上报', '曹装配'],
    ['TA270057', '切削液集中回收', '提案上报', '王整改'],
  ].map(([LEAN_ID, LEAN_NAME, TYPE, USERNAME], at) => ({
    LEAN_ID,
    LEAN_NAME,
    TYPE,
    USERNAME,
    STATUS: '待审批',
    genDate: daysAgo(at),
  }))
  // Going back by today's day of the month reaches the end of last month, and the rest goes
  // further into it: on the 10th the entries are 14 and 29 days old.
  const approved = [
    ['TA260913', '工具柜目视化', '提案上报', '陈车工'],
    ['KT260087', '缩短支架装配节拍', '课题上报', '杨整改'],
  ].map(([id, motionName, TYPE, USERNAME], at) => ({
    id,
    motionName,
    TYPE,
    USERNAME,
    STATUS: '已通过',
    // In the last month, which the list shows first.
    genDate: daysAgo(new Date().getDate() + at * 15 + 4),
  }))
  const filings = [
    {
      id: 'BA270003',
      PROJECT_NAME: '机加工厂刀具寿命统计备案',
      TYPE: '现场改善',
      EMPNO: '100109',
      genDate: daysAgo(1),
    },
    { id: 'BA270004', PROJECT_NAME: '电镀线节水改造备案', TYPE: '节能', EMPNO: '105110', genDate: daysAgo(3) },
  ]
  const topics = [
    ['1', 'KT260087', '缩短支架装配节拍', '效率提升', '杨整改'],
    ['2', 'KT260091', '降低缸筒珩磨砂条消耗', '成本降低', '陈车工'],
    ['3', 'KT260102', '电镀线节水改造', '节能环保', '韦电镀'],
  ].map(([id, TASKID, PROJECTNAME, TYPE, GENEMP]) => ({ id, TASKID, PROJECTNAME, TYPE, GENEMP }))
  demo.on('JYYW_getProjectName', ({ data }) =>
    ok.beans(topics.filter(({ PROJECTNAME }) => PROJECTNAME.includes(data.projectName ?? ''))),
  )
  // The place of a note in the list is its score, from 0 to 4.
  demo.on('JYYW_SP_getScoreData', ({ data }) =>
    data.classId
      ? ok.beans(['无改善', '略有改善', '有改善', '明显改善', '可全公司推广'].map((NOTE, score) => ({ score, NOTE })))
      : refuse('缺少评分项'),
  )
  const mayApprove = (employeeNo: unknown) => approvers.includes(String(employeeNo))

  demo.countApprovals(employeeNo =>
    mayApprove(employeeNo) ? { WDDB: waiting.length, BASP: filings.length } : ({} as Record<string, number>),
  )
  demo.on('WDDB_getList', call => ok.beans(mayApprove(call.data.empNo) ? paged(waiting, call) : []))
  demo.on('WDDB_alreadyAudit', call => {
    // Dates are compared as text. Without limits, '' sorts before any date and '9' after one that
    // starts with 2.
    const { parm = '', parm1 = '9' } = call.data
    return ok.beans(
      paged(
        approved.filter(({ genDate }) => genDate >= parm && genDate <= parm1),
        call,
      ),
    )
  })
  demo.on('BASP_getData', call => ok.beans(mayApprove(call.data.empNo) ? paged(filings, call) : []))
}
