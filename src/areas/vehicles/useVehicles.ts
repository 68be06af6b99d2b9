import { watch } from 'vue'
import { isLoading, useList } from '@/components/formRows/useList'
import { request } from '@/http/request'
import type { VehicleRecord } from './records'

export interface VehicleChoice {
  carNum: string
  carType: string
  /** What is shown and searched. */
  carNumType: string
}

/** The registered cars to choose from; `find` is for a search field. */
export function useVehicles(filter: Partial<VehicleRecord> = {}) {
  const list = useList<VehicleRecord>()
  list.load(() => request('getCarList', filter))
  const answered = async () => {
    if (isLoading(list)) await new Promise(done => watch(() => list.state, done, { once: true }))
  }
  return {
    list,
    async find(text: string): Promise<VehicleChoice[] | undefined> {
      await answered()
      if (list.state === 'failed') list.again()
      await answered()
      if (list.state === 'failed') return
      return list.rows
        .map(({ carNo, carType }) => ({ carNum: carNo, carType, carNumType: `${carNo}（${carType}）` }))
        .filter(({ carNumType }) => carNumType.includes(text))
    },
  }
}

/** A car that is known by its plate only. */
export const plateOnly = (carNum: string, carType = ''): VehicleChoice => ({ carNum, carType, carNumType: carNum })
