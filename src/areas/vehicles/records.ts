// The company's cars, their daily checks and their trips, as the ERP keeps them.
export const vehicles = '/pages/business/service/dangqun/'

export interface VehicleRecord {
  carNo: string
  carType: string
  /** "是": it is checked every day. */
  isCheck: string
}

export interface VehicleCheckItem {
  itemCode: string
  itemName: string
  itemRequire?: string
  /** Y passed, N failed; empty while it isn't answered. */
  checkResult?: string | null
}

export interface VehicleCheck {
  id: string
  /** The plate: among one's own checks, and among those of a day. */
  carNum?: string
  CAR_NO?: string
  carType: string
  checkDate: string
  empName: string
  /** Only a car that was checked on the day has one. */
  headId?: string | null
  detailList?: VehicleCheckItem[] | null
}

export interface TripRecord {
  id: string
  carNum: string
  driveDate: string
  driveReason: string
  startTime?: string
  startAddress: string
  endTime?: string
  endAddress: string
  /** Kilometres. */
  mileage: number | string
  empName: string
}

/** How many items passed, failed and are open, each with its sign. */
export function tally(items?: readonly VehicleCheckItem[] | null) {
  const count = (fits: (result: unknown) => boolean) => (items ?? []).filter(item => fits(item.checkResult)).length
  return [
    { sign: '🔵', count: count(result => result === 'Y') },
    { sign: '🟧', count: count(result => result === 'N') },
    { sign: '⚪', count: count(result => result !== 'Y' && result !== 'N') },
  ].filter(({ count }) => count)
}

/** The answered items as they are saved: "A01*Y#A02*N". */
export const answers = (items: readonly VehicleCheckItem[]) =>
  items
    .filter(({ checkResult }) => checkResult)
    .map(({ itemCode, checkResult }) => `${itemCode}*${checkResult}`)
    .join('#')
