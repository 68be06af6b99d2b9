// Training plans as the training server sends them, and how far the user has come in one.
import { appConfig } from '@/common/config'
import { reachable } from '@/http/forwarded'

type Code = number | string | null

export interface TrainPlan {
  id: string
  trainName: string
  trainTypeName: string
  isCompulsory: Code
  /** Nothing or 0: not started; 1: in progress; 2: completed. */
  studyState?: Code
  duration: number
  credit: number
  chaptersNumber: number
  uploadImg: string
  auditTime: string
}

interface SentChapter {
  chapterId: string
  chapterName: string
  chapterDuration: number
  sourceMaterialType: number | string
  uploadFileName?: string
}

export interface TrainChapter extends SentChapter {
  /** Percent; at 100 it is complete, and the next one may be opened. */
  progress: number
  open: boolean
  /** Where the film goes on, in seconds. */
  lastPlayProgress: number
}

export interface TrainDetail extends TrainPlan {
  trainDescribe?: string
  trainTarget?: string
  /** The chapter that the user is at, counted from 1; progress and position are those of this chapter. */
  studyChapterNum?: number
  studyProgress?: number
  lastPlayProgress?: number
  chapters?: SentChapter[]
}

const materials: Record<string, string> = {
  1: '图片',
  2: 'PPT',
  3: '视频',
  4: 'WORD',
  5: 'EXCEL',
  6: 'PDF',
  7: '音频',
}
export const materialOf = ({ sourceMaterialType }: SentChapter) => materials[sourceMaterialType] ?? ''
export const isFilm = ({ sourceMaterialType }: SentChapter) => Number(sourceMaterialType) === 3
export const isSound = ({ sourceMaterialType }: SentChapter) => Number(sourceMaterialType) === 7
export const isDocument = ({ sourceMaterialType }: SentChapter) => [1, 2, 4, 5, 6].includes(Number(sourceMaterialType))

export const isStudied = ({ studyState }: TrainPlan) => Number(studyState) > 0

export function chaptersOf(detail: TrainDetail): TrainChapter[] {
  const { studyProgress, lastPlayProgress, chapters = [] } = detail
  const at = Math.max(0, Number(detail.studyChapterNum ?? 0) - 1)
  const state = Number(detail.studyState)
  return chapters.map((chapter, index) => {
    const complete = index < at || (index === at && state === 2)
    const present = index === at && state === 1
    return {
      ...chapter,
      progress: complete ? 100 : present ? Number(studyProgress ?? 0) : 0,
      open: index <= at,
      lastPlayProgress: present ? Number(lastPlayProgress ?? 0) : 0,
    }
  })
}

/** Covers and chapters lie in a folder of their own. Some names come encoded, others as they are. */
export const resource = (path: string) => {
  const isPlain = /%(?![\da-f]{2})/i.test(path)
  return reachable(appConfig.trainResourceUrl + path.replace(isPlain ? /[%#]/g : /#/g, encodeURIComponent))
}
