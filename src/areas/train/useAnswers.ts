import { isAnswered, isTaken } from '@/http/outcome'
import { request } from '@/http/request'
import { fresh, asAction } from '@/platform/actions'
import { judged, type ExamAnswer, type ExamQuestion, type Given } from './questions'

interface Sheet {
  /** The user is at it. */
  open?: boolean
  answer?: ExamAnswer
  /** How often it is still brought to the server. What that keeps refusing, say after the exam's end, holds up no hand-in. */
  left: number
  /** What the server said to it last. */
  refused?: boolean
  /** The answers to one question go one after another, so that the last one counts. */
  last: Promise<unknown>
}

/** The answers on their way to the server, while the user goes on. */
export function useAnswers(paperId: string, userCode: string) {
  const sheets = new Map<string, Sheet>()
  function sheetOf(id: string) {
    if (!sheets.has(id)) sheets.set(id, { left: 0, last: Promise.resolve() })
    return sheets.get(id)!
  }

  function send(sheet: Sheet) {
    const { answer } = sheet
    sheet.last = sheet.last.then(async () => {
      if (!answer || sheet.answer !== answer || !sheet.left) return
      // As an action, for then it waits while the line is broken.
      const reply = await fresh(() => asAction(answer, () => request('exam_saveAnswer', answer)))
      if (sheet.answer !== answer || !isAnswered(reply)) return
      sheet.refused = !isTaken(reply)
      sheet.left = sheet.refused ? sheet.left - 1 : 0
    })
    return sheet.last
  }

  return {
    /** The user turns to a question. */
    enter({ id: questionId }: ExamQuestion) {
      sheetOf(questionId).open = true
      fresh(() => request('exam_editAnswer', { questionId, userCode }))
    },
    save(question: ExamQuestion, given: Given) {
      const sheet = sheetOf(question.id)
      const { answer, isTrue } = judged(question, given)
      if (!sheet.open && sheet.answer?.answer === answer) return
      sheet.open = false
      const { id: questionId, questionType } = question
      sheet.answer = { paperId, questionId, questionType, userCode, answer, isTrue }
      sheet.left = 3
      send(sheet)
    },
    /** Waits for those under way, and sends again what the server didn't take. Tells whether none is left. */
    async complete() {
      const all = [...sheets.values()]
      await Promise.all(all.map(({ last }) => last))
      await Promise.all(all.map(send))
      return all.every(({ left }) => !left)
    },
    isRefused: ({ id }: ExamQuestion) => !!sheets.get(id)?.refused,
  }
}
