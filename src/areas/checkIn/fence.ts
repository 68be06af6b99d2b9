// Where an employee may check in: at work within a circle around a place, on duty outside beyond a wider one.
import type { LoginUser } from '@/App'

export interface Place {
  longitude: number
  latitude: number
}

export interface CheckInFence extends Place {
  /** "0" inside only, "1" outside only, "2" both. */
  type: string
  /** Metres. */
  radius: number
  radiusOuter: number
  /** What the place is called. */
  remark: string
}

/** None for somebody who has no mobile check-in. */
export function fenceOf({ dkType, dkJd, dkWd, dkBj, dkWj, dkAddress }: Partial<LoginUser>): CheckInFence | undefined {
  const type = String(dkType)
  if (!['0', '1', '2'].includes(type)) return
  return {
    type,
    longitude: parseFloat(dkJd ?? ''),
    latitude: parseFloat(dkWd ?? ''),
    radius: parseFloat(dkBj ?? ''),
    radiusOuter: parseInt(dkWj ?? ''),
    remark: dkAddress ?? '',
  }
}

const DEGREE = 0.01745329251994329
const EARTH_DIAMETER = 12742001.5798544

/** Metres between two places. */
export function distance(from: Place, to: Place): number {
  const [a, b] = [from, to].map(({ longitude, latitude }) => {
    const [east, north] = [longitude * DEGREE, latitude * DEGREE]
    return [Math.cos(north) * Math.cos(east), Math.cos(north) * Math.sin(east), Math.sin(north)]
  })
  return EARTH_DIAMETER * Math.asin(Math.hypot(a[0] - b[0], a[1] - b[1], a[2] - b[2]) / 2)
}

export type CheckInKind = 'inside' | 'outside'

/** Which check-in is allowed so many metres from the fence's centre; exactly on a circle there is none. */
export function kindAt({ type, radius, radiusOuter }: CheckInFence, metres: number): CheckInKind | undefined {
  if (type !== '1' && metres < radius) return 'inside'
  if (type !== '0' && metres > radiusOuter) return 'outside'
}

export const inWords = (metres: number) =>
  metres < 1000 ? `${Math.trunc(metres)}米` : `${Math.trunc(metres / 1000)}公里`
