// Safety education in three levels: company, department, work area. The person in charge of a level records the exam there
// and names who is in charge of the next one.
import {
  collection,
  daysAgo,
  momentAgo,
  ehsOk,
  ehsRefuse,
  file,
  NOT_YOURS,
  status,
  type Call,
  type Demo,
  type EhsServer,
} from '../kit'
import type { EndpointName } from '../endpoints'
import type { EhsState } from '../ehs/state'
import { png } from '../png'

/**
 * Fields that exist once per level carry its number at the end, such as isQualified2 or
 * chargeUserId3, so they are reached through the index signature.
 */
interface Trainee {
  threeLevelUserId: string
  threeLevelMainId: string
  userId: string
  userName: string
  isEnd: number
  imgEnd: string
  [field: string]: string | number | null
}
/**
 * One entry holds all photos of one type at one level, their names joined by commas.
 */
interface SitePhotos {
  threeLevelRecordId: string
  threeLevelMainId: string
  recordLevel: string
  recordType: number
  uploadImgName: string
}

/**
 * Looks at the first three bytes, ffd8ff for JPEG and 89504e for PNG. Shorter data gives a shorter
 * text and doesn't match.
 */
const isPicture = (bytes: Buffer) => ['ffd8ff', '89504e'].includes(bytes.toString('hex', 0, 3))
const types = [
  { dictValue: '1', dictLabel: '三级安全教育' },
  { dictValue: '2', dictLabel: '复工教育' },
  { dictValue: '3', dictLabel: '转岗教育' },
]

export function threeLevels(demo: Demo, server: EhsServer, { second, unit, person, nameOf, people }: EhsState) {
  const root = second ? demo.settings.ehsBaseUrl_ux : demo.settings.ehsBaseUrl_qoz
  // Both trainers must be among the people: their fields are read right at the start, and a
  // missing one would stop the set-up.
  const trainerOf = (job: string) => people.find(one => one.job === job)!
  const [company, department] = [trainerOf('公司培训员'), trainerOf('部门培训员')]
  const factory = department.path[1]

  // Named as the server's own system writes paths.
  const photos = new Map<string, Buffer>()
  // The name is given out with a backslash but stored with a slash, because the route below looks
  // it up by the path of the URL. Photos are never removed, so counting them gives a new number
  // each time.
  const keep = (bytes: Buffer) => {
    const name = `${daysAgo(0).slice(0, 7)}\\photo-${photos.size + 1}.${bytes[0] === 0xff ? 'jpg' : 'png'}`
    photos.set(name.replace('\\', '/'), bytes)
    return name
  }
  demo.route(`GET ${root}profile/threelevel/*`, ({ params }) => {
    const found = photos.get(params.rest)
    return found ? file(found, found[0] === 0xff ? 'image/jpeg' : 'image/png') : status(404)
  })
  /** The stored names of sent photos; nothing when one of them is no picture. */
  function store(sent: unknown): string | undefined {
    const bytes = String(sent ?? '')
      .split(',')
      .filter(Boolean)
      .map(text => Buffer.from(text, 'base64'))
    // Photos are only kept once all of them have passed. Sending none gives an empty text and not
    // undefined, so callers must test for undefined to find a bad picture.
    return bytes.every(isPicture) ? bytes.map(keep).join(',') : undefined
  }

  const batches = [
    {
      threeLevelMainId: '31',
      threeLevelName: '新员工三级安全教育',
      startTime: momentAgo(6, '08:30'),
      threeLevelType: '1',
    },
    {
      threeLevelMainId: '32',
      threeLevelName: '节后复工安全教育',
      startTime: momentAgo(4, '08:30'),
      threeLevelType: '2',
    },
    {
      threeLevelMainId: '33',
      threeLevelName: '转岗人员安全教育',
      startTime: momentAgo(2, '14:00'),
      threeLevelType: '3',
    },
  ]
  const trainees = collection<Trainee>([], 'threeLevelUserId')
  const records = collection<SitePhotos>([], 'threeLevelRecordId')

  const paper = png(180, 240, (x, y) => (y % 24 < 2 && x > 20 && x < 160 ? [120, 130, 140] : [250, 250, 246]))
  const chief = people.find(({ job, path }) => job === '班组长' && path[1] === factory)!
  const veteran = people.find(({ job, path }) => job === '操作工' && path[1] === factory)!
  // Makes the fields of one passed level, so passed(2, id) fills isQualified2, examinationPaper2
  // and chargeUserId2.
  const passed = (level: number, charge: string) => ({
    [`isQualified${level}`]: 1,
    [`examinationPaper${level}`]: keep(paper),
    [`chargeUserId${level}`]: charge,
  })
  // A trainee who has been through all three levels and is closed, so there is one finished case
  // to look at from the start.
  trainees.save({
    threeLevelMainId: '31',
    userId: veteran.userId,
    userName: veteran.userName,
    ...passed(1, company.userId),
    ...passed(2, department.userId),
    ...passed(3, chief.userId),
    chargeDeptId2: factory,
    chargeDeptId3: chief.path[2],
    isEnd: 1,
    imgEnd: keep(paper),
  })

  const isIn = (batch: { threeLevelMainId: string }) => (one: Trainee) =>
    one.threeLevelMainId === batch.threeLevelMainId
  // New employees begin with the company at level 1; the other two kinds of education begin with
  // the department at level 2.
  const entersAt = (type: string) => (type === '1' ? 1 : 2)
  const named = (userId: string, level: number) => trainees.rows.filter(one => one[`chargeUserId${level}`] === userId)
  // The upper level wins for somebody named at both 2 and 3. It is worked out from the trainees at
  // each call, so a person named for the next level may write as soon as that is saved.
  const levelOf = (userId: string) => {
    if (userId === company.userId) return 1
    if (userId === department.userId || named(userId, 2).length) return 2
    return named(userId, 3).length ? 3 : undefined
  }
  /** Only those in charge of a level write anything down. */
  const writes = (name: EndpointName, take: (data: Call['data']) => unknown) =>
    server.on(name, ({ data, caller }) =>
      caller && (caller.isAdmin || levelOf(caller.employeeNo)) ? take(data) : ehsRefuse(NOT_YOURS),
    )

  // The two trainers see the batches that begin at their level, and from level 2 on people also
  // see batches where a trainee names them. At the start the company trainer gets batch 31, the
  // chief gets 31 too, and the department trainer gets all three.
  server.on('teThreeLevelQueryTodo', ({ params: { userId } }) => {
    const level = levelOf(userId)
    const enters = [company.userId, department.userId].includes(userId)
    const list = batches.filter(
      batch =>
        level &&
        ((enters && entersAt(batch.threeLevelType) === level) || (level > 1 && named(userId, level).some(isIn(batch)))),
    )
    // Somebody in charge of nothing gets an empty list and level 3.
    return { list, type: types, deptLevel: level ?? 3 }
  })

  server.on('queryThreeLevelRecordByIdLevel', ({ data }) =>
    records.rows.filter(
      one => one.threeLevelMainId === data.threeLevelMainId && one.recordLevel === String(data.recordLevel),
    ),
  )
  writes('teThreeLevelRecordaddSave', data => {
    const { threeLevelMainId, recordLevel } = data
    // The form sends both types of photo at once, told apart by the number at the end: img1 with
    // threeLevelRecordId1, img2 with threeLevelRecordId2.
    const kinds = [1, 2].map(kind => ({
      recordType: kind,
      threeLevelRecordId: data[`threeLevelRecordId${kind}`],
      sent: data[`img${kind}`],
    }))
    const names = kinds.map(({ sent }) => store(sent))
    // Checked before anything is saved, so one bad picture refuses both records.
    if (names.includes(undefined)) return ehsRefuse('照片不正确')
    // A type with neither a photo nor a record id is skipped. With an id and no photo the record
    // is saved with an empty name.
    for (const [at, { sent, ...kind }] of kinds.entries())
      if (sent || kind.threeLevelRecordId)
        records.save({ ...kind, threeLevelMainId, recordLevel, uploadImgName: names[at]! })
    return ehsOk()
  })

  const shown = (trainee: Trainee) => {
    // Each level gives three pairs, which become fields beside the trainee's own. At level 1 the
    // department is always the company. A first result of 0 and a second of 1 count as 1; while
    // the second is null, the first one counts.
    const levels = [1, 2, 3].flatMap(level => [
      [`chargeUserName${level}`, nameOf(trainee[`chargeUserId${level}`])],
      [
        `chargeDeptName${level}`,
        level === 1 ? unit(company.path[1])!.deptName : (unit(trainee[`chargeDeptId${level}`])?.deptName ?? ''),
      ],
      // A repeated exam counts in place of the first.
      [`isQualifiedMain${level}`, trainee[`isQualifiedSec${level}`] ?? trainee[`isQualified${level}`] ?? null],
    ])
    return { ...trainee, ...Object.fromEntries(levels) }
  }

  server.on('queryThreeLevelUserListByLoginUserId', ({ data }) => {
    const batch = batches.find(one => one.threeLevelMainId === data.threeLevelMainId)
    const found = person(data.loginUserId)
    if (!batch || !found) return ehsRefuse('培训批次不存在')
    const level = Number(data.deptLevel)
    const [companyId, factoryId] = found.path
    // At the level where the batch begins, the whole batch is shown. Further on, people only see
    // the trainees who name them for that level.
    const all = trainees.rows.filter(isIn(batch))
    const list =
      entersAt(batch.threeLevelType) === level ? all : all.filter(one => named(found.userId, level).includes(one))
    return {
      companyId,
      companyName: unit(companyId)!.deptName,
      factoryId: level > 1 ? factoryId : '',
      factoryName: level > 1 ? unit(factoryId)?.deptName : '',
      deptLevel: level,
      list: list.map(shown),
    }
  })
  server.on('queryThreeLevelUserById', ({ data }) => {
    const found = trainees.find(data.threeLevelUserId)
    return found ? shown(found) : ehsRefuse('考生信息不存在')
  })

  /** What a level sends, under the names of that level. */
  function levelFields(data: Record<string, any>): Partial<Trainee> | undefined {
    const level = Number(data.deptLevel)
    // A missing photo gives an empty text here; undefined means a bad picture, and then no fields
    // are returned at all.
    const [first, again] = [store(data.imgStr), store(data.imgStr2)]
    if (first === undefined || again === undefined) return
    // In the request the 2 of isQualified2 means the second try, in a trainee it means level 2. At
    // level 2, a first 0 and a second 1 are stored as isQualified2: 0 and isQualifiedSec2: 1.
    // After a pass the second result is null, so that shown falls back to the first. Level 3 names
    // nobody further.
    const failed = String(data.isQualified) === '0'
    return {
      [`isQualified${level}`]: Number(data.isQualified),
      [`examinationPaper${level}`]: first,
      [`examinationPaperSec${level}`]: again,
      [`isQualifiedSec${level}`]: failed ? Number(data.isQualified2) : null,
      ...(level < 3 && {
        [`chargeUserId${level + 1}`]: data.chargeUserId,
        [`chargeDeptId${level + 1}`]: data.chargeDeptId,
      }),
    }
  }
  // Returns the reason for refusing, or nothing when the data are in order. The result has to be
  // the text '0' or '1'; a number is refused.
  function refusal({ userId, userName, imgStr, isQualified }: Record<string, any>) {
    if (!person(userId)) return '工号不存在'
    if (nameOf(userId) !== userName) return '姓名与工号不一致'
    if (!imgStr) return '请上传试卷'
    if (!['0', '1'].includes(isQualified)) return '请选择是否合格'
  }

  writes('teThreeLevelUseraddSave', data => {
    const { threeLevelMainId, userId, userName, loginUserId } = data
    const wrong = refusal(data)
    if (wrong) return ehsRefuse(wrong)
    // An employee can be in a batch once, but may be in several batches.
    if (trainees.rows.some(one => isIn({ threeLevelMainId })(one) && one.userId === userId))
      return ehsRefuse('该考生已在本批次中')
    const fields = levelFields(data)
    if (!fields) return ehsRefuse('照片不正确')
    // The one who enters a trainee takes charge of this level, and the fields name who has the
    // next: at level 2, chargeUserId2 is the sender and chargeUserId3 the person chosen.
    const charge = { [`chargeUserId${data.deptLevel}`]: loginUserId }
    trainees.save({ threeLevelMainId, userId, userName, isEnd: 0, imgEnd: '', ...charge, ...fields })
    return ehsOk()
  })
  // Finds a trainee who can still be changed. Edit, remove and end all go through it, so a closed
  // trainee stays as they are.
  const open = (id: unknown) => {
    const found = trainees.find(id)
    return found && !found.isEnd ? found : undefined
  }
  writes('teThreeLevelUseraddEdit', data => {
    const found = open(data.threeLevelUserId)
    if (!found) return ehsRefuse('考生信息不存在或已完结')
    const wrong = refusal(data)
    if (wrong) return ehsRefuse(wrong)
    const fields = levelFields(data)
    if (!fields) return ehsRefuse('照片不正确')
    // Comes after all checks, so a refused edit leaves the trainee as before. Who is in charge of
    // this level isn't changed, only who has the next.
    Object.assign(found, { userId: data.userId, userName: data.userName }, fields)
    return ehsOk()
  })
  writes('teThreeLevelUseraddRemove', data =>
    open(data.threeLevelUserId) && trainees.remove(data.threeLevelUserId)
      ? ehsOk()
      : ehsRefuse('考生信息不存在或已完结'),
  )
  writes('teThreeLevelUserEndUser', data => {
    const found = open(data.threeLevelUserId)
    const imgEnd = store(data.imgEnd)
    if (!found) return ehsRefuse('考生信息不存在或已完结')
    if (imgEnd === undefined) return ehsRefuse('照片不正确')
    // From here on open no longer finds the trainee. A closing photo isn't required, as an empty
    // text passes the check above.
    Object.assign(found, { isEnd: 1, imgEnd })
    return ehsOk()
  })

  // The type belongs to the batch and not to the trainee, so it is looked up through the batch for
  // each entry.
  server.on('queryMyThreeLevelUser', ({ data }) =>
    ehsOk.rows(
      trainees.rows
        .filter(
          one =>
            one.userId === data.userId &&
            batches.find(batch => isIn(batch)(one))?.threeLevelType === data.threeLevelType,
        )
        .map(shown),
    ),
  )
}
