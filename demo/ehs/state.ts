import { collection, now, units as allUnits, type Demo, type EhsServer, type Unit } from '../kit'
import { firstTables, secondTables } from './tables'

/** An employee as a safety server knows them, with the units that they belong to. */
export interface EhsPerson {
  userId: string
  userName: string
  job: string
  /** Company, department, work area, group: as deep as it goes. */
  path: string[]
}

/** A hidden danger or violation: what the finder sent, and what became of it. */
export interface Danger {
  id: string
  /** 1 to be rectified, 2 to be accepted, 3 closed, 5 false report, 6 to be confirmed, 7 rejected, 8 appealed. */
  status: number
  hiddenDangerType: string
  hiddenDangerName: string
  hiddenDangerContent: string
  hiddenDangerLevelId: string
  hiddenDangerClass?: string
  breakRulesClass?: string
  punishStandardId: string
  companyId: string
  factoryId: string
  workAreaId: string
  groupId: string
  /** The lowest unit chosen. */
  deptId: string
  acceptorId: string
  findUser: string
  findTime: string
  rectifyTime: string
  changeDay?: number
  beforeImgStr: string
  riskId?: string
  riskDangerTypeId?: string
  deptType?: string
  breakUserId?: string
  breakDeptId?: string
  /** The rectifier, and who answers for the danger. */
  principalId?: string
  hiddenDangerPrincipalId?: string
  complainAcceptorId?: string
  reject?: string
  aImg?: string
  rectificationMeasures?: string
  realityRectifyTime?: string
  history: { userName: string; data1: string; approvalDate: string }[]
}

/** Kinds 2 and 4 are acts of a person. */
export const isViolation = (kind: unknown) => ['2', '4'].includes(String(kind))

const isPicture = (text: string) => {
  const bytes = Buffer.from(text, 'base64')
  // A JPEG or PNG, and nothing lost or added on the way.
  return ['ffd8ff', '89504e'].includes(bytes.toString('hex', 0, 3)) && bytes.toString('base64') === text
}
/** One to five photos. */
export function arePictures(sent: unknown) {
  const photos = String(sent).split(',')
  return photos.length <= 5 && photos.every(isPicture)
}

/** Lists carry no photos. */
export const withoutPhotos = <Row extends object>(row: Row) => ({ ...row, beforeImgStr: undefined, aImg: undefined })

export type EhsState = ReturnType<typeof makeState>

const states = new WeakMap<EhsServer, EhsState>()
/** Everything that one safety server holds, the same for all areas that it has. */
export function stateOf(demo: Demo, server: EhsServer): EhsState {
  if (!states.has(server)) states.set(server, makeState(demo, server.second))
  return states.get(server)!
}

function makeState(demo: Demo, second: boolean) {
  const tables = second ? secondTables : firstTables
  const { companies, prefix } = tables
  // The group's first company is unit 1 on its own server.
  const ownId = (id: string) => (id === companies[0] ? '1' : id)
  const units: Unit[] = allUnits
    .filter(({ deptId }) => companies.some(company => deptId.startsWith(company)))
    .map(unit => ({ ...unit, deptId: ownId(unit.deptId), parentId: ownId(unit.parentId) }))

  const unit = (id: unknown) => units.find(({ deptId }) => deptId === String(id))
  const pathOf = (id: string): string[] => {
    const found = unit(id)
    return found ? [...pathOf(found.parentId), id] : []
  }
  const below = (id: string) => units.filter(({ deptId }) => pathOf(deptId).includes(id))

  // The administrator and the ordinary employee work on both servers; the driver was never entered in a unit.
  const homes: Record<string, string> = second ? { '100001': '10501' } : { '100002': '100050101', '125106': '' }
  const people: EhsPerson[] = demo.people
    .filter(({ company, employeeNo }) => companies.includes(company) || employeeNo <= '100002')
    .map(({ employeeNo, name, job, deptNo, workAreaId, groupId }) => ({
      userId: employeeNo,
      userName: name,
      job,
      path: pathOf(homes[employeeNo] ?? (groupId || workAreaId || deptNo)),
    }))
  const person = (id: unknown) => people.find(({ userId }) => userId === String(id))
  const nameOf = (id: unknown) => person(id)?.userName ?? ''

  const coded = (names: string[], start: number) => names.map((name, at) => ({ id: `${prefix}${start + at}`, name }))
  const grades = { danger: coded(tables.grades.danger, 10), violation: coded(tables.grades.violation, 20) }
  const methods = { danger: coded(tables.methods.danger, 30), violation: coded(tables.methods.violation, 40) }
  const group = (kind: unknown) => (isViolation(kind) ? 'violation' : 'danger')

  const classes = (['1', '2', '3', '4'] as const).flatMap(kind =>
    tables.catalogue[kind].map(([dictLabel], at) => ({ kind, dictLabel, dictValue: `${prefix}${kind}0${at + 1}` })),
  )
  const catalogue = (kind: '1' | '2' | '3' | '4') =>
    tables.catalogue[kind].map(([text, names], at) => {
      const parentId = classes.filter(one => one.kind === kind)[at].dictValue
      const children = names.map(([name, grade], place) => ({
        text: name,
        value: `${parentId}${place + 1}`,
        hdLiveId: grades[group(kind)][grade].id,
        parentId,
      }))
      return { text, value: parentId, children }
    })
  const outsiders = tables.outsiders.map((companyName, at) => ({ id: `${prefix}9${at + 1}`, companyName }))

  /** Who confirms what is found in a unit: its company's safety officers, and the head of its department. */
  const officers = (unitId: unknown) => {
    const [company, department] = pathOf(String(unitId))
    return people.filter(
      ({ job, path }) =>
        path[0] === company && (job === '安全员' || (job === '部门负责人' && department && path[1] === department)),
    )
  }

  const dangers = collection<Danger>([], 'id', 'status')

  return {
    second,
    tables,
    units,
    unit,
    pathOf,
    below,
    people,
    person,
    nameOf,
    grades,
    methods,
    group,
    classes,
    catalogue,
    outsiders,
    officers,
    dangers,

    /** Writes a line of a record's history. */
    note(danger: Danger, userId: unknown, data1: string) {
      danger.history.push({ userName: nameOf(userId), data1, approvalDate: now() })
    },

    /** A record as lists and detail screens receive it. */
    readBack(danger: Danger) {
      const { history, ...fields } = danger
      const place = unit(danger.groupId || danger.workAreaId || danger.factoryId || danger.companyId)
      const unitName = (id?: string) => unit(id)?.deptName ?? ''
      // What isn't known yet comes as null.
      const unknown = { principalId: null, hiddenDangerPrincipalId: null, complainAcceptorId: null, reject: null }
      const notMended = { aImg: null, rectificationMeasures: null, realityRectifyTime: null }
      return {
        ...unknown,
        ...notMended,
        ...fields,
        levelType: danger.hiddenDangerType,
        companyName: unitName(danger.companyId),
        factoryName: unitName(danger.factoryId),
        workAreaName: unitName(danger.workAreaId),
        groupName: unitName(danger.groupId),
        deptName: place?.deptName ?? '',
        deptLevel: place?.deptLevel ?? '1',
        hiddenDangerLevelName:
          grades[group(danger.hiddenDangerType)].find(({ id }) => id === danger.hiddenDangerLevelId)?.name ?? '',
        findUserName: nameOf(danger.findUser),
        userName: nameOf(danger.principalId),
        principalName: nameOf(danger.principalId),
        hiddenDangerPrincipalName: nameOf(danger.hiddenDangerPrincipalId),
        acceptorName: nameOf(danger.acceptorId),
        complainAcceptorName: nameOf(danger.complainAcceptorId),
        breakUserName: danger.deptType === '1' ? nameOf(danger.breakUserId) : danger.breakUserId,
        breakDeptName:
          danger.deptType === '1'
            ? unitName(danger.breakDeptId)
            : outsiders.find(({ id }) => id === danger.breakDeptId)?.companyName,
        ehsHiiddenDangerLog: history,
      }
    },
  }
}
