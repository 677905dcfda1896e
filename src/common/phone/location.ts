/** The position of the phone. */
import { getPosition, type Position } from '@/shell/phone/location'
import { getStorage } from '@/shell/phone/storage'
import { now } from '@/shell/phone/clock'
import { setLocation, store, type StoredPosition } from '@/store/state'

interface LocationOptions {
  type?: 'gcj02' | 'wgs84'
  success?: (position: Position) => void
  fail?: (failure: unknown) => void
  complete?: () => void
}

/** Asks the phone for its position and remembers it. */
export function getLocation({ type, success, fail, complete }: LocationOptions = {}): void {
  getPosition(type).then(position => {
    setLocation(position)
    success?.(position)
  }, failure => fail?.(failure)).finally(complete)
}

/** The last known position, and whether it has expired; an empty text when there is none. */
export function locationStorage(): (StoredPosition & { is_expired: boolean }) | '' {
  const position = getStorage('location')
  return position && { ...position, is_expired: Number(store.mapConfig.wap_valid_time) > 0 && now() / 1000 > position.valid_time }
}

/** Kilometres between two points on the globe. @public */
export function getDistance(lat1: number, lng1: number, lat2: number, lng2: number): number {
  const radians = (degrees: number) => degrees * Math.PI / 180
  const half = (from: number, to: number) => Math.sin(radians(to - from) / 2) ** 2
  const chord = half(lat1, lat2) + Math.cos(radians(lat1)) * Math.cos(radians(lat2)) * half(lng1, lng2)
  return Number((2 * Math.asin(Math.sqrt(chord)) * 6378.137).toFixed(4))
}
