// The improvements of the lean work: proposals, filed topics and the reports on them, each with its members.
import { approvers } from '../approvals'
import { collection, daysAgo, ofServer, unitName, type Demo, type Person } from '../kit'

/**
 * 0 waits for decisions, 1 has passed, 2 is a draft and 3 was rejected. Improvements and filings
 * share these states.
 */
export type LeanState = '0' | '1' | '2' | '3'
export const stateNames: Record<LeanState, string> = { 0: '审批中', 1: '已通过', 2: '草稿', 3: '已驳回' }

/** Three people decide, one after another; the last one also says whether a topic has worked. */
export const levels = ['30', '20', '10']

/**
 * One decision on an improvement. score is the sum of scores, and medal follows from it through
 * medalOf.
 */
export interface Review {
  by: string
  level: string
  day: string
  passed: boolean
  note: string
  scores: Record<string, number>
  score: number
  medal: number
}

/**
 * A proposal or a report on a topic; its number tells which. The order of reviews matters, since
 * their count decides which level is next.
 */
export interface Improvement {
  id: string
  /** As the app sent them. */
  fields: Record<string, string>
  genEmp: string
  genDate: string
  auditId: LeanState
  reviews: Review[]
}

/**
 * A topic that is announced before the work on it. It needs one approval and is kept apart from
 * the improvements, under a number of its own.
 */
export interface Filing {
  id: string
  projectName: string
  taskId: string
  note: string
  aim: string
  genEmp: string
  genDate: string
  deptNo: string
  auditId: LeanState
  /** The two who passed it, and when. */
  auditors: string[]
  auditDate: string
}

/**
 * Somebody's share in an improvement or a filing, tied to it by leanId. Name and unit are copied
 * when the person joins.
 */
export interface Member {
  id: string
  leanId: string
  empNo: string
  empName: string
  deptNo: string
  deptName: string
  workId: string
  workName: string
  weight: string
}

/**
 * Also true for the numbers of filings, as KTBA contains KT.
 */
export const isTopic = (id: string) => id.includes('KT')
export const nameOf = ({ fields }: Improvement) => fields.motionName ?? fields.projectName
/**
 * The order is part of the agreement with the app, which names a score by its position as well as
 * by its key.
 */
export const scoreKeys = 'cost person hours safe health quality area use original effort'.split(' ')
/**
 * One medal for five full points: 13 points give 2, and fewer than 5 give none.
 */
export const medalOf = (score: number) => Math.floor(score / 5)

export const proposalTypes = [
  { id: 1, type: '现场改善' },
  { id: 2, type: '质量改善' },
  { id: 3, type: '安全改善' },
  { id: 4, type: '节能降耗' },
]
export const topicTypes = [
  { id: 11, type: '效率提升' },
  { id: 12, type: '成本降低' },
  { id: 13, type: '节能环保' },
]

/** Where somebody works, as the forms write it. */
export const unitOf = ({ deptNo, workAreaId }: Person) => ({
  deptNo,
  deptName: unitName(deptNo),
  workId: workAreaId || deptNo,
  workName: unitName(workAreaId) || unitName(deptNo),
})

const topicTexts = {
  problemNote: '立柱镀铬后每月返修 6.2%，主要是麻点和起泡。',
  stepNote: '镀前增加一次人工擦洗，每槽抽检两根。',
  reasonNote: '除油槽温度波动大，油膜没有除净。',
  foreverNote: '除油槽加装温控，水洗改为两级逆流。',
  effectNote: '返修率由 6.2% 降到 1.8%，每月节约 3.4 万元。',
  dataOut: '《镀前处理作业指导书》B 版',
  improveExtend: '推广到千斤顶活塞杆生产线。',
}

/**
 * reviewers are employee numbers with spaces between them, in the order of the levels. Without a
 * state the improvement is still waiting.
 */
type Seed = [id: string, name: string, type: number, by: string, days: number, reviewers: string, state?: LeanState]
const seeds: Seed[] = [
  ['KT270011', '降低立柱镀铬返修率', 12, '100109', 0, '100105 100106'],
  ['TA270052', '缸筒吊具改为快换夹持，换件时间由 12 分钟减为 4 分钟', 1, '105110', 1, '105105'],
  ['TA270057', '切削液集中回收', 4, '100102', 2, ''],
  ['KT270009', '电镀挂具改为快插', 11, '105115', 3, ''],
  // In the last month, which the list of what was decided shows first.
  ['TA260913', '工具柜目视化', 1, '100109', new Date().getDate() + 4, '100105 100002 100001', '1'],
  ['KT260087', '缩短支架装配节拍', 11, '105102', new Date().getDate() + 19, '100105 100002 100001', '1'],
  ['TA260877', '行车遥控器加装防摔套', 3, '100110', new Date().getDate() + 12, '100105', '3'],
]

/**
 * Spreading this copies the reference, so all records made with it share one auditors array.
 * Replace the array to fill it in; do not push to it.
 */
export const notAudited = { auditors: [], auditDate: '' }

type FilingSeed = [id: string, name: string, type: number, by: string, days: number, state: LeanState]
const filingSeeds: FilingSeed[] = [
  ['KTBA270003', '机加工厂刀具寿命统计备案', 12, '100109', 1, '0'],
  ['KTBA270004', '电镀线节水改造备案', 13, '105110', 3, '0'],
  ['KTBA260098', '缩短单件换刀时间', 11, '100109', new Date().getDate() + 8, '1'],
  ['KTBA260091', '降低缸筒珩磨砂条消耗', 12, '100109', 40, '1'],
  ['KTBA260087', '缩短千斤顶试压时间', 11, '105102', 52, '1'],
  ['KTBA260079', '备件领用扫码登记', 11, '100001', 60, '1'],
]

function makeLean(demo: Demo) {
  const members = collection<Member>([], 'id')
  // The person must exist, as the result of the lookup is used unchecked. Callers test the number
  // before.
  function join(leanId: string, employeeNo: string, weight: string) {
    const person = demo.person(employeeNo)!
    members.save({ leanId, empNo: employeeNo, empName: person.name, ...unitOf(person), weight })
  }
  /** The one who reports has done most of it. */
  const staff = (id: string, by: string) => {
    join(id, '100113', '0.1')
    // Keeps the author from being listed twice: for 100110 the second place goes to 100102.
    join(id, '100110' === by ? '100102' : '100110', '0.3')
    join(id, by, '0.6')
  }

  // at is the position of the reviewer and picks the level. It also shifts the scores, so that the
  // reviews differ: the first adds up to 13 points, the second to 15, the third to 17.
  const review = (by: string, at: number, day: string, passed: boolean): Review => {
    const scores = Object.fromEntries(scoreKeys.map((key, index) => [key, (index + at) % 4]))
    const score = Object.values(scores).reduce((sum, points) => sum + points, 0)
    const note = passed ? '同意，请在班组内推广。' : '防摔套会挡住急停按钮，请改用腕带。'
    return { by, level: levels[at], day, passed, note, scores, score, medal: medalOf(score) }
  }
  const improvements = collection<Improvement>(
    seeds.map(([id, name, type, by, days, reviewers, auditId = '0']) => {
      staff(id, by)
      const genDate = daysAgo(days)
      const unit = unitOf(demo.person(by)!)
      // The ending tells the drawing which state to show, as these paths have no uploaded file
      // behind them.
      const pictures = { beforeImprove: `/${id}-1.png`, afterImprove: `/${id}-2.png` }
      const people = {
        leader: by,
        sender: '100113',
        standardMaker: by,
        standardAudit: '100104',
        standardTeach: '100113',
      }
      const fields: Record<string, string> = isTopic(id)
        ? { projectName: name, taskId: String(type), ...topicTexts, ...people, foundDate: daysAgo(days + 60) }
        : {
            motionName: name,
            typeId: String(type),
            beforeNote: '找工具、换件和清理占去每班近半小时。',
            afterNote: '改造后每班节约 25 分钟，现场保持整齐。',
          }
      // A topic that has passed must carry what the last level confirms, as it would after a real
      // decision.
      if (isTopic(id) && auditId === '1')
        Object.assign(fields, {
          firstDate: genDate,
          firstNote: '连续三个月装配节拍稳定在 42 分钟。',
          firstConclusion: '达到目标，准予结题。',
          firstConfirm: '100001',
        })
      // Splitting an empty text gives one empty entry, which has to go, or there would be a review
      // by nobody.
      const reviews = reviewers.split(' ').filter(Boolean)
      // Reviews follow on successive days after the report, but never later than today. In a
      // rejected record only the last review says no, since a rejection ends the row.
      return {
        id,
        fields: { ...fields, ...unit, ...pictures },
        genEmp: by,
        genDate,
        auditId,
        reviews: reviews.map((who, at) =>
          review(who, at, daysAgo(Math.max(0, days - at - 1)), auditId !== '3' || at < reviews.length - 1),
        ),
      }
    }),
    'id',
    'auditId',
  )

  const filings = collection<Filing>(
    filingSeeds.map(([id, projectName, type, by, days, auditId]) => {
      staff(id, by)
      const { deptNo } = demo.person(by)!
      // A passed filing gets its two auditors and a date three days after it was filed: filed 40
      // days ago, audited 37 days ago.
      const audit = auditId === '1' ? { auditors: ['100105', '100106'], auditDate: daysAgo(days - 3) } : notAudited
      const texts = { note: '现状数据已统计三个月，由本工区成立小组攻关。', aim: '半年内降低两成。' }
      return {
        id,
        projectName,
        taskId: String(type),
        ...texts,
        genEmp: by,
        genDate: daysAgo(days),
        deptNo,
        auditId,
        ...audit,
      }
    }),
    'id',
    'auditId',
  )

  return {
    improvements,
    filings,
    members,
    join,
    /** At which level somebody has to decide now: whoever may approve does so once, and not on their own. */
    levelOf({ auditId, genEmp, reviews }: Improvement, employeeNo: unknown) {
      const by = String(employeeNo)
      // The record must still wait, and a person who has reviewed it at one level cannot decide at
      // another.
      const may = auditId === '0' && approvers.includes(by) && genEmp !== by && !reviews.some(one => one.by === by)
      // The number of reviews is the index of the level that is due: none gives '30', two give
      // '10'. KT270011 starts with two, so it waits for the last level.
      return may ? levels[reviews.length] : undefined
    },
  }
}

/** What the lean work has, for all who ask about it. */
export const leanOf = ofServer(makeLean)
