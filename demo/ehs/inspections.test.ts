import { expect, test } from 'vitest'
import { dayAfter, daysAgo } from '../days'
import { makeDemo } from '../index'
import { qrCode } from '../qr'

const photo = qrCode('site').toString('base64')

/** A fresh safety server, asked as the phones ask it. */
function phones(second = false) {
  const demo = makeDemo()
  const root = second ? '/ehs2-ux/' : '/ehs1/'
  // The administrator may decide all.
  const ask = async (method: string, path: string, type = '', body?: string) => {
    const headers = { 'content-type': type, 'logged-in-as': '100/100001' }
    const answer = await demo.answer({ method, url: root + path, headers, body: new TextEncoder().encode(body) })
    return JSON.parse(String(answer.body))
  }
  return {
    get: (path: string) => ask('GET', path),
    post: (path: string, data: Record<string, string> = {}) =>
      ask('POST', path, 'application/x-www-form-urlencoded; charset=utf-8', new URLSearchParams(data).toString()),
  }
}
type Phones = ReturnType<typeof phones>

const log = 'app/ehs/ehsInspectionLog'
const tasks = async ({ get }: Phones, user: string, tab = 1) =>
  (await get(`${log}/getInspectionLogTaskList/${user}/${tab}/0/10`)).list
const items = async ({ get }: Phones, { riskId, inspectionLogId }: Record<string, string>, user = '100002') => {
  const asked = `riskId=${riskId}&inspectionUserId=${user}${inspectionLogId ? `&inspectionLogId=${inspectionLogId}` : ''}`
  return (await get(`${log}/getNowUserInspectionLogMsgByRiskId?${asked}`)).inspLogContents
}

test('a task ends with its last item, and what was found stays found', async () => {
  const ehs = phones()
  const [task] = await tasks(ehs, '100002')
  expect(task).toMatchObject({ riskName: '1号车床', riskClassifityName: '设备设施', astatus: 0 })
  expect(await ehs.get(`${log}/selectImage/${task.inspectionLogId}`)).toBe(0)
  const sitePhoto = { inspectionLogId: task.inspectionLogId, checkImgStr: photo }
  expect(await ehs.post(`${log}/insertImage`, { ...sitePhoto, checkImgStr: 'x' })).toMatchObject({ code: 500 })
  expect(await ehs.post(`${log}/insertImage`, sitePhoto)).toMatchObject({ code: 0 })
  expect(await ehs.get(`${log}/selectImage/${task.inspectionLogId}`)).toBe(1)

  const report = (path: string, { inspectionLogId, inspectionLogContentId }: any, inspectionResult: string) =>
    ehs.post(`${log}/${path}`, { inspectionLogId, inspectionLogContentId, inspectionResult, scenePhotosStr: '' })
  const [first, second] = await items(ehs, task)
  expect(await report('spotCheckMsgNew', first, '2')).toBe(1)
  expect(await report('spotCheckMsg', first, '1')).toMatchObject({ code: 500 })
  expect(await report('spotCheckMsgNew', first, '2')).toBe(1)
  expect(await report('spotCheckMsg', second, '1')).toBe(2)
  expect((await items(ehs, task)).map((item: any) => item.inspectionResult)).toEqual(['2', '1'])
  expect(await ehs.get(`${log}/queryMyLogNum/100002`)).toEqual({ noComplete: 3, complete: 2, overdue: 1 })
  expect((await tasks(ehs, '100002', 2)).map((row: any) => row.riskName)).toContain('1号车床')
})

test('whoever scans a risk point has one inspection of it, apart from the tasks', async () => {
  const ehs = phones(true)
  const { riskId } = (await tasks(ehs, '105102'))[0]
  const scanned = await items(ehs, { riskId })
  expect(scanned).toHaveLength(2)
  expect(await items(ehs, { riskId })).toEqual(scanned)
  expect(await items(ehs, { riskId }, '105110')).not.toEqual(scanned)
  expect(await ehs.get(`${log}/queryMyLogNum/100002`)).toMatchObject({ noComplete: 3 })
})

test('the second server files a finding with its result, only for somebody to confirm it', async () => {
  const ehs = phones(true)
  const task = (await tasks(ehs, '100002')).find((row: any) => row.riskName === '电镀槽区')
  const [{ inspectionLogContentId }] = await items(ehs, task)
  const { inspectionLogId, riskSubDeptId: deptId, riskId } = task
  const finding = {
    ...{ inspectionLogId, inspectionLogContentId, deptId, riskId, inspectionResult: '3', scenePhotosStr: photo },
    ...{ hiddenDangerType: '1', hiddenDangerName: '抽风机停转', hiddenDangerContent: '二号槽', findUser: '100002' },
    ...{ hiddenDangerLevelId: '003', acceptorId: '105101', punishStandardId: '530', rectifyTime: daysAgo(-3) },
  }
  expect(await ehs.post(`${log}/spotCheckMsg`, { ...finding, deptId: '7' })).toBe(3)
  expect(await ehs.post(`${log}/spotCheckMsg`, { ...finding, acceptorId: '100002' })).toMatchObject({ code: 500 })
  expect(await ehs.post(`${log}/spotCheckMsg`, finding)).toBe(1)
  const { rows } = await ehs.post('app/ehsHiddenTroubleAccount/troubleList', { principalId: '105101', status: '6' })
  expect(rows[0]).toMatchObject({ hiddenDangerName: '抽风机停转', hiddenDangerLevelName: '较大', deptName: '电镀工区' })
})

test('a task handed over waits for the head of the department, who may refuse it', async () => {
  const ehs = phones()
  const [{ inspectionLogId: id, riskSubDeptId }] = await tasks(ehs, '100002')
  const handOver = () =>
    ehs.get(`${log}/inspectionTransfer?inspectionLogId=${id}&inspectionUserId=100109&subDeptId=${riskSubDeptId}`)
  const waiting = (tab = 1) => ehs.get(`${log}/getAuditList/100104/${tab}/0/10`)
  expect(await ehs.get(`${log}/inspectionTransfer?inspectionLogId=${id}&inspectionUserId=&subDeptId=1`)).toMatchObject({
    code: 500,
  })
  await handOver()
  expect((await tasks(ehs, '100002'))[0]).toMatchObject({ astatus: 1, receiveName: '孙厂长' })
  expect(await ehs.post(`${log}/cancelTask/${id}`)).toMatchObject({ code: 0 })
  expect(await waiting()).toMatchObject({ code: '-1' })

  await handOver()
  const [{ auditId, shiftName }] = (await waiting()).list
  expect(shiftName).toBe('陈车工')
  expect(await ehs.get(`${log}/refuse/100104/${auditId}/${encodeURIComponent('人手不足/下周')}`)).toMatchObject({
    code: 0,
  })
  expect((await waiting(3)).list).toHaveLength(1)
  await handOver()
  await ehs.get(`${log}/auditConsent/100104/${(await waiting()).list[0].auditId}`)
  expect((await tasks(ehs, '100109')).map((row: any) => row.inspectionLogId)).toEqual([id])
})

test('agreed extensions move the deadlines of those whom they concern', async () => {
  const ehs = phones()
  const deadline = async (user: string) => (await tasks(ehs, user))[0].checkDeadline.slice(0, 10)
  const [own, others] = [await deadline('100002'), await deadline('100102')]
  const tomorrow = daysAgo(-1)
  const review = async (userId: string) =>
    (await ehs.post(`${log}/queryRecordAudit`, { type: '1', rowStart: '0', rowEnd: '10', factoryId: '', userId })).list

  await ehs.get(`${log}/updateLogTaskDate/100002/2/${tomorrow}`)
  const [wish] = await review('100104')
  expect(wish).toMatchObject({ applyType: 2, stata: 2, user: '100104', applyUserName: '张伟', countDay: 2 })
  expect(await ehs.post(`${log}/apply/${wish.id}`)).toBe(1)
  expect(await ehs.post(`${log}/apply/${wish.id}`)).toBe(0)
  expect([await deadline('100002'), await deadline('100102')]).toEqual([dayAfter(own, 2), others])

  const holiday = `/${log}/updateTaskDate/100104/7?eTime=${tomorrow}&bTime=${daysAgo(-8)}`
  expect(await ehs.get(holiday.replace('100104', '100109'))).toMatchObject({ code: -1 })
  await ehs.get(holiday)
  expect(await ehs.get(holiday)).toMatchObject({ code: -2 })
  const [{ id, stata }] = await review('100001')
  expect(stata).toBe(1)
  await ehs.post(`${log}/apply/${id}`)
  expect([await deadline('100002'), await deadline('100102')]).toEqual([dayAfter(own, 9), dayAfter(others, 7)])
})
