// What both check-ins need: the address of a position, who checks in, on which phone, and when.
import { ref } from 'vue'
import { getApp } from '@/App'
import { appConfig } from '@/common/config'
import { chinaTime, formatDate } from '@/common/date'
import { log } from '@/common/log'
import { isSuccess } from '@/http/outcome'
import { request } from '@/http/request'
import { call } from '@/platform/call'
import { usePage } from '@/platform/pages'
import { runtime } from '@/platform/runtime'
import type { Place } from './fence'

interface MapReply {
  /** "10000" is success. */
  infocode: string
  /** An empty list where nothing is known of the place. */
  regeocode: { formatted_address?: string | [] }
}

/** The address of a position, if the map service knows it. */
export async function addressOf({ longitude, latitude }: Place): Promise<string | undefined> {
  const asked = {
    key: appConfig.mapKey,
    location: `${longitude},${latitude}`,
    poitype: '',
    radius: 1000,
    extensions: 'base',
    batch: false,
    roadlevel: 0,
  }
  // Its key stays out of the log.
  const reply = await request<MapReply>('getAddress', asked, { notLog: true, timeout: 10_000 })
  const address = reply.infocode === '10000' && reply.regeocode?.formatted_address
  if (typeof address === 'string' && address) return address
  log.warn('获取地址失败：', reply._errMsg || reply)
}

/** The phone's public address, as our server sees it; empty when that is no IPv4 address. */
export async function phoneAddress(): Promise<string> {
  const { text } = await call('/phone-address').catch(() => ({ text: '' }))
  return /\d{1,3}(\.\d{1,3}){3}/.exec(text)?.[0] ?? ''
}

export const phoneId = `${runtime.brand}-${runtime.model}`

interface EmployeeDetail {
  WORK_AREA?: string
  DEPT_NAME?: string
  HES_NOTE?: string
}

/** The time of day, running, and the employee's place in the company once it `came`; a message tells when it didn't. */
export function useCheckIn() {
  const { every, say } = usePage()
  const now = () => formatDate(chinaTime(), 'hh:mm:ss')
  const time = ref(now())
  every(() => (time.value = now()), 1000)

  const detail = ref<EmployeeDetail>({})
  const came = request<EmployeeDetail>('getMyDetailInfo', { empNo: getApp().getGlobalData().userId }).then(reply => {
    if (isSuccess(reply)) detail.value = reply.object ?? {}
    else say('加载失败')
  })
  return { time, detail, came }
}
