// The lean work's own server: it numbers improvements, keeps drafts, and has them scored and decided.
import { daysAgo, file, ok, paged, refuse, status, type Call, type Demo, type SentFile } from '../kit'
import { approvers } from '../approvals'
import { png } from '../png'
import {
  isTopic,
  leanOf,
  levels,
  medalOf,
  nameOf,
  notAudited,
  proposalTypes,
  scoreKeys,
  stateNames,
  topicTypes,
  unitOf,
  type Improvement,
  type Member,
} from './records'

const MOST_MEMBERS = 5

/** Of these the server writes the names in upper case, and says who the people are. */
const upperCase = (key: string) => key.replace(/[A-Z]/g, '_$&').toUpperCase()
/**
 * These keys keep their spelling in the answer for a topic's draft. The others go through
 * upperCase, so foundDate becomes FOUND_DATE.
 */
const plainFields = ['id', 'projectName', 'taskId', 'deptName', 'workName', 'beforeImprove', 'afterImprove']
/**
 * From the field that holds an employee number to the extra field that carries this person's name.
 */
const people = {
  leader: 'LEADNAME',
  sender: 'SENDNAME',
  standardMaker: 'MAKERNAME',
  standardAudit: 'AUDITNAME',
  standardTeach: 'TEACHNAME',
}

/**
 * Paints a shelf with boxes for a record that has no uploaded picture. A name that ends in 2.png
 * gives the tidy state afterwards, any other name the untidy one before.
 */
const drawn = (name: string) => {
  const after = name.endsWith('2.png')
  return png(480, 360, (x, y) => {
    const shelf = Math.abs((y % 90) - 80) < 6
    // Boxes repeat every 80 pixels around the middle of their column and stand between the
    // shelves. Afterwards they reach just under 28 pixels to both sides; before, the reach changes
    // from pixel to pixel between 10 and 39, which frays the edges.
    const box = Math.abs((x % 80) - 40) < (after ? 28 : 10 + ((x * 7 + y) % 30)) && y % 90 > 30 && y % 90 < 74
    if (shelf) return [96, 104, 112]
    return box ? (after ? [38, 132, 196] : [166, 118, 74]) : [226, 230, 234]
  })
}

export default function lean(demo: Demo) {
  const { improvements, filings, members, join, levelOf } = leanOf(demo)
  const name = (employeeNo: unknown) => demo.person(employeeNo)?.name ?? ''

  // Numbers
  const last = { TA: 270060, KT: 270011, KTBA: 270004 }
  // Numbers handed out since the start. A filing, or the first save of an improvement, is accepted
  // only with a number from this set, so the app has to ask for one first.
  const issued = new Set<string>()
  /** The work areas of the services have nobody who approves. */
  const flowOf = (employeeNo: unknown) => (demo.person(employeeNo)?.deptNo === '10006' ? 0 : 1)
  // Makes the handler for one kind of number. The person is checked before the counter moves, so a
  // refused call uses up no number. The counter is raised before it is read: the first proposal
  // gets TA270061.
  const next = (kind: keyof typeof last) => (call: Call) => {
    if (!demo.person(call.data.empNo)) return refuse('员工号不存在')
    const id = kind + ++last[kind]
    issued.add(id)
    return ok({ object: { id }, bean: { flow: flowOf(call.data.empNo) } })
  }
  demo.on('JYYW_leanheadSequencesID', next('TA'))
  demo.on('JYYW_leanketiSequencesID', next('KTBA'))
  demo.on('JYYW_addLeanketiSequencesID', next('KT'))

  demo.on('JYYW_getUserMes', ({ data }) => {
    const person = demo.person(data.empNo)
    return person ? ok.object(unitOf(person)) : refuse('员工号不存在')
  })
  demo.on('JYYW_getLeanType', () => ok.beans(proposalTypes))
  demo.on('YSSJB_leanketiType', () => ok.beans(topicTypes))

  // Members
  const membersOf = (leanId: unknown) => members.rows.filter(member => member.leanId === leanId).reverse()
  demo.on('JYYW_getLeanUsers', ({ data }) => ok.beans(membersOf(data.leanId)))
  // The same members as above, but with keys in upper case, such as EMPNO; only id keeps its
  // spelling.
  demo.on('JYYW_leanketiUsers', ({ data }) =>
    ok.beans(
      membersOf(data.id).map(({ id, ...member }) => ({
        id,
        ...Object.fromEntries(Object.entries(member).map(([key, value]) => [key.toUpperCase(), value])),
      })),
    ),
  )
  demo.on('JYYW_insertleanDetail', ({ data }) => {
    const { leanId, empNo, weight } = data as Member
    const known = membersOf(leanId)
    if (!leanId) return refuse('缺少单据编号')
    if (!demo.person(empNo)) return refuse('请选择员工')
    // Somebody counts once per record, so a second entry is refused before the limit is looked at.
    if (known.some(member => member.empNo === empNo)) return refuse(`${name(empNo)}已在名单中`)
    if (known.length >= MOST_MEMBERS) return refuse('人员已满')
    // join takes for granted that the person exists, which is why the number was checked above.
    join(leanId, empNo, weight)
    return ok()
  })
  demo.on('JYYW_deleteleanDetail', ({ data }) => (members.remove(data.id) ? ok() : refuse('该人员已删除')))
  // Copies the members of a filed topic to the report on it. The report's present members go
  // first, so that repeating the call does not double them. membersOf returns a new array, so
  // removing rows does not disturb the loop.
  demo.on('JYYW_leanketiSaveUserList', ({ data: { newLeanId, id } }) => {
    if (!filings.find(id)) return refuse('课题没有备案')
    for (const { id: old } of membersOf(newLeanId)) members.remove(old)
    for (const { empNo, weight } of membersOf(id)) join(newLeanId, empNo, weight)
    return ok()
  })

  // Topics that are filed
  demo.on('JYYW_leanketiSubmit', ({ data }) => {
    const { id, projectName, taskId, note, aim, genEmp } = data
    const author = demo.person(genEmp)
    if (!author || !issued.has(id)) return refuse('单据编号无效')
    if (!projectName) return refuse('请填写课题名称')
    // State '0' puts the filing among newFilings, where the approvers find it. The department is
    // the author's at this moment and is kept with the filing.
    filings.save({
      ...{ id, projectName, taskId, note, aim, genEmp },
      genDate: daysAgo(0),
      deptNo: author.deptNo,
      auditId: '0',
      ...notAudited,
    })
    return ok()
  })
  // The types have numbers as ids while records keep them as text, hence the conversion. An
  // unknown id gives an empty name.
  const topicType = (id: string) => topicTypes.find(one => String(one.id) === id)?.type ?? ''
  demo.on('JYYW_getProjectName', ({ data: { projectName = '', deptNo } }) =>
    ok.beans(
      filings.rows
        .filter(filing => (!deptNo || filing.deptNo === deptNo) && filing.projectName.includes(projectName))
        .map(filing => ({
          id: filing.id,
          TASKID: filing.taskId,
          PROJECTNAME: filing.projectName,
          TYPE: topicType(filing.taskId),
          GENEMP: name(filing.genEmp),
        })),
    ),
  )

  // Pictures
  const { leanImgUrl, leanImgIntranetUrl } = demo.settings
  // Uploaded pictures by the path that the record stores, with its leading slash. The routes
  // deliver the bare name, so the slash is put back for the lookup.
  const pictures = new Map<string, SentFile>()
  // What is older is only kept inside the group's network.
  const isOld = (picture: string) => /^(TA|KT)26/.test(picture)
  // An uploaded picture is served by both routes. Anything else is drawn, but only by the route
  // that fits its age: TA260913-1.png is found on the intranet route and gives 404 on the other,
  // while TA270052-1.png does the reverse.
  const shown = (inside: boolean) => (call: Call) => {
    const sent = pictures.get(`/${call.params.name}`)
    if (sent) return file(sent.bytes, sent.type)
    return isOld(call.params.name) === inside ? file(drawn(call.params.name), 'image/png') : status(404)
  }
  demo.route(`GET ${leanImgUrl}/{name}`, shown(false))
  demo.route(`GET ${leanImgIntranetUrl}/{name}`, shown(true))

  /** The picture of a field: a new file, or the one that the record has already. */
  function keepPicture({ data, files }: Call, key: string, at: number, known?: Improvement) {
    // The files are numbered from one: uploadkey_1 is the picture before, uploadkey_2 the one
    // after.
    const sent = files.find(({ field }) => field === `uploadkey_${at + 1}`)
    // Without a new file, a path counts only if it is the one already in the record. Otherwise the
    // result is undefined, and save treats the picture as missing.
    if (!sent) return known && known.fields[key] === data[key] ? data[key] : undefined
    // Entries are only ever added to the map, so its size gives a new path for each upload, and a
    // replaced picture stays reachable under its old one.
    const path = `/${data.id}-${key}-${pictures.size + 1}.jpg`
    pictures.set(path, sent)
    return path
  }

  // Improvements
  const save = (again: boolean) => (call: Call) => {
    // What remains in sent becomes the fields of the record; the names taken out here steer the
    // save or are stored beside the fields.
    const { draftId, auditId, genEmp, id, ...sent } = call.data
    if (!demo.person(genEmp)) return refuse('员工号不存在')
    const known = improvements.find(id)
    // An update needs an existing record and a draftId equal to its id. A first save takes a
    // number that was issued or a record that exists.
    if (again ? !known || draftId !== id : !known && !issued.has(id)) return refuse('单据编号无效')
    // Only the author may change a record, and only while it is a draft or waits without any
    // review. After the first decision its content must stay what the reviewer saw.
    if (known && (known.genEmp !== genEmp || known.reviews.length || !['0', '2'].includes(known.auditId)))
      return refuse('该单据已在审批中，不能修改')
    // Applies to handing in only: somebody in a work area without approvers can still keep a
    // draft.
    if (auditId === '0' && !flowOf(genEmp)) return refuse('该工区没有定义扩展审批')
    const [beforeImprove, afterImprove] = ['beforeImprove', 'afterImprove'].map((key, at) =>
      keepPicture(call, key, at, known),
    )
    // A missing picture is answered with object 0 instead of a refusal, and the record is left as
    // it was.
    if (!beforeImprove || !afterImprove) return { returnCode: '0', object: 0 }
    const fields = { ...sent, beforeImprove, afterImprove }
    // Each save replaces the fields as a whole, sets the date to today and starts with no reviews.
    improvements.save({ id, fields, genEmp, genDate: daysAgo(0), auditId, reviews: [] })
    return ok({ object: 1 })
  }
  demo.route('POST /erp/qozweb/leanhead/saveProposal', save(false))
  demo.route('POST /erp/qozweb/leanhead/updateleanHead', save(true))
  demo.route('POST /erp/qozweb/leanketi/saveKetirReport', save(false))
  demo.route('POST /erp/qozweb/leanketi/updateleanProject', save(true))

  demo.on('JYYW_leanheadDraftData', ({ data }) => {
    const found = improvements.find(data.id)
    return found && !isTopic(found.id) ? ok.object({ id: found.id, ...found.fields }) : refuse('单据不存在')
  })
  demo.on('JYYW_leanketiDraftData', ({ data }) => {
    const found = improvements.find(data.id)
    if (!found || !isTopic(found.id)) return refuse('单据不存在')
    // Entries of the record are renamed one by one. The two dates get a time of midnight added,
    // but an empty date stays empty.
    const fields = Object.entries({ id: found.id, ...found.fields }).map(([key, value]) => [
      plainFields.includes(key) ? key : upperCase(key),
      /^(found|first)Date$/.test(key) && value ? `${value} 00:00:00` : value,
    ])
    const names = Object.entries(people).map(([key, field]) => [field, name(found.fields[key])])
    return ok.object(Object.fromEntries([...fields, ...names]))
  })

  const typeName = ({ id }: Improvement) => (isTopic(id) ? '课题上报' : '提案上报')
  const row = (one: Improvement) => ({ TYPE: typeName(one), USERNAME: name(one.genEmp), genDate: one.genDate })
  demo.on('JYYW_getDraftList', call => {
    const drafts = improvements.rows.filter(one => one.auditId === '2' && one.genEmp === call.data.empNo)
    return ok.beans(
      paged(drafts, call).map(one => ({ id: one.id, motionName: nameOf(one), auditId: one.auditId, ...row(one) })),
    )
  })
  // Deletes only drafts of its own kind, so a topic's number sent to the proposal handler is
  // refused. An unknown id fails the same test, because the state of undefined is not '2'. The
  // members go along with the draft, as they are rows of their own.
  const remove = (topics: boolean) => (call: Call) => {
    const draft = improvements.find(call.data.id)
    if (draft?.auditId !== '2' || isTopic(draft.id) !== topics) return refuse('草稿不存在')
    for (const { id } of membersOf(draft.id)) members.remove(id)
    improvements.remove(draft.id)
    return ok()
  }
  demo.on('JYYW_deleteDraft_KT', remove(true))
  demo.on('JYYW_deleteDraft_GX', remove(false))

  // Decisions
  const waitingFor = (employeeNo: unknown) => improvements.rows.filter(one => levelOf(one, employeeNo))
  const newFilings = () => filings.rows.filter(({ auditId }) => auditId === '0')
  const seesFilings = (employeeNo: unknown) => approvers.includes(String(employeeNo))

  // Uses the same functions as the two lists below, so the counts follow each decision and each
  // new filing.
  demo.countApprovals(employeeNo => ({
    WDDB: waitingFor(employeeNo).length,
    BASP: seesFilings(employeeNo) ? newFilings().length : 0,
  }))
  demo.on('WDDB_getList', call =>
    ok.beans(
      paged(waitingFor(call.data.empNo), call).map(one => ({
        LEAN_ID: one.id,
        LEAN_NAME: nameOf(one),
        STATUS: '待审批',
        ...row(one),
      })),
    ),
  )
  demo.on('WDDB_alreadyAudit', call => {
    const { empNo, parm = '', parm1 = '9' } = call.data
    // The limits apply to the date of the improvement, not to the day on which this person
    // decided.
    const decided = improvements.rows.filter(
      ({ reviews, genDate }) => reviews.some(({ by }) => by === empNo) && genDate >= parm && genDate <= parm1,
    )
    return ok.beans(
      paged(decided, call).map(one => ({
        id: one.id,
        motionName: nameOf(one),
        STATUS: stateNames[one.auditId],
        ...row(one),
      })),
    )
  })
  demo.on('BASP_getData', call =>
    ok.beans(
      seesFilings(call.data.empNo)
        ? paged(newFilings(), call).map(filing => ({
            id: filing.id,
            PROJECT_NAME: filing.projectName,
            TYPE: topicType(filing.taskId),
            EMPNO: filing.genEmp,
            genDate: filing.genDate,
          }))
        : [],
    ),
  )

  const reviewOf = ({ id, empNo }: Record<string, unknown>) =>
    improvements.find(id)?.reviews.find(({ by }) => by === empNo)
  demo.on('JYYW_SP_getLevel', ({ data }) => {
    const found = improvements.find(data.id)
    // With audit set, this is the level at which the person has already decided; without it, the
    // level at which they have to decide now. If there is none, the answer is an empty object.
    const level = data.audit ? reviewOf(data)?.level : found && levelOf(found, data.empNo)
    return ok.object(level ? { level } : {})
  })
  demo.on('JYYW_SP_getScore', ({ data }) => {
    const review = reviewOf(data)
    if (!review) return refuse('没有评分')
    const scores = Object.entries(review.scores).map(([key, points]) => [key.toUpperCase(), points])
    return ok.object({ ...Object.fromEntries(scores), AUDIT_NOTE: review.note })
  })
  const scale = ['无改善', '略有改善', '有改善', '明显改善', '可全厂推广', '可全公司推广']
  // selectId counts from one and must name the same score as classId: 1 goes with cost, 2 with
  // person.
  demo.on('JYYW_SP_getScoreData', ({ data }) =>
    scoreKeys[Number(data.selectId) - 1] === data.classId
      ? ok.beans(scale.map((NOTE, score) => ({ score, NOTE })))
      : refuse('缺少评分项'),
  )
  demo.on('JYYW_SP_getMedalNum', ({ data }) => ok.object({ MEDAL: medalOf(Number(data.score)) }))

  // Makes the handlers that pass or reject proposals and topics. All checks come before the first
  // change, so a refused call leaves the record untouched.
  const decide = (topics: boolean, passed: boolean) => (call: Call) => {
    const { id, level: claimed, auditNote = '', scoreSum, medal } = call.data
    // Who decides is taken from the caller, not from the data that was sent.
    const by = call.caller?.employeeNo ?? ''
    const found = improvements.find(id)
    const level = found && isTopic(id) === topics ? levelOf(found, by) : undefined
    // To pass, the app must also name the level that is due now, so a form opened before somebody
    // else decided is refused. A rejection does not need it.
    if (!found || !level || (passed && claimed !== level)) return refuse('您没有该单据的审批权限')
    const scores = Object.fromEntries(scoreKeys.map(key => [key, Number(call.data[key] ?? 0)]))
    const score = Object.values(scores).reduce((sum, points) => sum + points, 0)
    // The last level of a topic confirms the result instead of scoring it. The sum is therefore
    // not compared there, and the four confirmation fields are required.
    const confirms = topics && level === levels.at(-1)
    // The sum and the medals are worked out again from the single scores and must match: scores
    // that add up to 23 need a scoreSum of 23 and a medal of 4.
    if (passed && !confirms && (score !== Number(scoreSum) || medalOf(score) !== Number(medal)))
      return refuse('得分与奖章数不符')
    if (passed && confirms) {
      const { firstDate, firstNote, firstConclusion, firstConfirm } = call.data
      if (!firstDate || !firstNote || !firstConclusion || !firstConfirm) return refuse('确认信息不完整')
      Object.assign(found.fields, { firstDate, firstNote, firstConclusion, firstConfirm })
    }
    found.reviews.push({
      by,
      level,
      day: daysAgo(0),
      passed,
      note: auditNote,
      scores,
      score,
      medal: medalOf(score),
    })
    // One rejection ends the matter at any level. Otherwise the record passes once there are as
    // many reviews as levels, counting the one just added; until then it stays in state '0' for
    // the next approver.
    if (!passed) found.auditId = '3'
    else if (found.reviews.length === levels.length) found.auditId = '1'
    return ok()
  }
  demo.on('JYYW_SP_pass', decide(false, true))
  demo.on('JYYW_SP_reject', decide(false, false))
  demo.on('JYYW_SP_okMes', decide(true, true))
  demo.on('JYYW_SP_ktReject', decide(true, false))
}
