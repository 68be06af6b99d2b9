// Spare parts for the repair of machines: asked for, approved twice, bought or fetched from the store, and collected.
import {
  ListSelector,
  mayChangeLine,
  moves,
  movesFrom,
  RequestState,
  stateOf,
  type LineStep,
  type SparePartLine,
} from '../src/areas/spareParts/requests'
import { equipmentOf, type Equipment } from './equipment/state'
import { collection, mayDecide, momentAgo, NOT_YOURS, now, ok, pageOf, refuse, type Call, type Demo } from './kit'

interface Request {
  id: string
  /** The repair order. */
  productId: string
  /**
   * Missing until the request is submitted: WxParamAdd creates it without a state, and getApply
   * leaves it out of its lists.
   */
  states?: RequestState
  reason?: string
  applicat: string
  applicatid: string
  verifier?: string
  verifierid?: string
  createTime: string
  /** Its parts weren't in the store. */
  bought?: boolean
}

const { submitted, agreed, refused, buying, ready, collected, passed, returned } = RequestState

// Machine, state, and the parts with their models and quantities.
const past: [machineId: string, states: RequestState, parts: [string, string, string][]][] = [
  ['B-003', buying, [['齿轮油泵', 'CBN-F316', '1']]],
  [
    'A-001',
    collected,
    [
      ['轴承', '6206', '2'],
      ['润滑脂', '2号锂基', '1'],
    ],
  ],
]

function makeParts({ orders }: Equipment) {
  const requests = collection<Request>([], 'id', 'states')
  const lines = collection<SparePartLine>([], 'id')
  for (const [machineId, states, parts] of past) {
    // A past request hangs on the first accepted order of its machine. If there is none, the entry
    // is skipped, since a request can't stand without an order.
    const order = orders.rows.find(one => one.machineId === machineId && one.acceptEmployeeNo)
    if (!order) continue
    const productId = order.id
    const { acceptEmployeeNo: applicatid = '', acceptEmployeeName: applicat = '' } = order
    requests.save({
      productId,
      states,
      applicat,
      applicatid,
      verifier: '吕设备',
      bought: true,
      createTime: momentAgo(1, '09:40:00'),
    })
    // Lines of a collected request count as confirmed, in keeping with BjAudit, which demands that
    // before collection.
    for (const [bjname, bjtype, bjnumber] of parts)
      lines.save({ productId, bjname, bjtype, bjnumber, isChange: 0, isConfirm: states === collected ? 1 : 0 })
  }
  return { requests, lines }
}

/** Under which selector of the lists a request stands; the approvers' two depend on who asks. */
const listed: Partial<Record<ListSelector, RequestState[]>> = {
  [ListSelector.toPrepare]: [agreed, buying],
  [ListSelector.prepared]: [ready, collected],
  [ListSelector.toCollect]: [agreed, ready],
  [ListSelector.buying]: [buying],
  [ListSelector.inReview]: [submitted, passed],
  [ListSelector.refused]: [refused, returned],
  [ListSelector.collected]: [collected],
}

export default function spareParts(demo: Demo) {
  const equipment = equipmentOf(demo)
  // Requests are kept per equipment object, so they last as long as that object does and are made
  // only on the first call that needs them.
  const known = new WeakMap<Equipment, ReturnType<typeof makeParts>>()
  function stateAt(call: Call) {
    const machines = equipment(call)
    if (!known.has(machines)) known.set(machines, makeParts(machines))
    const parts = known.get(machines)!
    // An order that was deleted takes its request along.
    for (const { id, productId } of [...parts.requests.rows]) {
      // The loop runs over a copy of the rows, so removing one can't disturb it.
      if (!machines.orders.find(productId)) parts.requests.remove(id)
    }
    // Handlers get orders, machines, requests and lines in one object. They have to fetch it
    // through this function, or requests of deleted orders would still show.
    return { ...machines, ...parts }
  }
  type State = ReturnType<typeof stateAt>

  const requestOf = ({ requests }: State, productId: unknown) =>
    requests.rows.find(request => request.productId === String(productId))
  // The exclamation mark relies on stateAt having dropped each request whose order is gone.
  const machineOf = ({ orders, machine }: State, { productId }: Request) => machine(orders.find(productId)?.machineId)!

  // Approvals

  /** First the head of the work area or its factory, then the one who answers for all machines. */
  function decides(state: State, employeeNo: unknown, request: Request, level: RequestState | undefined) {
    const person = demo.person(employeeNo)
    // The second approval isn't bound to a work area, so no unit is passed on.
    if (level === passed) return mayDecide(person, 'parts')
    // In a state other than these two nobody decides, not even the administrator, because
    // mayDecide isn't reached.
    return level === submitted && mayDecide(person, 'partsOfArea', machineOf(state, request).workId)
  }
  const waitsFor = (state: State, employeeNo: unknown) => (request: Request) =>
    decides(state, employeeNo, request, request.states)
  // What a person could have decided but isn't waiting for them now. The first approver sees each
  // request of their area, the second only those in a state listed here. A request without a state
  // would pass for the first approver, but getApply removes it.
  const wasBefore = (state: State, employeeNo: unknown) => (request: Request) =>
    !waitsFor(state, employeeNo)(request) &&
    (decides(state, employeeNo, request, submitted) ||
      (decides(state, employeeNo, request, passed) &&
        [agreed, refused, buying, ready, collected].includes(request.states!)))

  // Lists

  function fits(state: State, { data: { states, employeeNo }, caller }: Call): (request: Request) => boolean {
    // The selector arrives as text. An unknown or missing one has no entry in listed and so finds
    // nothing.
    const selector = Number(states) as ListSelector
    if (selector === ListSelector.toApprove) return waitsFor(state, employeeNo)
    if (selector === ListSelector.decided) return wasBefore(state, employeeNo)
    // Only two selectors narrow by caller: toPrepare is for buyers, toCollect for the one who
    // asked for the parts. The administrator passes both.
    const mayTake = (request: Request) =>
      selector === ListSelector.toPrepare
        ? mayDecide(caller, 'partsToBuy')
        : selector !== ListSelector.toCollect || mayDecide(caller, request.applicatid)
    return request => !!listed[selector]?.includes(request.states!) && mayTake(request)
  }
  demo.on('getApply', call => {
    const state = stateAt(call)
    const { orders, requests, machine } = state
    const { applyStatus } = call.data
    if (applyStatus) {
      // What left the store, and what had to come in first.
      const moved = (request: Request) =>
        [ready, collected].includes(request.states!) && (applyStatus === 'start' || !!request.bought)
      return ok(
        pageOf(requests, call, moved, ({ productId }) => {
          const order = orders.find(productId)!
          // The answer is the repair order itself, with the machine's place added. The picture is
          // set to undefined, so it drops out of the JSON.
          return { ...order, repairImgStr: undefined, STR01: machine(order.machineId)?.place }
        }),
      )
    }
    const fit = fits(state, call)
    return ok(
      pageOf(
        requests,
        call,
        request => request.states !== undefined && fit(request),
        request => {
          const { machineId, place } = machineOf(state, request)
          return {
            ID: request.id,
            PRODUCT_ID: request.productId,
            MACHINE_ID: machineId,
            STR01: place,
            REPAIR_DESC: orders.find(request.productId)!.repairDesc,
            APPLICAT: request.applicat,
            CREATE_TIME: request.createTime,
            STATES: request.states,
          }
        },
      ),
    )
  })

  // Badges count over the same state as the lists, but judge by the employee number handed to the
  // counter.
  const count = (code: string, waits: (state: State, employeeNo: string) => (request: Request) => boolean) =>
    demo.count(code, (employeeNo, call) => {
      const state = stateAt(call)
      return state.requests.rows.filter(waits(state, employeeNo)).length
    })
  // Uses the same test as the toApprove list, so the badge and the list can't drift apart.
  count('SBWBBJXH', waitsFor)
  count(
    'SBWBBJSG',
    (_, employeeNo) => request =>
      mayDecide(demo.person(employeeNo), 'partsToBuy') && listed[ListSelector.toPrepare]!.includes(request.states!),
  )
  count(
    'SBWBBJLQ',
    (_, employeeNo) => request =>
      mayDecide(demo.person(employeeNo), request.applicatid) &&
      listed[ListSelector.toCollect]!.includes(request.states!),
  )

  // A request and its lines

  demo.on('WxParamList', call => {
    const state = stateAt(call)
    const { productId } = call.data
    // Before the first part is added there is no request; its fields then stay undefined and the
    // call still succeeds.
    const { id, states, reason, applicat, verifier } = requestOf(state, productId) ?? {}
    return ok.beans(state.lines.rows.filter(line => line.productId === productId).reverse(), {
      id,
      states,
      reason,
      applicat,
      verifier,
    })
  })
  demo.on('WxParamAdd', call => {
    const state = stateAt(call)
    const { bjname, bjtype, bjnumber, productId } = call.data
    if (!state.orders.find(productId)) return refuse('报修单不存在')
    if (!bjname || !bjtype || !bjnumber) return refuse('物料信息不完整')
    // The first part creates the request, still without state or applicant; later parts join it.
    // BjAudit fills in both on submission.
    const request =
      requestOf(state, productId) ?? state.requests.save({ productId, applicat: '', applicatid: '', createTime: now() })
    // Parts can be added only while the requester still has a step to take from the current state.
    if (!movesFrom('request', request.states).length) return refuse('申请单已提交')
    // A quantity of '2' is stored as 2, while text that is no number, and also '0', stays as it
    // came.
    state.lines.save({ productId, bjname, bjtype, bjnumber: Number(bjnumber) || bjnumber, isChange: 0, isConfirm: 0 })
    return ok()
  })

  /** The line that a call may change. */
  function lineFor(state: State, step: LineStep, id: unknown) {
    const line = state.lines.find(id)
    // The state of the request decides, not the line. An unknown id and a step not allowed both
    // give undefined, so the handlers answer them with the same refusal.
    return line && mayChangeLine(step, requestOf(state, line.productId)?.states) ? line : undefined
  }
  demo.on('WxParamDle', call => {
    const state = stateAt(call)
    const line = lineFor(state, '删除', call.data.id)
    return line && state.lines.remove(line.id) ? ok() : refuse('该物料不可删除')
  })
  demo.on('WxSubmitUpdate', call => {
    const line = lineFor(stateAt(call), '修改', call.data.id)
    const { bjname, bjtype, bjnumber } = call.data
    return line ? ok.object(Object.assign(line, { bjname, bjtype, bjnumber })) : refuse('该物料不可修改')
  })
  demo.on('WxSubmitchangeBJ', call => {
    const line = lineFor(stateAt(call), '确认', call.data.id)
    const { bjnameChange, bjtypeChange, bjnumberChange, isChange } = call.data
    if (!line) return refuse('该物料不可确认')
    // The confirmation set here is what BjAudit asks of each line before the request can become
    // collected.
    Object.assign(line, { bjnameChange, bjtypeChange, bjnumberChange, isChange: Number(isChange), isConfirm: 1 })
    return ok()
  })

  // Submitting and deciding are one call.
  demo.on('BjAudit', call => {
    const state = stateAt(call)
    const { requests, lines, tell } = state
    const { id, states, reason, applicat, applicatid, verifier, verifierid } = call.data
    const request = requests.find(id)
    // A step counts only if the table has a move from the stored state to the wanted one, so a
    // page showing an outdated state can't push the request somewhere it no longer may go.
    const move = request && moves.find(({ from, to }) => from === request.states && to === stateOf(states))
    if (!move) return refuse('申请单的状态已变更')
    const own = lines.rows.filter(line => line.productId === request.productId)
    if (!own.length) return refuse('申请单没有物料')
    const { machineId } = machineOf(state, request)
    if (move.at === 'request') {
      if (!demo.person(applicatid)) return refuse('申请人不存在')
      // Submitting sets the time anew, so createTime tells the last submission rather than the
      // first part added.
      Object.assign(request, { states: move.to, applicat, applicatid, createTime: now() })
      return ok()
    }
    // Who may act depends on where the move belongs. An approval is judged by the state the move
    // starts from, which tells the first level from the second.
    const isTheirs = {
      approval: decides(state, call.caller?.employeeNo, request, move.from),
      purchase: mayDecide(call.caller, 'partsToBuy'),
      pickup: mayDecide(call.caller, request.applicatid),
    }
    if (!isTheirs[move.at]) return refuse(NOT_YOURS)
    // Checked before anything is written, so a refusal leaves the request as it was.
    if (move.to === collected && own.some(({ isConfirm }) => !isConfirm)) return refuse('还有未确认的物料')
    // The reason is replaced at each of these steps, even by nothing. The verifier changes only on
    // approval moves. Once set, bought stays, which lets getApply tell later which parts had to
    // come in first.
    Object.assign(request, {
      states: move.to,
      reason,
      ...(move.at === 'approval' && { verifier, verifierid }),
      ...(move.to === buying && { bought: true }),
    })
    // The applicant is told only when parts are ready or the request is turned down; other steps
    // pass silently.
    if (move.to === ready)
      tell(request.applicatid, 2, '备件领取', `${machineId}的备件已备好，请领取`, request.productId)
    if (move.to === refused || move.to === returned)
      tell(request.applicatid, 2, '备件申请被驳回', `${machineId}的备件申请被驳回：${reason}`, request.productId)
    return ok()
  })

  // The catalogue of all parts.
  const parts = past.flatMap(([, , all]) => all.map(([partName, partType]) => ({ partName, partType })))
  // Without a name the search text is empty, which each part name contains, so the whole catalogue
  // comes back.
  demo.on('getByParam', ({ data }) =>
    ok({ rows: parts.filter(({ partName }) => partName.includes(data.partName ?? '')) }),
  )
}
