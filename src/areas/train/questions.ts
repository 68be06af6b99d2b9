// Exam questions as the training server sends them, and how an answer is judged.

export interface ExamOption {
  id: string
  /** The option's key. */
  answerSelect: string
  /** May hold markup. Of a short answer the first option is the reference answer. */
  answer: string
}

export type QuestionType = 'radioselect' | 'judgment' | 'multiselect' | 'shortanswer'

export interface ExamQuestion {
  id: string
  questionType: QuestionType
  queTypeName: string
  question: string
  tqScore: number
  /** The keys of the right options in alphabetical order. */
  answer: string
  answerlist?: ExamOption[]
}

export interface ReviewedQuestion extends ExamQuestion {
  /** "N": answered wrongly. */
  achievementState?: string
  answerJiexi?: string
}

/** What the user has entered: the chosen keys, or the text of a short answer. */
export interface Given {
  keys: string[]
  text: string
}
export const nothing = (): Given => ({ keys: [], text: '' })
export const isGiven = ({ keys, text }: Given) => keys.length > 0 || text !== ''

export const isShort = ({ questionType }: ExamQuestion) => questionType === 'shortanswer'

/** A tap on an option. */
export function choose({ questionType }: ExamQuestion, keys: readonly string[], key: string): string[] {
  if (questionType !== 'multiselect') return [key]
  return keys.includes(key) ? keys.filter(one => one !== key) : [...keys, key]
}

/** An answer as it is sent. */
export interface ExamAnswer {
  paperId: string
  questionId: string
  questionType: QuestionType
  userCode: string
  answer: string
  isTrue: 'Y' | 'N'
}

export const withoutBlanks = (text: unknown) => String(text ?? '').replace(/\s/g, '')
/** Nobody types the markup that a reference answer may hold. */
const withoutMarkup = (text: string) => text.replace(/<[^<>]*>|&nbsp;/g, '')

export function judged(question: ExamQuestion, { keys, text }: Given): Pick<ExamAnswer, 'answer' | 'isTrue'> {
  const sorted = [...keys].sort()
  const answer = isShort(question) ? withoutBlanks(text) : sorted.join(',')
  const reference = String(question.answerlist?.[0]?.answer ?? '')
  const right = isShort(question)
    ? answer === withoutBlanks(reference) || (!!answer && answer === withoutBlanks(withoutMarkup(reference)))
    : sorted.join('') === withoutBlanks(question.answer)
  return { answer, isTrue: right ? 'Y' : 'N' }
}
