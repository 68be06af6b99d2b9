import { beforeEach, describe, expect, it, vi } from 'vitest'
import { parseAddress } from '@/platform/pages/address'
import type { SafetyRow } from './types'

const opened: string[] = []
let scanned = ''
vi.mock('@/common/nav', async () => ({
  ...(await import('@/platform/pages/address')),
  navTo: (url: string) => opened.push(url),
  switchTab: (url: string) => opened.push(url),
}))
vi.mock('@/platform/scanner', () => ({ scanCode: async () => scanned }))
vi.mock('@/App', () => ({ getApp: () => ({ getGlobalData: () => ({ userId: '100002', user: {} }) }) }))
vi.mock('@/platform/messages', () => ({ toast: vi.fn() }))

const { btnConfig } = await import('.')
const { approve } = await import('./approve')
const { query } = await import('./query')
const { safety } = await import('./safety')
const { service } = await import('./service')
const { appConfig, isSecondEhsServer, setEhsBaseUrl } = await import('@/common/config')

beforeEach(() => {
  opened.length = 0
})

const tap = async (code: string) => {
  await btnConfig.service[code].click?.({ butCode: code, butName: '按钮&名' })
  return opened.at(-1)
}

describe('the button table', () => {
  it('leads to screens that exist', () => {
    const screens = Object.keys(import.meta.glob('/src/pages/**/*.vue')).map(file => file.slice(4, -4))
    const rows: SafetyRow[] = [approve, query, service, safety].flatMap(table => Object.values(table))
    const ways = rows.flatMap(({ to, second }) => [to, second?.to]).filter(to => to !== undefined)
    expect(ways.filter(to => !screens.includes(to))).toEqual([])
  })

  it('chooses the server of a safety button’s company group before its screen opens', async () => {
    expect(await tap('YHLRUX')).toBe('/pages/business/service/YHLR/yhlr')
    expect(appConfig.ehsBaseUrl).toBe(appConfig.ehsBaseUrl_ux)
    expect(await tap('YHLR')).toBe('/pages/business/service/YHLR/yhlr_qoz')
    expect(appConfig.ehsBaseUrl).toBe(appConfig.ehsBaseUrl_qoz)
    // The environmental forms set their type on the first server only.
    expect(await tap('HBYHLR')).toBe('/pages/business/service/YHLR/yhlr_qoz?hdType=3')
    expect(await tap('HBYHLRUX')).toBe('/pages/business/service/YHLR/yhlr')
    expect(await tap('FXTZ')).toBe(await tap('FXTZUX'))
    // One opens nothing but still chooses; one without a way doesn't.
    await tap('WDGWZY')
    expect(isSecondEhsServer()).toBe(false)
    await tap('XFSBXJUX')
    expect(isSecondEhsServer()).toBe(false)
    setEhsBaseUrl('qoz')
  })

  it('hands names, types and scanned texts on whole', async () => {
    vi.useFakeTimers()
    scanned = 'a&b=100%#+矿'
    await tap('FXXC')
    expect(opened).toEqual([])
    vi.advanceTimersByTime(500)
    expect(parseAddress(opened[0])).toEqual({
      route: 'pages/business/service/smxj/xjym',
      query: { scanQRResultId: scanned, inspectionType: '1' },
    })
    scanned = ''
    await tap('FXXC')
    vi.advanceTimersByTime(500)
    expect(opened).toHaveLength(1)
    vi.useRealTimers()

    btnConfig.approve.OASPLB.click!({ btncode: 'OASPLB', title: 'OA&审批' })
    btnConfig.approve.CRMSPLB.click!({ butCode: 'CRMSPLB', butName: 'CRM' })
    btnConfig.fn.toJYYWdetail('JYTASBSP', { draftId: 'KT&1' })
    expect(opened.slice(1).map(url => parseAddress(url).query)).toEqual([
      { title: 'OA&审批', serviceId: 'OASPLB', isSelectMany: 'true' },
      { title: 'CRM', serviceId: 'CRMSPLB', isSelectMany: 'false' },
      { type: 'JYTASBSP', data: '{"draftId":"KT&1"}' },
    ])
  })
})
