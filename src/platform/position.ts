import { ability } from './ability'
import { toGcj02 } from './gcj02'

export interface Position {
  longitude: number
  latitude: number
  /** Metres. */
  accuracy: number
}

/** Degrees as maps in China count them, or as satellites do. */
export type Datum = 'gcj02' | 'wgs84'

const { getPosition } = ability('position', {
  /** Where the phone is now; fails when the user or the phone refuses. */
  getPosition(datum: Datum, timeout = 15_000): Promise<Position> {
    return new Promise((resolve, reject) => {
      if (!navigator.geolocation) return reject(new Error('无法获取定位'))
      navigator.geolocation.getCurrentPosition(
        ({ coords: { longitude, latitude, accuracy } }) => {
          const seen = { longitude, latitude, accuracy }
          resolve(datum === 'gcj02' ? toGcj02(seen) : seen)
        },
        error => reject(new Error(error.message || '无法获取定位')),
        { enableHighAccuracy: true, timeout, maximumAge: 0 },
      )
    })
  },
})

export { getPosition }
