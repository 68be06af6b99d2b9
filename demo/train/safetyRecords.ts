/*
 * Answers the request for one employee's safety record. It joins what the given safety server
 * knows, the person, their unit and the dangers, with the points, trainings and exams that the
 * training server shares with all of them. Everything is worked out anew at each request, so a
 * course just finished shows at once.
 */
import { ehsRefuse, type Demo, type EhsServer } from '../kit'
import { isViolation, type EhsState } from '../ehs/state'
import type { Courses } from './courses'
import type { Credits } from './credits'
import type { Exams } from './exams'

/** An employee's safety record of the year, as the safety server of their company group keeps it. */
export function safetyRecords(
  demo: Demo,
  server: EhsServer,
  { second, person, unit, dangers }: EhsState,
  { credits, studied, examined }: { credits: Credits; studied: Courses; examined: Exams },
) {
  server.on('userRecord_user', ({ params: { id } }) => {
    const found = person(id)
    if (!found) return ehsRefuse('用户不存在')
    const mine = dangers.rows.filter(({ principalId }) => principalId === id)
    // These are the dangers the employee is responsible for, with 3 as the closed status. Two
    // closed out of three give a rate of 67, and having none counts as 100, which also avoids
    // dividing by zero. hdTotal is a separate count, of violations committed by the employee.
    const closed = mine.filter(({ status }) => status === 3).length
    return {
      NAME: found.userName,
      totalCredits: credits.total(id),
      HES_NOTE: found.job,
      OFFICE_TEL: demo.person(id)?.officeTel,
      WORK_AREA: unit(found.path.at(-1))?.deptName ?? '',
      CARD_NUMBER: `140105199001${id.slice(-4)}1X`,
      WORK_DATE: second ? '2016-07-01' : '2015-03-16',
      hdTotal: dangers.rows.filter(one => isViolation(one.hiddenDangerType) && one.breakUserId === id).length,
      taskFinishedRate: second ? 96 : 92,
      hdFinishedRate: mine.length ? Math.round((100 * closed) / mine.length) : 100,
      trainList: studied.trainings(id),
      achievementList: examined.exams(id),
      medal: Number(id) % 3,
    }
  })
}
