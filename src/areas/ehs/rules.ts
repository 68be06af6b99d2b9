// How grade, handling method and deadline of a finding depend on each other.
import { chinaTime, formatDate, inDays, momentOf } from '@/common/date'
import type { EhsDictEntry, HdBreakName, HiddenDangerLevel, PunishStandard } from './records'

const idOf = (level?: HiddenDangerLevel) => level?.hiddenDangerLevelId

/** The last one of the grades whose name holds a word. */
const gradeNamed = (word: string, grades: readonly HiddenDangerLevel[]) =>
  grades.findLast(grade => grade.hiddenDangerLevelName?.includes(word))

/** The more days the mending takes, the graver the danger. Without such a grade the present one stays. */
export const gradeOfDays = (days: number, grades: readonly HiddenDangerLevel[], present: string): string =>
  idOf(gradeNamed(days > 5 ? '重大' : days > 1 ? '较大' : '一般', grades)) ?? present

/** The days that a user may choose as a deadline. */
export const withinAWeek = () => ({ as: 'day' as const, from: chinaTime(), until: inDays(7) })

/** Until when a deadline runs: without a time to the end of its day. */
export const endOf = (text: string) => momentOf(text.length > 10 ? text : text + ' 23:59:59')
export const isOverdue = (deadline?: string, now = chinaTime()) => !!deadline && endOf(deadline) < now

/** The deadline counts from the finding. A moment that can't be read leaves it as it is. */
export function deadlineFrom(findTime: string | undefined, days: number, present: string): string {
  const found = endOf(findTime ?? '')
  return isNaN(+found) ? present : deadlineIn(days, found)
}

export const deadlineIn = (days: number, from?: Date) => formatDate(inDays(days, from), 'yyyy-MM-dd hh:mm:ss')

/** Grade and class that belong to a name of the catalogue; none where the lists don't have them. */
export const gradeOfName = ({ hdLiveId }: HdBreakName, grades: readonly HiddenDangerLevel[]) =>
  idOf(grades.find(grade => String(grade.hiddenDangerLevelId) === String(hdLiveId)))
export const classOfName = ({ parentId }: HdBreakName, classes: readonly EhsDictEntry[]) =>
  classes.find(entry => String(entry.dictValue) === String(parentId))?.dictValue

/** The lowest unit chosen; without any the record belongs to unit 1. */
export const lowestUnit = (chosen: {
  factoryId: string | number
  workAreaId: string | number
  groupId: string | number
}): string | number => chosen.groupId || chosen.workAreaId || chosen.factoryId || 1

export const AT_ONCE = '立即整改'

/** A violation's grade and handling method pull each other; the deadline is of interest unless it is mended at once. */
export interface Handling {
  grade: string
  method: string
  /** The grade to which "纠章处理" returns. */
  remembered: string
  /** The name was typed: methods leave the grade alone. */
  loca_start: boolean
  date_flag: boolean
}

export interface HandlingLists {
  grades: readonly HiddenDangerLevel[]
  methods: readonly PunishStandard[]
}

const methodName = (id: string, { methods }: HandlingLists) =>
  methods.find(method => method.punishStandardId === id)?.punishStandardName

function withDeadline(handling: Handling, lists: HandlingLists): Handling {
  return { ...handling, date_flag: methodName(handling.method, lists) !== AT_ONCE }
}

function withMethod(handling: Handling, lists: HandlingLists): Handling {
  const grade = lists.grades.find(({ hiddenDangerLevelId }) => hiddenDangerLevelId === handling.grade)
  const word = grade?.hiddenDangerLevelName?.includes('一般') ? '培训教育' : '纠章处理'
  const method = lists.methods.findLast(({ punishStandardName }) => punishStandardName?.includes(word))
  return withDeadline({ ...handling, method: method?.punishStandardId ?? handling.method }, lists)
}

export const handlingRules = {
  /** A name of the catalogue was taken, with its grade if the list has it. */
  name: (now: Handling, grade: string | undefined, lists: HandlingLists) =>
    withMethod(grade === undefined ? now : { ...now, grade, remembered: grade, loca_start: false }, lists),

  grade: (now: Handling, grade: string, lists: HandlingLists) => withMethod({ ...now, grade }, lists),

  method(now: Handling, method: string, lists: HandlingLists): Handling {
    const name = now.loca_start ? undefined : methodName(method, lists)
    const first = idOf(lists.grades[0])
    const grade = name === '培训教育' && first ? first : name === '纠章处理' ? now.remembered : now.grade
    return withDeadline({ ...now, method, grade }, lists)
  },
}
