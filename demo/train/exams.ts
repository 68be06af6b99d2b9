// Exams of the training server. The paper for one candidate is made by their company group's safety server.
import { formatDate } from '../../src/common/date'
import { ehsOk, ehsRefuse, now, type Demo, type EhsServer } from '../kit'
import type { Credits } from './credits'

type Kind = 'radioselect' | 'judgment' | 'multiselect' | 'shortanswer'
const kindNames: Record<Kind, string> = {
  radioselect: '单选题',
  judgment: '判断题',
  multiselect: '多选题',
  shortanswer: '简答题',
}

/** Of a short answer the one option is the reference answer. */
type Question = [kind: Kind, points: number, text: string, options: string[], answer: string, why: string]

/**
 * Options get their letters by position, so in the questions below A means right and B means
 * wrong.
 */
const yesNo = ['正确', '错误']
/**
 * The points add up to 20 + 30 + 20 + 30 = 100, as the exams using this paper state. The order
 * counts too: last month's sample answers are matched to these questions by position.
 */
const general: Question[] = [
  [
    'radioselect',
    20,
    '<p>进入生产车间，<b>首先</b>应当做什么？</p>',
    ['戴好安全帽', '打开手机', '找班组长签字'],
    'A',
    '安全帽是进入车间的<b>第一道</b>防护。',
  ],
  [
    'multiselect',
    30,
    '检修设备之前必须做哪些事？',
    ['断电', '挂牌上锁', '戴上耳机', '通知操作工'],
    'ABD',
    '断电、挂牌、上锁，并让操作工知道。',
  ],
  ['judgment', 20, '操作车床时可以戴手套。', yesNo, 'B', '手套会被卷入旋转的工件。'],
  ['shortanswer', 30, '使用灭火器的四字口诀是什么？', ['提拔握压'], '提拔握压', '提起、拔销、握管、压把。'],
]
/**
 * Must keep four questions and 100 points like the general paper, because a candidate's own paper
 * is sent with the totals of the exam, whichever questions were drawn.
 */
const hydraulic: Question[] = [
  [
    'radioselect',
    20,
    '高压胶管鼓包时应当怎么办？',
    ['继续加压观察', '立即停机泄压', '用胶带缠紧'],
    'B',
    '先停机泄压，再更换胶管。',
  ],
  [
    'multiselect',
    30,
    '拆卸液压缸之前要做哪些事？',
    ['泄压', '支撑负载', '加满液压油', '切断电源'],
    'ABD',
    '残压和未支撑的负载都会伤人。',
  ],
  ['judgment', 20, '可以用手检查高压油管是否渗漏。', yesNo, 'B', '高压油流能刺穿皮肤，应当用纸板检查。'],
  ['shortanswer', 30, '检修试验台之前必须先做什么？（两个字）', ['<p>泄压</p>'], '泄压', '残余压力会把接头打飞。'],
]
/**
 * With two questions of 50 points and a pass mark of 60, a single mistake fails this paper.
 */
const fire: Question[] = [
  [
    'radioselect',
    50,
    '<p>扑救带电设备火灾应当选用哪种灭火器？</p><img src="train/fire.jpg" width="200">',
    ['泡沫', '二氧化碳', '清水'],
    'B',
    '二氧化碳不导电。',
  ],
  ['judgment', 50, '灭火时应当站在上风口。', yesNo, 'A', '避免火焰和烟气扑向自己。'],
]

/**
 * The total score and the number of questions are written by hand and sent as they stand, so they
 * have to follow any change to the question lists.
 */
interface Exam {
  examinationId: string
  examinationName: string
  testPaper: string
  /** A paper of one's own. */
  own?: boolean
  /** They were set so many months before the server started. */
  ago: number
  duration: number
  credit: number
  epGrossScore: number
  epItemNumber: number
}
/**
 * ago picks an entry of the two months worked out in examinations, so it can only be 0 or 1.
 */
const exams: Exam[] = [
  {
    examinationId: '501',
    examinationName: '安全生产月考试',
    testPaper: 'general',
    own: true,
    ago: 0,
    duration: 30,
    credit: 2,
    epGrossScore: 100,
    epItemNumber: 4,
  },
  {
    examinationId: '502',
    examinationName: '消防知识测验',
    testPaper: 'fire',
    ago: 0,
    duration: 10,
    credit: 1,
    epGrossScore: 100,
    epItemNumber: 2,
  },
  {
    examinationId: '401',
    examinationName: '上月安全考试',
    testPaper: 'general',
    ago: 1,
    duration: 30,
    credit: 2,
    epGrossScore: 100,
    epItemNumber: 4,
  },
  {
    examinationId: '402',
    examinationName: '危险化学品知识测验',
    testPaper: 'fire',
    ago: 1,
    duration: 20,
    credit: 1,
    epGrossScore: 100,
    epItemNumber: 2,
  },
]

interface Answer {
  answer: string
  /**
   * 'Y' earns the question's points when the sheet is scored; any other value earns none.
   */
  isTrue: string
}
/**
 * The paper is kept with the result because a candidate's own paper isn't the one named in the
 * exam, and the answers are looked up again by its question ids.
 */
interface Result {
  achievementId: string
  examinationId: string
  userCode: string
  paperId: string
  answers: Map<string, Answer>
  score: number
}

const monthOf = (ago: number) => {
  const today = new Date()
  const first = new Date(today.getFullYear(), today.getMonth() - ago, 1)
  // Day 0 is the last day of the month before. In March with ago 1 this asks for day 0 of March,
  // the end of February. A negative month rolls back into the previous year, so January works as
  // well.
  const last = new Date(today.getFullYear(), today.getMonth() - ago + 1, 0)
  return { month: formatDate(first, 'yyyy-MM'), start: `${formatDate(first)} 00:00`, end: `${formatDate(last)} 23:59` }
}

export function examinations(demo: Demo, credits: Credits) {
  // Worked out once at the start, so the months stay the same for as long as the server runs.
  const months = [0, 1].map(monthOf)
  // The times are compared as text. The end goes down to the minute, so now is cut to the same
  // length; with seconds after it, 23:59 would sort behind the end and the last minute would be
  // closed.
  const isOpen = ({ ago }: Exam) => months[ago].start <= now() && now().slice(0, 16) <= months[ago].end
  // Starts with the two shared papers. Candidates' own papers are added by makePapers and none is
  // taken out, which keeps old results readable.
  const papers = new Map<string, Question[]>([
    ['general', general],
    ['fire', fire],
  ])
  // The newest stands first, which is why the first match for an employee and exam is the latest
  // attempt.
  const results: Result[] = []
  /** What has been answered and not handed in yet, by paper and employee. */
  const sheets = new Map<string, Map<string, Answer>>()
  // Creates an empty sheet on the first look. exam_handIn builds the same key to delete it, so the
  // two must change together.
  const sheetOf = (paperId: unknown, userCode: unknown) => {
    const key = `${paperId} ${userCode}`
    if (!sheets.has(key)) sheets.set(key, new Map())
    return sheets.get(key)!
  }

  // Builds the questions with ids made from their positions: the third option of the second
  // general question is general-2-3 with the letter C. There are letters for six options. An
  // unknown paper gives an empty list.
  const asked = (paperId: string) =>
    (papers.get(paperId) ?? []).map(([questionType, tqScore, question, options, answer], at) => ({
      id: `${paperId}-${at + 1}`,
      questionType,
      queTypeName: kindNames[questionType],
      question,
      tqScore,
      answer,
      answerlist: options.map((text, option) => ({
        id: `${paperId}-${at + 1}-${option + 1}`,
        answerSelect: 'ABCDEF'[option],
        answer: text,
      })),
    }))

  // Scores a sheet and puts the result on record. Questions without an answer add nothing. The
  // answers are copied, so the record doesn't hang on the sheet it came from, and as results are
  // never removed, counting up from 9000 gives a new id each time.
  function file(examinationId: string, userCode: string, paperId: string, answers: Map<string, Answer>) {
    const score = asked(paperId).reduce(
      (sum, { id, tqScore }) => sum + (answers.get(id)?.isTrue === 'Y' ? tqScore : 0),
      0,
    )
    results.unshift({
      achievementId: String(9000 + results.length),
      examinationId,
      userCode,
      paperId,
      answers: new Map(answers),
      score,
    })
    return score
  }
  // Last month's exam, taken by everybody with one mistake.
  const lastMonth = new Map(
    ['A', 'A,B', 'B', '提拔握压'].map((answer, at) => [`general-${at + 1}`, { answer, isTrue: at === 1 ? 'N' : 'Y' }]),
  )
  // The second answer is the wrong one, so everybody gets 20 + 20 + 30 = 70 and has passed. No
  // points are given for it, as credits are handed out in exam_handIn only.
  for (const { employeeNo } of demo.people) file('401', employeeNo, 'general', lastMonth)

  const of = (userCode: unknown, examinationId: string) =>
    results.filter(one => one.userCode === String(userCode) && one.examinationId === examinationId)

  // 60 is the pass mark, and exam_handIn repeats it for the credits.
  const stateOf = (result?: Result) => (!result ? '未参加' : result.score >= 60 ? '合格' : '不合格')

  demo.on('kaoshi_list', ({ data }) =>
    exams
      .filter(({ ago }) => months[ago].month === data.endTimeStr)
      .map(found => {
        // own and ago are taken out so that they aren't sent; the whole entry is still needed for
        // isOpen.
        const { own, ago, ...exam } = found
        const taken = of(data.userCode, exam.examinationId)
        const { start, end } = months[ago]
        // isOverdue says that the exam is running, is empty when it is over but was taken, and
        // says expired when it was missed. Without an attempt the reply has no achievementId and
        // no score.
        return {
          ...exam,
          epSelectType: own ? '2' : '1',
          startTimeStr: start,
          endTimeStr: end,
          ep_gross_score: exam.epGrossScore,
          isOverdue: isOpen(found) ? '考试中' : taken.length ? '' : '已过期',
          countAch: taken.length,
          achievementState: stateOf(taken[0]),
          ...(taken[0] && { achievementId: taken[0].achievementId, score: taken[0].score }),
        }
      }),
  )

  demo.on('exam_getQuestion', ({ data }) => {
    // A paper can serve several exams: general stays available while this month's exam is open,
    // though last month's used it too. A candidate's own paper is named by no exam, so the time
    // isn't checked here.
    const uses = exams.filter(({ testPaper }) => testPaper === data.epId)
    return uses.length && !uses.some(isOpen) ? ehsRefuse('考试已结束') : asked(data.epId)
  })
  // Nothing is kept by this call; answers reach the sheet through exam_saveAnswer.
  demo.on('exam_editAnswer', () => ehsOk())
  demo.on('exam_saveAnswer', ({ data }) => {
    const { paperId, questionId, userCode, answer, isTrue } = data
    // The question must belong to this very paper: general-2 is refused for the fire paper. Saving
    // an answer again replaces the earlier one.
    if (!asked(paperId).some(({ id }) => id === questionId)) return ehsRefuse('试题不存在')
    sheetOf(paperId, userCode).set(questionId, { answer, isTrue })
    return ehsOk()
  })
  demo.on('exam_handIn', ({ data }) => {
    const { testPaper, userCode, examinationId } = data
    const exam = exams.find(one => one.examinationId === examinationId)
    if (!exam || !papers.has(testPaper)) return { code: 500, returnMessage: '试卷不存在' }
    // Two attempts are allowed: with one result on record the second still goes through, and the
    // third is refused.
    if (of(userCode, examinationId).length > 1) return { code: 500, returnMessage: '考试次数已用完' }
    // Has to be read before the new result is filed, or a first pass would count as an earlier one
    // and bring no points.
    const before = of(userCode, examinationId).some(({ score }) => score >= 60)
    const score = file(examinationId, userCode, testPaper, sheetOf(testPaper, userCode))
    // The next attempt then starts with an empty sheet.
    sheets.delete(`${testPaper} ${userCode}`)
    // Passing on the second try after a failure still earns the points, but passing twice earns
    // them once.
    if (score >= 60 && !before) credits.give(userCode, `考试合格：${exam.examinationName}`, exam.credit)
    return ehsOk()
  })

  const resultOf = (id: unknown) => results.find(({ achievementId }) => achievementId === id)
  demo.on('exam_getQuestionByDetail', ({ data }) => {
    const result = resultOf(data.achievementId)
    if (!result) return []
    // The paper is certain to be there, since results are only filed for known papers. The reasons
    // come from the same list in the same order as asked, so the position joins them.
    const why = papers.get(result.paperId)!.map(([, , , , , text]) => text)
    return asked(result.paperId).map((question, at) => ({
      ...question,
      achievementState: result.answers.get(question.id)?.isTrue === 'Y' ? 'Y' : 'N',
      answerJiexi: why[at],
    }))
  })
  demo.on('exam_showAnswer', ({ data }) => {
    const result = resultOf(data.achievementId)
    const question = result && asked(result.paperId).find(({ id }) => id === data.questionId)
    const { answer } = result?.answers.get(data.questionId) ?? {}
    // A question left open, like an unknown result, gives an empty list.
    if (!question || answer === undefined) return []
    // Several choices are stored as one text: A,B is sent back as two entries, A and B.
    return question.questionType === 'multiselect' ? answer.split(',').map(key => ({ answer: key })) : [{ answer }]
  })

  return {
    /** Draws up a candidate's own paper, each group from its own questions. */
    makePapers(server: EhsServer) {
      server.on('ehsExaminationPaperAdd', ({ data }) => {
        const exam = exams.find(one => one.examinationId === data.examinationId)
        if (!exam || !demo.person(data.ep_creator)) return ehsRefuse('试卷生成失败')
        if (!isOpen(exam)) return ehsRefuse('考试已结束')
        // Both servers share this map and it only grows, so its size gives a fresh number. It
        // holds two papers at the start, which makes the first id jt2 or yy2.
        const id = `${server.second ? 'yy' : 'jt'}${papers.size}`
        // The questions themselves are shared between candidates; what is one's own is the id, and
        // with it the sheet.
        papers.set(id, server.second ? hydraulic : general)
        return {
          id,
          examinationId: exam.examinationId,
          ep_name: exam.examinationName + (server.second ? '（液压）' : ''),
          ep_gross_score: exam.epGrossScore,
          ep_item_number: exam.epItemNumber,
          duration: exam.duration,
          createTime: now(),
        }
      })
    },
    /** The year's exams as the safety record shows them. */
    exams: (userCode: unknown) =>
      exams.map(({ examinationId, examinationName }) => ({
        examinationName,
        achievementState: stateOf(of(userCode, examinationId)[0]),
      })),
  }
}
export type Exams = ReturnType<typeof examinations>
