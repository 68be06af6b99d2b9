import { computed, reactive, ref } from 'vue'
import { getApp } from '@/App'
import { appConfig } from '@/common/config'
import { useForm, type Check } from '@/components/formRows/useForm'
import { useList } from '@/components/formRows/useList'
import { usePagedList } from '@/components/recordList/usePagedList'
import type { SentPhoto } from '@/components/uploadField/uploadField.vue'
import { failureText, isSuccess, isTaken, recordIn, rowsOf } from '@/http/outcome'
import { reachable } from '@/http/forwarded'
import { request, type ErpReply } from '@/http/request'
import { sendFiles } from '@/http/sendFiles'
import { compressImage } from '@/platform/images'
import { ownAddress } from '@/platform/runtime'
import { download } from '@/platform/transfer'
import { UNKNOWN } from '@/platform/tries'
import { blank, type LeanForm, type LeanMode } from './kinds'
import { readMember, type LeanMember } from './records'

/** Whoever asks while an answer is still on its way gets that one. */
function shared<Answer>(ask: () => Promise<Answer>) {
  let underWay: Promise<Answer> | undefined
  return () => (underWay ??= ask().finally(() => (underWay = undefined)))
}

const pictureKeys = ['beforeImprove', 'afterImprove']
const fileNameOf = (key: string) => `_doc/${key}.jpg`

/** A record of the lean work in the form: a new one, or with `draftId` one that the server has. */
export function useLeanForm({ kind, approves, ofTopic }: LeanMode, draftId: string, tell: (text: string) => void) {
  const { userId, username } = getApp().getGlobalData()

  const flow = ref<unknown>('')
  /** The filed topic that was picked for a report. */
  const topicId = ref('')
  /** Of the people whose numbers the form holds. */
  const names = reactive<Record<string, string>>({})

  const checks = kind.checks.map(([holds, message]): Check<LeanForm> => [form => holds(form, flow.value), message])
  const form = useForm((): LeanForm => ({ ...blank(kind), draftId, id: draftId }), checks, tell)
  const { data } = form

  const categories = useList<{ id: unknown; type: string }>()
  categories.load(
    () => request(kind.categories),
    ([first]) => (data[kind.category] ||= String(first?.id ?? '')),
  )

  /** Under which number the members are kept. */
  const leanId = computed<string>(() => (ofTopic ? topicId.value || draftId : data.id))
  const members = usePagedList<LeanMember, ErpReply>({
    load: () =>
      ofTopic
        ? request('JYYW_leanketiUsers', { projectName: data.projectName, id: leanId.value })
        : request('JYYW_getLeanUsers', { leanId: leanId.value }),
    rows: reply => rowsOf(reply)?.map(readMember),
    end: 'first page',
    limit: Infinity,
    wait: true,
  })

  const askUnit = shared(async () => {
    const { object } = await request('JYYW_getUserMes', { empNo: userId })
    for (const key of ['deptNo', 'deptName', 'workId', 'workName']) data[key] ||= object?.[key] ?? ''
  })

  const askNumber = shared(async () => {
    const reply = await request(kind.number, { empNo: userId })
    if (!reply._state || !reply.object?.id) return failureText(reply, '单据编号获取失败，请重试')
    data.id = reply.object.id
    flow.value = reply.bean?.flow
    if (!ofTopic) members.reload()
  })

  /** Without its number a record takes no members and isn't sent. What didn't come is asked for again. */
  async function complete(): Promise<string | void> {
    const [failure] = await Promise.all([data.id ? undefined : askNumber(), data.deptNo ? undefined : askUnit()])
    return failure
  }

  const source = useList<Record<string, any>>(recordIn('object'))
  async function load() {
    const [reply] = await Promise.all([request(kind.stored!, { id: draftId }), approves || askUnit()])
    return reply
  }

  function take(record: Record<string, any>) {
    for (const { key, as, stored, person } of kind.sections.flatMap(({ rows }) => rows)) {
      const value = String((stored && record[stored]) || (record[key!] ?? ''))
      if (as === 'photos') data[key!] = value ? [{ name: value, url: appConfig.leanImgUrl + value }] : []
      else if (as === 'day') data[key!] = value.split(' ')[0]
      else data[key!] = value || data[key!]
      if (person) names[key!] = record[person] ?? ''
    }
    findPictures()
    members.reload()
  }

  /** Pictures that the public server doesn't give come from the one inside the group's network. */
  async function findPictures() {
    const stored: SentPhoto[] = pictureKeys.flatMap(key => data[key] ?? [])
    if (!stored.length) return
    const reply = await download({ url: reachable(ownAddress(stored[0].url)) }).catch(() => undefined)
    if (reply?.status !== 200) for (const photo of stored) photo.url = appConfig.leanImgIntranetUrl + photo.name
  }

  const files: Record<string, Blob> = {}
  /** Makes a chosen picture small; it goes with the form. */
  const keepPicture = (key: string) => async (photo: Blob) => {
    try {
      files[fileNameOf(key)] = await compressImage(photo, { quality: 20 })
      return fileNameOf(key)
    } catch (error) {
      tell('出错了,消息' + JSON.stringify({ message: String(error) }))
    }
  }

  const fields = (): Record<string, string> =>
    Object.fromEntries(
      Object.entries(data).map(([key, value]) => [key, Array.isArray(value) ? (value[0]?.name ?? '') : value]),
    )

  /** The server has the record. */
  const known = !!draftId

  /** Files the record; tells what went wrong. */
  async function send(): Promise<string | void> {
    if (!kind.upload) {
      const reply = await request('JYYW_leanketiSubmit', { genEmp: username, ...fields() }, { adds: !known })
      return isSuccess(reply) ? undefined : failureText(reply, '请求失败')
    }
    const sent: Record<string, string> = { ...fields(), genEmp: username }
    // A picture that the server has already travels as its path alone.
    const pictures = pictureKeys.flatMap((key, at) => {
      const file = files[sent[key]]
      return file ? { name: `uploadkey_${at + 1}`, file, fileName: `${key}.jpg` } : []
    })
    if (known) sent.draftId = data.id
    const reply = await sendFiles(known ? kind.upload.again : kind.upload.first, {
      files: pictures,
      fields: sent,
      timeout: 0,
      // Submitting isn't saving a draft once more.
      adds: !known && data.auditId,
    })
    // Whoever tries again where nobody knows may file it twice.
    if (!reply._state) return reply._errMsg === UNKNOWN ? UNKNOWN : '上传失败,请重试'
    if (String(reply.object) === '0') return '图片上传服务器失败,请重新提交'
    if (!isTaken(reply)) return failureText(reply, '请求失败')
  }

  function pickTopic(topic: { id: string; PROJECTNAME: string; TASKID: unknown }) {
    topicId.value = topic.id
    data.projectName = topic.PROJECTNAME
    data.taskId = String(topic.TASKID ?? '')
    members.restart()
  }

  /** The members of a picked topic become those of its report; a report that was opened again has its own. */
  async function copyMembers(): Promise<string | void> {
    if (!topicId.value) return
    const reply = await request('JYYW_leanketiSaveUserList', { newLeanId: data.id, id: topicId.value })
    if (!isTaken(reply)) return failureText(reply, '请求失败')
  }

  if (draftId) source.load(load, ([record]) => take(record))
  else complete()

  return { form, names, categories, members, leanId, source, complete, keepPicture, send, pickTopic, copyMembers }
}
