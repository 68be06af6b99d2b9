// Safety education in three levels: 1 the company, 2 the branch factory or department, 3 the work area.
import { appConfig } from '@/common/config'
import { bareBase64 } from '@/components/photoStrip/photoStrip.vue'
import { fresh } from '@/platform/actions'
import { imageInfo, toDataUrl } from '@/platform/images'
import { download } from '@/platform/transfer'

/** "1" three-level education, "2" return to work, "3" transfer. */
export type TrainingType = '1' | '2' | '3'

/** 1 passed, 0 failed, anything else not yet examined. */
type Result = number | string | null
type AtLevel<Field extends string, Value> = Partial<Record<`${Field}${1 | 2 | 3}`, Value>>

export type ThreeLevelTrainee = {
  threeLevelUserId: string
  userId: string
  userName: string
  /** 1: completed. */
  isEnd?: Result
  imgEnd?: string
} & AtLevel<'isQualified' | 'isQualifiedSec' | 'isQualifiedMain', Result> &
  AtLevel<
    'examinationPaper' | 'examinationPaperSec' | 'chargeUserId' | 'chargeUserName' | 'chargeDeptId' | 'chargeDeptName',
    string | null
  >

/** Somebody of a batch, as its list has them. */
export type ThreeLevelParticipant = Pick<
  ThreeLevelTrainee,
  'threeLevelUserId' | 'userId' | 'userName' | 'isEnd' | 'isQualifiedMain1' | 'isQualifiedMain2' | 'isQualifiedMain3'
>

export const toResult = (result?: Result) => ({ 1: '合格', 0: '不合格' })[String(result)] ?? '未考试'
export const isEnded = ({ isEnd }: Pick<ThreeLevelTrainee, 'isEnd'>) => Number(isEnd) === 1

/** What the person in charge of a level may do. */
type Right =
  /** Adds people to the batch. */
  | 'add'
  /** Changes name and number. */
  | 'rename'
  /** Records the exam. */
  | 'save'
  /** Deletes or completes the record. */
  | 'close'

/** By level and training type; `passedOn` where the next level has its person in charge already. */
const cases: { level: number; types: string; passedOn?: boolean; may: Right[] }[] = [
  { level: 1, types: '1', may: ['add', 'rename', 'save', 'close'] },
  { level: 1, types: '23', may: ['add', 'save'] },
  { level: 2, types: '23', may: ['add', 'rename', 'save', 'close'] },
  { level: 2, types: '1', passedOn: true, may: [] },
  { level: 2, types: '1', passedOn: false, may: ['save'] },
  { level: 3, types: '123', may: ['save'] },
]

export function may(right: Right, level: unknown, type: string, trainee?: Partial<ThreeLevelTrainee>) {
  if (trainee && isEnded(trainee)) return false
  const passedOn = !!trainee?.chargeDeptId3
  const found = cases.find(
    one => one.level === Number(level) && one.types.includes(type) && (one.passedOn ?? passedOn) === passedOn,
  )
  return !!found?.may.includes(right)
}

/** The addresses of the photos in a stored field. */
export const storedPhotos = (field?: string | null) =>
  (field ?? '')
    .split(',')
    .filter(Boolean)
    // Written by a system that parts folders by "\".
    .map(
      path =>
        `${appConfig.ehsBaseUrl}profile/threelevel/${path.replace('\\', '/').replace(/[%?#]/g, encodeURIComponent)}`,
    )

const NOT_LOADED = '照片加载失败'

/** A stored photo anew. What comes in its place, say an error page, is no photo. */
async function fetched(url: string) {
  try {
    const { status, file } = await fresh(() => download({ url }))
    if (status !== 200) throw new Error(`HTTP ${status}`)
    await imageInfo(file)
    return await toDataUrl(file)
  } catch (error) {
    throw new Error(NOT_LOADED, { cause: error })
  }
}

/** The photos of a field as the server takes them, stored ones among them. Fails when one of these doesn't come. */
export async function photosToSend(photos: readonly string[]) {
  const whole = await Promise.all(photos.map(photo => (photo.startsWith('data:') ? photo : fetched(photo))))
  return whole.map(bareBase64).join(',')
}
