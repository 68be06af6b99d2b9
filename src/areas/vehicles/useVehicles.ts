import { useList } from '@/components/formRows/useList'
import { rowsOf } from '@/http/outcome'
import { request, type ErpReply } from '@/http/request'
import type { VehicleRecord } from './records'

export interface VehicleChoice {
  carNum: string
  carType: string
  /** What is shown and searched. */
  carNumType: string
}

/** The registered cars to choose from. */
export function useVehicles(filter: Partial<VehicleRecord> = {}) {
  const cars = useList((reply: ErpReply<VehicleRecord>) =>
    rowsOf(reply)?.map(({ carNo, carType }): VehicleChoice => ({
      carNum: carNo,
      carType,
      carNumType: `${carNo}（${carType}）`,
    })),
  )
  cars.load(() => request('getCarList', filter))
  return cars
}

/** A car that is known by its plate only. */
export const plateOnly = (carNum: string, carType = ''): VehicleChoice => ({ carNum, carType, carNumType: carNum })
