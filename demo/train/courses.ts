// Training plans, and how far each employee has come in them.
import { daysAgo, ehsOk, ehsRefuse, paged, type Demo } from '../kit'
import type { Credits } from './credits'

/**
 * Keys that look like whole numbers are listed in ascending order, so train_myTrain_types shows
 * the kinds from 1 to 4.
 */
const kinds = { '1': '入厂教育', '2': '专题培训', '3': '岗位技能', '4': '班组学习' }

/** 1 picture, 2 slides, 3 film, 4 text, 5 table, 6 PDF, 7 sound. */
type Chapter = [name: string, material: number, minutes: number, file: string]

/**
 * The order of the chapters matters: a learner's place is kept as a chapter number counted from 1,
 * and reaching the last one is what completes the plan.
 */
interface Plan {
  id: string
  trainName: string
  trainType: keyof typeof kinds
  isCompulsory: '1' | '2'
  credit: number
  auditTime: string
  cover: string
  trainDescribe: string
  trainTarget: string
  chapters: Chapter[]
}

/**
 * The safety record shows the first four entries, so their order matters. The weekly plans at the
 * end get the ids 11 to 20; their titles count down from 10 while the dates go back seven days at
 * a time, starting 25 days ago.
 */
const plans: Plan[] = [
  {
    id: '1',
    trainName: '新员工入厂安全培训',
    trainType: '1',
    isCompulsory: '1',
    credit: 2,
    auditTime: daysAgo(3),
    cover: 'induction.jpg',
    trainDescribe: '进厂第一课：厂区规矩、设备操作、用电与动火，以及发现隐患之后怎么办。',
    trainTarget: '知道厂区的主要风险，能正确穿戴劳保用品，会使用灭火器。',
    chapters: [
      ['入厂安全须知', 3, 2, 'induction.webm'],
      ['员工安全手册', 6, 10, 'handbook.pdf'],
      ['灭火器的使用', 3, 1, 'extinguisher.webm'],
      ['应急疏散要点', 1, 5, 'fire.jpg'],
    ],
  },
  {
    id: '2',
    trainName: '消防安全专题',
    trainType: '2',
    isCompulsory: '1',
    credit: 1,
    auditTime: daysAgo(12),
    cover: 'fire.jpg',
    trainDescribe: '车间常见火灾的预防和扑救。',
    trainTarget: '会报警、会灭火、会逃生。',
    chapters: [
      ['灭火器的使用', 3, 1, 'extinguisher.webm'],
      ['消防标识', 1, 2, 'fire.jpg'],
    ],
  },
  {
    id: '3',
    trainName: '机加工设备操作规程',
    trainType: '3',
    isCompulsory: '2',
    credit: 1,
    auditTime: daysAgo(20),
    cover: 'machines.jpg',
    trainDescribe: '车床、铣床和砂轮机的安全操作规程。',
    trainTarget: '按规程操作，不带病开机。',
    chapters: [
      ['车床安全操作规程', 6, 15, 'lathe.pdf'],
      ['班前安全广播', 7, 5, 'broadcast.mp3'],
      ['劳保用品检查', 6, 5, 'weekly.pdf'],
    ],
  },
  ...Array.from({ length: 10 }, (_, week): Plan => ({
    id: String(week + 11),
    trainName: `班组安全学习（第${10 - week}期）`,
    trainType: '4',
    isCompulsory: '2',
    credit: 0.5,
    auditTime: daysAgo(25 + week * 7),
    cover: 'weekly.jpg',
    trainDescribe: '每周一课，班前十分钟。',
    trainTarget: '讲清当天的风险和措施。',
    chapters: [['本周学习材料', 6, 10, 'weekly.pdf']],
  })),
]

/**
 * The first plan takes 2 + 10 + 1 + 5 = 18 minutes.
 */
const minutes = ({ chapters }: Plan) => chapters.reduce((sum, [, , length]) => sum + length, 0)
/**
 * The path under which the route in media.ts serves the file; the two must agree on the train/
 * prefix.
 */
const file = (name: string) => `train/${name}`

export function courses(demo: Demo, credits: Credits) {
  const states = new Map<string, ReturnType<typeof notStarted>>()
  // A function and not a constant, because each state is changed in place and must not be shared
  // between learners.
  const notStarted = () => ({ studyState: 0, studyChapterNum: 0, studyProgress: 0, lastPlayProgress: 0 })
  // Returns the live state and creates it on the first look, so callers change progress by writing
  // to the result. The key is text, which makes plan 1 and plan '1' the same entry.
  const stateOf = (userId: unknown, planId: unknown) => {
    const key = `${planId} ${userId}`
    if (!states.has(key)) states.set(key, notStarted())
    return states.get(key)!
  }
  const planOf = (id: unknown) => plans.find(plan => plan.id === String(id))

  const summary = (plan: Plan, userId: unknown) => ({
    id: plan.id,
    trainName: plan.trainName,
    trainTypeName: kinds[plan.trainType],
    isCompulsory: plan.isCompulsory,
    studyState: stateOf(userId, plan.id).studyState,
    duration: minutes(plan),
    credit: plan.credit,
    chaptersNumber: plan.chapters.length,
    uploadImg: file(plan.cover),
    auditTime: plan.auditTime,
  })

  demo.on('train_myTrain_types', () =>
    Object.entries(kinds).map(([trainType, trainTypeName]) => ({ trainType, trainTypeName })),
  )
  demo.on('train_myTrain_list', call => {
    const { trainUserId, trainName, isCompulsory, trainType, auditTime, endAuditTime } = call.data
    // An empty filter lets everything through; trainName has to be text for that, as it is
    // searched for without a check. Dates are compared as text, which gives the right order only
    // while both sides are written year first in the same form.
    const found = plans.filter(
      plan =>
        plan.trainName.includes(trainName) &&
        (!isCompulsory || plan.isCompulsory === isCompulsory) &&
        (!trainType || plan.trainType === trainType) &&
        (!auditTime || plan.auditTime >= auditTime) &&
        (!endAuditTime || plan.auditTime <= endAuditTime),
    )
    const rows = paged(found, call).map(plan => summary(plan, trainUserId))
    // The total is counted before paging, so the client can tell that more pages follow.
    return ehsOk.rows(rows, found.length)
  })
  demo.on('train_myTrain_detail', ({ params }) => {
    const plan = planOf(params.trainId)
    if (!plan) return { returnMessage: '培训计划不存在' }
    // Chapter ids are made from the position: the second chapter of plan 1 is 1-2. Moving a
    // chapter therefore changes its id.
    const chapters = plan.chapters.map(([chapterName, sourceMaterialType, chapterDuration, name], at) => ({
      chapterId: `${plan.id}-${at + 1}`,
      chapterName,
      chapterDuration,
      sourceMaterialType,
      uploadFileName: file(name),
    }))
    const { trainDescribe, trainTarget } = plan
    return {
      ...summary(plan, params.userId),
      ...stateOf(params.userId, plan.id),
      trainDescribe,
      trainTarget,
      chapters,
    }
  })

  demo.on('train_myTrain_startStudy', ({ data }) => {
    const state = stateOf(data.userId, data.trainId)
    const studyChapterNum = Number(data.studyChapterNum)
    // Another chapter starts from zero, while opening the same one again keeps the place where the
    // learner stopped.
    if (state.studyChapterNum !== studyChapterNum)
      Object.assign(state, { studyChapterNum, studyProgress: 0, lastPlayProgress: 0 })
    // Only an untouched plan moves to 1. A completed one stays at 2 when it is opened again, so it
    // can't earn its credit a second time.
    if (!state.studyState) state.studyState = 1
    return ehsOk()
  })
  // Who begins with the first chapter at once hasn't reported its start.
  const begun = (userId: unknown, planId: unknown) => {
    const state = stateOf(userId, planId)
    // Only zeros are replaced here, so a learner who is already in chapter 3 or has completed the
    // plan keeps that state.
    state.studyState ||= 1
    state.studyChapterNum ||= 1
    return state
  }
  demo.on('train_myTrain_edit', ({ data }) => {
    if (!planOf(data.trainId)) return ehsRefuse('培训计划不存在')
    const state = begun(data.userId, data.trainId)
    // Both numbers belong to the current chapter; train_myTrain_startStudy clears them when the
    // chapter changes.
    state.lastPlayProgress = Number(data.lastPlayProgress)
    state.studyProgress = Number(data.studyProgress)
    return ehsOk()
  })
  demo.on('train_myTrain_finish', ({ params, data }) => {
    const plan = planOf(params.id)
    if (!plan) return { code: 500, returnMessage: '培训计划不存在' }
    const state = begun(data.userNumber, plan.id)
    Object.assign(state, { studyProgress: 100, lastPlayProgress: 0 })
    // Finishing an earlier chapter only sets its progress to 100. In the first plan, finishing
    // chapter 4 of 4 sets state 2 and gives 2 points; a repeated call finds state 2 and gives
    // nothing.
    if (state.studyState === 1 && state.studyChapterNum === plan.chapters.length) {
      state.studyState = 2
      credits.give(data.userNumber, `完成培训：${plan.trainName}`, plan.credit)
    }
    return ehsOk()
  })

  return {
    /** The year's trainings as the safety record shows them. */
    trainings: (userId: unknown) =>
      plans.slice(0, 4).map(plan => {
        // The position in this array is the studyState: 0 not started, 1 under way, 2 completed. A
        // new state needs a new entry here.
        const state = ['未学习', '学习中', '已学习'][stateOf(userId, plan.id).studyState]
        return { trainName: plan.trainName, trainUserName: state, achievementState: state }
      }),
  }
}
export type Courses = ReturnType<typeof courses>
