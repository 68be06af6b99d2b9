import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { CrmPage } from './http'

const messages: string[] = []
vi.mock('@/platform/messages', () => ({ toast: (text: string) => messages.push(text) }))

const { secure, storage } = await import('@/platform/storage')
const { absence, http, refusal, rowsIn } = await import('./http')
const { rowsOfPage } = await import('./useCrmList')
const { addAnnex } = await import('./annexes')
const { crmUtil } = await import('./util')
const { crmUrls } = await import('./urls')
const { caches } = await import('./caches')
const { knownCode } = await import('./choices')
const { customerSections } = await import('./customerSections')
const { handed } = await import('./handed')

interface Sent {
  url: string
  body: any
  authorization: string | null
}
const sent: Sent[] = []
let answer: () => Response
const reply =
  (body: unknown, status = 200) =>
  () =>
    new Response(JSON.stringify(body), { status })

beforeEach(() => {
  vi.stubGlobal('fetch', async (url: string, { body, headers }: RequestInit) => {
    sent.push({
      url,
      body: typeof body === 'string' && JSON.parse(body),
      authorization: new Headers(headers).get('Authorization'),
    })
    return answer()
  })
  for (const level of ['info', 'warn', 'error'] as const) vi.spyOn(console, level).mockImplementation(() => {})
  answer = reply({ code: '000000', message: '', data: 1 })
  sent.length = messages.length = 0
  secure.set('crmToken', { crmToken: 'Bearer t', compId: '901', userId: 'u', expiresIn: Date.now() + 1000 })
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

describe('the CRM client', () => {
  it('reads a day without the time that may come with it', async () => {
    const moment = '2027-03-05 10:00:00'
    answer = reply({ code: '000000', data: [{ visitDate: moment, signDate: moment }] })
    expect((await http.post('/x')).data).toEqual([{ visitDate: '2027-03-05', signDate: moment }])
  })

  it('sends the login’s company in a record, never inside a list', async () => {
    const record = { compId: '100' }
    await http.post('/x', record)
    await http.post('/x', [{ compId: '100' }])
    await http.post('/x', { compId: '', compid: '100' })
    await http.postWithToken('/x', {}, 'other')
    expect(sent.map(({ body }) => body)).toEqual([
      { compId: '901' },
      [{ compId: '100' }],
      { compId: '', compid: '100' },
      {},
    ])
    expect(record.compId).toBe('901')
    expect(sent.map(({ authorization }) => authorization)).toEqual(['Bearer t', 'Bearer t', 'Bearer t', 'other'])

    secure.remove('crmToken')
    await http.post('/x', { compId: '100' })
    expect(sent.at(-1)).toMatchObject({ body: {}, authorization: null })
  })

  it.each([
    [reply({ code: 'ERROR', message: '无权限' }), '无权限'],
    [reply({ code: 'A1', message: '过期' }, 401), '请求失败: 状态码：401，错误码：A1，message：过期'],
    [reply({ a: 1 }, 500), '请求失败: {"a":1}'],
    [reply({ a: 1 }, 201), '请求失败: {"a":1}'],
    [() => new Response('<html>502 Bad Gateway</html>', { status: 502 }), '服务器没有返回数据，请稍后再试'],
    [
      () => {
        throw new TypeError('Failed to fetch')
      },
      '请求失败: 网络连接失败',
    ],
  ])('says what failed and rejects (%#)', async (given, text) => {
    answer = given
    await expect(http.post('/x')).rejects.toBeDefined()
    await vi.waitFor(() => expect(messages).toEqual([text]))
  })

  it('leaves other codes to the screen', async () => {
    answer = reply({ code: '000001', message: '重复' })
    expect(await http.post('/x')).toMatchObject({ code: '000001' })
    expect(messages).toEqual([])
  })

  it.each([null, {}, 200, '0', 'error', { code: 0 }, { status: 500, error: 'x', message: 'java.lang.Error' }])(
    'takes %j for a refusal',
    async body => {
      answer = reply(body)
      expect(refusal(await http.post('/x'))).toBe('请求失败')
      answer = reply(body, 401)
      expect(refusal(await addAnnex(new Blob(), { id: '1', type: '9' }))).toBe('请求失败')
    },
  )

  it.each([null, undefined, '', {}, []])('takes %j for an empty list, unless it is refused', data => {
    expect(rowsIn({ code: '000000', message: '', data: data as [] })).toEqual([])
    if (!Array.isArray(data)) expect(rowsIn({ code: '1', message: '', data: data as any })).toBeUndefined()
  })

  it('takes a page without rows for an empty one, and a refused one for none', async () => {
    const page = {} as CrmPage<object>
    expect(rowsOfPage({ code: '000000', message: '', data: page })).toEqual([])
    expect(() => rowsOfPage({ code: '1', message: '无权查看', data: page })).toThrow()
    await vi.waitFor(() => expect(messages).toEqual(['无权查看']))
  })

  it('shows what came, whatever the code says', () => {
    expect(absence({ code: '0', message: '', data: [] })).toBeUndefined()
    expect(absence({ code: '000000', message: '', data: null })).toBeUndefined()
    for (const data of [null, '', {}]) expect(absence({ code: '1', message: '查询超时', data })).toBe('查询超时')
  })

  it('reads ids and codes as texts, however they are sent', async () => {
    answer = reply({ code: 0, data: { list: [{ shippingZid: 31, status: 0, qty: 2, remark: null }] } })
    const { data } = await http.post('/x')
    expect(data).toEqual({ list: [{ shippingZid: '31', status: '0', qty: 2, remark: null }] })
  })
})

describe('the CRM login', () => {
  const login = (compIds: object[]) =>
    reply({ code: '000000', data: { token_type: 'Bearer', access_token: 'new', userInfo: { userId: 'u2' }, compIds } })

  it('keeps the default company and replaces a login only by a complete one', async () => {
    answer = login([{ compId: '1', defaultFlag: '0' }])
    await expect(crmUtil.getCrmToken()).rejects.toBeDefined()
    expect(secure.get('crmToken').crmToken).toBe('Bearer t')

    answer = reply({ code: '000001', message: '该员工未开通CRM', data: null })
    await expect(crmUtil.getCrmToken()).rejects.toBeDefined()
    await vi.waitFor(() => expect(messages).toEqual(['该员工未开通CRM']))

    answer = login([
      { compId: '1', defaultFlag: '0' },
      { compId: '2', defaultFlag: 1 },
      { compId: '3', defaultFlag: '1' },
    ])
    expect(await crmUtil.getCrmToken()).toBe('Bearer new')
    expect(secure.get('crmToken')).toMatchObject({ compId: '2', userId: 'u2' })
    expect(sent.at(-1)!.url).toBe('/crmlogin/api/base-service/AppLogin')
  })

  it('ends when its time is over', () => {
    expect(crmUtil.checkCrmTokenIsValid()).toBe(true)
    secure.set('crmToken', { expiresIn: Date.now() - 1 })
    expect(crmUtil.checkCrmTokenIsValid()).toBe(false)
    expect(secure.get('crmToken')).toBeUndefined()
  })
})

describe('a CRM login that ends while somebody works there', () => {
  const addresses = () => sent.map(({ url, authorization }) => `${url.split('/').at(-1)} ${authorization}`)
  beforeEach(() => {
    const data = {
      token_type: 'Bearer',
      access_token: 'new',
      userInfo: { userId: 'u' },
      compIds: [{ compId: '901', defaultFlag: 1 }],
    }
    answer = () => {
      const { url, authorization } = sent.at(-1)!
      if (url.endsWith('AppLogin')) return reply({ code: '000000', data })()
      return reply({ code: '000000', data: 1 }, authorization === 'Bearer new' ? 200 : 401)()
    }
  })

  it('is followed by another one, once for all calls', async () => {
    secure.set('crmToken', { crmToken: 'Bearer t', compId: '901', userId: 'u', expiresIn: Date.now() - 1 })
    await Promise.all([http.post('/x'), http.post('/y')])
    expect(addresses()).toEqual(['AppLogin null', 'x Bearer new', 'y Bearer new'])
  })

  it('is known by the refusal too: the next try is taken', async () => {
    await expect(http.post('/x')).rejects.toBeDefined()
    await http.post('/x')
    expect(addresses()).toEqual(['x Bearer t', 'AppLogin null', 'x Bearer new'])
  })

  it('is followed by another one also after a photo couldn’t have one', async () => {
    secure.set('crmToken', { crmToken: 'Bearer t', compId: '901', userId: 'u', expiresIn: Date.now() - 1 })
    const online = answer
    answer = () => {
      throw new TypeError('no network')
    }
    await expect(addAnnex(new Blob(), { id: '1', type: '9' })).rejects.toBeDefined()
    answer = online
    await http.post('/x')
    expect(addresses()).toEqual(['AppLogin null', 'AppLogin null', 'x Bearer new'])
  })

  it('is not brought back for somebody who has left meanwhile', async () => {
    answer = () => {
      secure.remove('crmToken')
      return reply({}, 401)()
    }
    await expect(http.post('/x')).rejects.toBeDefined()
    expect(secure.get('crmToken')).toBeUndefined()
  })
})

describe('the CRM helpers', () => {
  it('know the addresses', () => {
    expect(crmUrls.base.allTask).toBe('/crm/api/activiti-service/task/allTask')
    expect(crmUrls.business.allTask).toBe('/crm/api/activiti-service/allTask')
    expect(crmUrls.contractHeadMap).toBe('/crm/api/crm-service/findContractheadMap')
    expect(crmUrls.business.findEmployees).toBe(crmUrls.base.findEmployees)
    const { base, report, business, ...top } = crmUrls
    expect([top, base, report, business].map(group => Object.keys(group).length)).toEqual([21, 15, 12, 107])
  })

  it('find names in what is cached', () => {
    expect(crmUtil.dict2Name('WarrantyType', '02')).toBe('')
    storage.set('fieldConfig', [
      { filedName: 'WarrantyType', filedValuesList: [{ filedKey: '02', filedValue: '保外' }] },
    ])
    storage.set('saleAreaList', [{ areaId: 7, areaName: '华北' }])
    expect(crmUtil.dict2Name('WarrantyType', '02')).toBe('保外')
    expect(crmUtil.dict2Name('WarrantyType', 2)).toBe('')
    expect(crmUtil.querySaleAreaNameById(7)).toBe('华北')
    expect(crmUtil.querySaleAreaNameById('7')).toBe('华北')
    expect(crmUtil.querySaleAreaNameById()).toHaveLength(1)
  })

  it('give up a chosen code only where its dictionary is there without it', () => {
    expect(knownCode('age_group', '09')).toBe('09')
    caches.set('fieldConfig', [
      { filedName: 'age_group', filedValuesList: [{ filedKey: '01', filedValue: '35岁以下' }] },
    ])
    expect([knownCode('age_group', '09'), knownCode('age_group', '01')]).toEqual(['', '01'])
  })

  it.each([
    [crmUtil.numberFormat(1234.561, 2), '1,234.57'],
    [crmUtil.numberFormat(1234.561, 2, '.', ',', 'floor'), '1,234.56'],
    [crmUtil.numberFormat('1,234.5'), '1,235'],
    [crmUtil.numberFormat(-1234.5), '-1,234'],
    [crmUtil.numberFormat(0.1, 2), '0.10'],
    [crmUtil.numberFormat('无', 2), '0.00'],
    [crmUtil.yearLastMonth('202401'), '202312'],
    [crmUtil.departNameSimple('市场营销部四处'), '4处'],
    [crmUtil.departNameSimple('财务部'), '财务部'],
    [crmUtil.fileTypeIcon('a.b.docx'), 'word'],
    [crmUtil.fileTypeIcon('a.PDF'), 'other'],
    [crmUtil.fileTypeIcon('a'), 'unknown'],
    [crmUtil.getDateTimeStr(0, 'x'), null],
  ])('%s', (given, wanted) => expect(given).toBe(wanted))
})

describe('a customer’s flags', () => {
  const word = (key: string) => customerSections.flatMap(({ fields }) => fields).find(field => field.key === key)!.word!
  it.each([
    ['{"countryRegion":null,"checkFlag":null,"lockStatus":null}', '国内 校验不通过 未锁定'],
    ['{"countryRegion":"0","checkFlag":"0","lockStatus":"0"}', '国内 校验不通过 未锁定'],
    ['{"countryRegion":"1","checkFlag":"1","lockStatus":"1"}', '国外 校验通过 锁定'],
    ['{"countryRegion":"2","checkFlag":"2","lockStatus":"2"}', '未知 未校验 未知'],
    ['{}', '未知 未校验 未知'],
  ])('%s', (sent, words) => {
    const customer = handed<Record<string, unknown>>(sent)
    const keys = ['countryRegion', 'checkFlag', 'lockStatus']
    expect(keys.map(key => word(key)(customer[key])).join(' ')).toBe(words)
  })
})
