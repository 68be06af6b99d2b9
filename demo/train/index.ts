// The training server, and what the safety servers add to it: papers, safety records, the board, the three levels.
import { stateOf } from '../ehs/state'
import type { Demo } from '../kit'
import { board } from './board'
import { courses } from './courses'
import { makeCredits } from './credits'
import { examinations } from './exams'
import { media } from './media'
import { safetyRecords } from './safetyRecords'
import { threeLevels } from './threeLevels'

export default function train(demo: Demo) {
  // One set of points for the whole server: courses and exams add to it, and the lists below and
  // the safety records read it.
  const credits = makeCredits()
  const studied = courses(demo, credits)
  const examined = examinations(demo, credits)
  media(demo)

  // A minus sign comes with the number itself, so only gains need a sign put in front: 3 becomes
  // +3 and -1 stays -1.
  demo.on('jifen_list', ({ data }) =>
    credits.of(data.userNumber).map(({ reason, date, score }) => ({
      reason,
      date,
      scoreStr: score > 0 ? `+${score}` : String(score),
    })),
  )
  demo.on('getUserCreditByUserNumber', ({ data }) => ({ totalCredits: credits.total(data.userNumber) }))

  // Runs for each safety server with a state of its own, while points, courses and exams are the
  // same objects for all of them.
  demo.ehs(server => {
    const state = stateOf(demo, server)
    examined.makePapers(server)
    safetyRecords(demo, server, state, { credits, studied, examined })
    board(server, state)
    threeLevels(demo, server, state)
  })
}
