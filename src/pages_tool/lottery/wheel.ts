/** Turns the shop's record of a zone into a wheel of eight fields, with its pointer at the top. */
import { toCents } from '@/common/values/cents'
import type { LotteryAward, LotteryDraw, LotteryZoneInfo, LotteryZoneTerms } from '@/types/lottery'

export interface Zone {
  zone_id: number
  /** The price of one draw, in cents. */
  price: number
  /** The numbers of draws that can be bought at once. */
  tiers: number[]
  rules: string
  fields: LotteryAward[]
}

const FIELDS = 8
const NOTHING: LotteryAward = { award_id: 0, award_name: '谢谢参与', award_image: '', award_type: 'thanks' }

const whole = (value: unknown) => Number.parseInt(String(value))

export const readZone = (zone: LotteryZoneTerms, wheel: Pick<LotteryZoneInfo, 'awards' | 'award_list'>): Zone => ({
  zone_id: Number(zone.zone_id), price: toCents(zone.single_price), tiers: tiersOf(zone.draw_tiers), rules: zone.rules, fields: fieldsOf(wheel),
})

export function tiersOf(given: LotteryZoneTerms['draw_tiers']): number[] {
  if (!given?.length) return [1]
  return (typeof given === 'string' ? given.split(/[，,\s]+/) : given).map(whole).filter(times => times >= 1)
}

export function fieldsOf({ awards, award_list }: Pick<LotteryZoneInfo, 'awards' | 'award_list'>): LotteryAward[] {
  if (awards?.length === FIELDS) return awards
  const prizes = (award_list?.length ? award_list : awards ?? []).filter(isPrize)
  const first = prizes.some(({ position }) => whole(position) === 0) ? 0 : 1
  const fields = Array<LotteryAward>(FIELDS).fill(NOTHING)
  for (const prize of prizes) {
    const place = whole(prize.position) - first
    if (place in fields) fields[place] = prize
  }
  return fields
}

const isPrize = ({ award_id, award_type, award_name }: LotteryAward) =>
  whole(award_id) > 0 || Boolean(award_type && award_type !== NOTHING.award_type) || Boolean(award_name && award_name !== NOTHING.award_name)

/** The shop may send "0" for a draw that has won nothing. */
export const isWin = ({ is_win }: LotteryDraw) => Boolean(Number(is_win))

export const nameOf = (draw: LotteryDraw) => draw.award_name || (isWin(draw) ? '神秘奖品' : NOTHING.award_name)

/** The field where the wheel stops for a draw. It is found by the prize's id, by its name, or by its place as the shop counts it. */
export function fieldOf({ award_id, award_name, position }: LotteryDraw, fields: LotteryAward[]): number {
  const found = [
    whole(award_id) > 0 ? fields.findIndex(field => whole(field.award_id) === whole(award_id)) : -1,
    award_name ? fields.findIndex(field => field.award_name === award_name) : -1,
    whole(position) - 1,
  ]
  return found.find(place => place in fields) ?? 0
}

/** A draw of which only the prize's name is known. */
export function drawNamed(award_name: string, fields: LotteryAward[]): LotteryDraw {
  const field = fields.find(field => field.award_name === award_name)
  return { award_name, ...field, is_win: field ? whole(field.award_id) > 0 : award_name !== NOTHING.award_name }
}

/** The angle of a field before the wheel has turned, in degrees clockwise from the pointer. */
export const angleOf = (field: number) => 45 * field - 22.5

/** The angle after three more turns, and then as far as brings the field below the pointer. */
export const turnedTo = (field: number, from: number) => from + 3 * 360 + ((-angleOf(field) - from) % 360 + 360) % 360
