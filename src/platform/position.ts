import { ability } from './ability'

export interface Position {
  longitude: number
  latitude: number
  /** Metres. */
  accuracy: number
}

const { getPosition } = ability('position', {
  /** Where the phone is now; fails when the user or the phone refuses. */
  getPosition(timeout = 15_000): Promise<Position> {
    return new Promise((resolve, reject) => {
      if (!navigator.geolocation) return reject(new Error('无法获取定位'))
      navigator.geolocation.getCurrentPosition(
        ({ coords }) => resolve({ longitude: coords.longitude, latitude: coords.latitude, accuracy: coords.accuracy }),
        error => reject(new Error(error.message || '无法获取定位')),
        { enableHighAccuracy: true, timeout, maximumAge: 0 },
      )
    })
  },
})

export { getPosition }
