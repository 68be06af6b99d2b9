// The inspections of a safety server: who has to check what by when, and the result of every item.
import { formatDate, inDays } from '../../src/common/date'
import { collection, now, type Call } from '../kit'
import { equipmentOf, riskPointsOf, workChecks, worksOf, type RiskPoint } from './riskPoints'
import type { EhsState } from './state'

export interface Item {
  /** Unique among all inspections. */
  id: string
  contentId: string
  scope: string
  text: string
  /** "1" clean, anything else a finding. */
  result?: string
  checked?: string
  photos?: string
}

export type TaskKind = 'risk' | 'special' | 'highRisk'

export interface Task {
  id: string
  kind: TaskKind
  /** Who has to inspect. */
  inspector: string
  unit: string
  deadline: string
  done?: string
  /** The site photo: base64 text, or the name of an uploaded file. */
  photo?: string
  items: Item[]
  /** Of a risk point. */
  risk?: RiskPoint
  /** Of special equipment and of high-risk work: what the lists show. */
  about?: Record<string, string>
  /** Begun by scanning the risk point's code, without having been planned. */
  scanned?: boolean
}

/** A task that somebody else is to take over, or was. */
export interface HandOver {
  auditId: string
  task: string
  from: string
  to: string
  /** The new inspector's unit. */
  unit: string
  reviewer: string
  /** 1 waiting, 2 agreed, 3 refused. */
  state: number
  reason?: string
}

const momentIn = (days: number, hour = 18) => `${formatDate(inDays(days))} ${String(hour).padStart(2, '0')}:00:00`

export type Inspections = ReturnType<typeof makeInspections>

const known = new WeakMap<EhsState, Inspections>()
/** The same for all areas of a safety server. */
export function inspectionsOf(state: EhsState): Inspections {
  if (!known.has(state)) known.set(state, makeInspections(state))
  return known.get(state)!
}

function makeInspections(state: EhsState) {
  const riskPoints = collection(riskPointsOf(state.second), 'riskId')
  const tasks = collection<Task>([], 'id')
  const handOvers = collection<HandOver>([], 'auditId', 'state')

  let lastItem = 0
  const item = (scope: string, text: string, contentId = ''): Item => ({
    id: `${state.second ? 5 : 1}${String(++lastItem).padStart(5, '0')}`,
    contentId,
    scope,
    text,
  })
  const itemsOf = ({ contents }: RiskPoint) =>
    contents.map(({ riskInfluenceScope, riskContent, riskContentId }) =>
      item(riskInfluenceScope, riskContent, riskContentId),
    )

  /** Gives somebody a task; one that was done already is clean throughout. */
  function assign(task: Omit<Task, 'id' | 'deadline'>, dueIn: number, doneAgo?: number) {
    const done = doneAgo === undefined ? undefined : momentIn(-doneAgo, 10)
    if (done) task.items.forEach(one => Object.assign(one, { result: '1', checked: done }))
    return tasks.save({ ...task, deadline: momentIn(dueIn), done })
  }
  const assignRisk = (inspector: string, name: string, dueIn: number, doneAgo?: number) => {
    const risk = riskPoints.rows.find(({ riskName }) => riskName === name)!
    assign({ kind: 'risk', inspector, unit: risk.unit, risk, items: itemsOf(risk) }, dueIn, doneAgo)
  }

  // The nearest deadline stands first, so it is given last.
  const [employee, rectifier] = ['100002', state.second ? '105102' : '100102']
  if (state.second) {
    assignRisk(employee, '废液压油存放点', -2)
    assignRisk(employee, '1号液压试验台', -1, 2)
    for (const name of ['电镀槽区', '带压检修作业', '2号液压试验台']) assignRisk(employee, name, 2)
    for (const number of [4, 3, 2, 1]) assignRisk(rectifier, `${number}号液压试验台`, number)
  } else {
    assignRisk(employee, '危废暂存间', -2)
    assignRisk(employee, '2号车床', -1, 2)
    for (const name of ['危废暂存间', '油料库', '高处检修作业', '1号车床']) assignRisk(employee, name, 2)
    for (let number = 22; number > 10; number--) assignRisk(rectifier, `${number}号车床`, number - 9)
  }
  for (const { checks, unit, ...about } of equipmentOf(state.second))
    for (const inspector of [rectifier, employee])
      assign({ kind: 'special', inspector, unit, about, items: checks.map(text => item('', text)) }, 3)
  for (const { unit, ...about } of worksOf(state.second))
    assign({ kind: 'highRisk', inspector: employee, unit, about, items: workChecks.map(text => item('', text)) }, 1)

  const isOpen = ({ done, deadline }: Task) => !done && deadline >= now()
  const isOf = (inspector: unknown, kind: TaskKind) => (task: Task) =>
    task.kind === kind && task.inspector === String(inspector) && !task.scanned
  /** As the lists ask for them: 1 unfinished, 2 finished, 3 overdue. */
  const inTab: Record<number, (task: Task) => boolean> = {
    1: isOpen,
    2: ({ done }) => !!done,
    3: task => !task.done && !isOpen(task),
  }

  const waitingHandOver = (task: Task) => handOvers.rows.find(one => one.task === task.id && one.state === 1)

  return {
    riskPoints,
    tasks,
    handOvers,
    assign,
    waitingHandOver,

    /** The asked window of a person's tasks under a tab. */
    list: (kind: TaskKind, call: Call) => {
      const inspects = isOf(call.params.userId, kind)
      return tasks.page(call, task => inspects(task) && inTab[Number(call.params.type)]?.(task)).rows
    },
    counts(kind: TaskKind, userId: string) {
      const [noComplete, complete, overdue] = [1, 2, 3].map(
        tab => tasks.rows.filter(task => isOf(userId, kind)(task) && inTab[tab](task)).length,
      )
      return { noComplete, complete, overdue }
    },

    /** Today's inspection of a risk point that somebody began with its code. */
    scan(riskId: unknown, inspector: string) {
      const risk = riskPoints.find(riskId)
      if (!risk) return
      const isToday = ({ deadline }: Task) => deadline === momentIn(1)
      const begun = tasks.rows.find(
        task => task.scanned && task.risk === risk && task.inspector === inspector && isToday(task),
      )
      return begun ?? assign({ kind: 'risk', inspector, unit: risk.unit, risk, items: itemsOf(risk), scanned: true }, 1)
    },

    /** Keeps an item's result: 1 taken, 2 the last one of its task; nothing when there is no such open item. */
    check(taskId: unknown, itemId: unknown, result: unknown, photos = '') {
      const task = tasks.find(taskId) ?? tasks.rows.find(({ items }) => items.some(({ id }) => id === String(itemId)))
      const found = task?.items.find(({ id }) => id === String(itemId))
      if (!task || !found) return
      // What was found isn't overwritten as clean; of special equipment it is told before anything is filed.
      if (found.result && found.result !== String(result) && task.kind !== 'special') return
      Object.assign(found, { result: String(result), checked: now(), photos })
      if (!task.items.every(one => one.result)) return 1
      task.done ??= now()
      return 2
    },

    /** Who decides about the work of a unit: the head of its department, else a safety officer. */
    headOf(unit: string) {
      const [company, department] = state.pathOf(unit)
      const heads = state.people.filter(({ job, path }) => job === '部门负责人' && path[1] === department)
      return heads[0] ?? state.people.find(({ job, path }) => job === '安全员' && path[0] === company)!
    },
  }
}
