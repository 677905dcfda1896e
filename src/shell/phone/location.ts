/** The phone's position. Maps in China use shifted coordinates ("gcj02"); browsers give plain ones ("wgs84"). */
import { ShellFailure, unavailable } from '../failure'
import { scriptable } from '../scriptable'

export interface Position {
  latitude: number
  longitude: number
  accuracy: number
}

export const getPosition = scriptable('getPosition', (type: 'gcj02' | 'wgs84' = 'gcj02'): Promise<Position> =>
  new Promise((resolve, reject) => {
    if (!navigator.geolocation) return reject(unavailable('getLocation'))
    navigator.geolocation.getCurrentPosition(
      ({ coords: { latitude, longitude, accuracy } }) =>
        resolve({ ...(type === 'gcj02' ? toGcj02({ latitude, longitude }) : { latitude, longitude }), accuracy }),
      error => reject(new ShellFailure(`getLocation:fail ${error.code === error.PERMISSION_DENIED ? 'denied' : ''}`.trim())),
      { enableHighAccuracy: true, timeout: 15_000, maximumAge: 30_000 },
    )
  }))

const AXIS = 6378245
const FLATTENING = 0.00669342162296594323

export function toGcj02({ latitude, longitude }: { latitude: number, longitude: number }) {
  if (longitude < 72.004 || longitude > 137.8347 || latitude < 0.8293 || latitude > 55.8271) return { latitude, longitude }
  const x = longitude - 105
  const y = latitude - 35
  const wave = (20 * Math.sin(6 * x * Math.PI) + 20 * Math.sin(2 * x * Math.PI)) * 2 / 3
  const north = -100 + 2 * x + 3 * y + 0.2 * y * y + 0.1 * x * y + 0.2 * Math.sqrt(Math.abs(x)) + wave
    + (20 * Math.sin(y * Math.PI) + 40 * Math.sin(y / 3 * Math.PI)) * 2 / 3
    + (160 * Math.sin(y / 12 * Math.PI) + 320 * Math.sin(y * Math.PI / 30)) * 2 / 3
  const east = 300 + x + 2 * y + 0.1 * x * x + 0.1 * x * y + 0.1 * Math.sqrt(Math.abs(x)) + wave
    + (20 * Math.sin(x * Math.PI) + 40 * Math.sin(x / 3 * Math.PI)) * 2 / 3
    + (150 * Math.sin(x / 12 * Math.PI) + 300 * Math.sin(x / 30 * Math.PI)) * 2 / 3
  const angle = latitude / 180 * Math.PI
  const magic = 1 - FLATTENING * Math.sin(angle) ** 2
  return {
    latitude: latitude + north * 180 / (AXIS * (1 - FLATTENING) / (magic * Math.sqrt(magic)) * Math.PI),
    longitude: longitude + east * 180 / (AXIS / Math.sqrt(magic) * Math.cos(angle) * Math.PI),
  }
}
