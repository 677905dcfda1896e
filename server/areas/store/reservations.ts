/** Reservations in the stores, each with its service, time and servicer. */
import type { Reservation, ReserveHours, Servicer } from '@/types/reservation'
import { days, midnight, newId, now } from '../../desk/clock'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { pageOf } from '../../desk/paging'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { serviceWith, storesFor } from '../cardservice/services'
import { imageOf, wareById } from '../goods/catalogue'
import { accountWith, ownOf, type Account } from '../member/members'
import { stores } from './stores'

/** The servicers by store. The third store has none yet. */
const staff: Record<number, Servicer[]> = {
  1: [{ uid: 31, username: '阿澈' }, { uid: 32, username: '小鹿' }, { uid: 33, username: '老唐' }], 2: [{ uid: 41, username: '木木' }, { uid: 42, username: '阿杰' }],
}
const hours: Record<number, Required<ReserveHours>> = {
  1: { week: [1, 2, 4, 5, 6, 0], start_time: '10:00', end_time: '20:00', interval: 1 },
  2: { week: ['1', '2', '3', '4', '5'], start_time: '10:00', end_time: '20:00', interval: '0.5' },
  3: { week: [1, 2, 3, 4, 5, 6, 0], start_time: '09:00', end_time: '19:00', interval: 1 },
}
/** How many days ahead members may reserve. */
const MOST_DAYS = 90

const states = { wait_confirm: '待确认', wait_to_store: '待到店', arrived_store: '已到店', completed: '已完成', cancelled: '已取消' }
type State = keyof typeof states

interface Entry {
  reserve_id: number
  member_id: number
  store_id: number
  uid: number
  sku_id: number
  /** Seconds. */
  reserve_time: number
  create_time: number
  remark: string
  state: State
}

const book = remember(() => ({ reservations: [] as Entry[] }))

const hoursOf = (store_id: number) => hours[store_id] ?? refuse('该门店暂不支持预约')

shop.forAnyone('/store/api/reserve/getTimeConfig', form => ({ value: hoursOf(form.number('store_id')) }))
shop.forAnyone('/store/api/reserve/servicerList', form => staff[form.number('store_id')] ?? [])

const minutesOf = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3))

/** The moment of a slot, in seconds. Refuses a time at which the store begins no service. */
function momentIn(store_id: number, date: string, time: string): number {
  const { week, start_time, end_time, interval } = hoursOf(store_id)
  const [wanted, first, last] = [time, start_time, end_time].map(minutesOf) as [number, number, number]
  const weekday = new Date(`${date}T00:00:00Z`).getUTCDay()
  if (!week.map(Number).includes(weekday)) refuse('该天不支持预约')
  if (!(wanted >= first && wanted <= last && (wanted - first) % (Number(interval) * 60) === 0)) refuse('请选择时间段')
  const moment = midnight(date) + wanted * 60
  if (!(moment > now())) refuse('该时间已过，请重新选择')
  if (moment > now() + days(MOST_DAYS + 1)) refuse(`只能预约${MOST_DAYS}天内的时间`)
  return moment
}

/** Tells whether a reservation keeps its time from others. */
const isKept = ({ state }: Entry) => state !== 'cancelled'

shop.forMember('/store/api/reserve/addreserve', (form, member) => {
  const [asked] = form.json('goods') as unknown as { sku_id?: unknown, uid?: unknown }[]
  const [store_id, sku_id, uid] = [form.number('store_id'), Number(asked?.sku_id), Number(asked?.uid)]
  const service = serviceWith(sku_id)
  if (!storesFor(service).includes(store_id)) refuse('该门店不提供此服务')
  if (!staff[store_id]?.some(servicer => servicer.uid === uid)) refuse('该服务人员不在此门店')
  const reserve_time = momentIn(store_id, form.text('date'), form.text('time'))
  const taken = book.reservations.find(entry => isKept(entry) && entry.uid === uid && entry.reserve_time === reserve_time)
  const remark = form.text('remark').slice(0, 100)
  // The member has made this reservation already, but the answer got lost.
  if (taken?.member_id === member.member_id && taken.sku_id === sku_id) return void (taken.remark = remark)
  if (taken) refuse('该时间已被预约，请选择其他时间')
  const own = ownOf(member, book.reservations).some(entry => isKept(entry) && entry.reserve_time === reserve_time)
  if (own) refuse('您在该时间已有其他预约')
  book.reservations.push({
    reserve_id: newId(), member_id: member.member_id, store_id, uid, sku_id, reserve_time, create_time: now(),
    remark, state: 'wait_confirm',
  })
})

const nameOf = (store_id: number, uid: number) => staff[store_id]!.find(servicer => servicer.uid === uid)!.username

function recordOf({ reserve_id, member_id, store_id, uid, sku_id, reserve_time, create_time, remark, state }: Entry): Reservation {
  const { store_name, latitude, longitude } = stores.find(store => store.store_id === store_id)!
  const ware = wareById(sku_id)!
  return {
    reserve_id, reserve_state: state, reserve_state_name: states[state], create_time, reserve_time, remark, nickname: accountWith(member_id).nickname,
    store_name, latitude, longitude,
    item: [{ sku_image: imageOf(ware), goods_name: ware.goods.goods_name, username: nameOf(store_id, uid) }],
  }
}

shop.forAnyone('/store/api/reserve/status', () => Object.fromEntries(Object.entries(states).map(([state, name]) => [state, { name, state }])))

const reservationsOf = (member: Account) => ownOf(member, book.reservations)

shop.forMember('/store/api/reserve/lists', (form, member) => {
  const state = form.text('reserve_state')
  return pageOf(reservationsOf(member).filter(entry => ['', 'all', entry.state].includes(state)).reverse().map(recordOf), form)
})
shop.forMember('/store/api/reserve/detail', (form, member) => recordOf(form.pick('reserve_id', reservationsOf(member))))

shop.forMember('/store/api/reserve/cancel', (form, member) => {
  const entry = form.pick('reserve_id', reservationsOf(member))
  if (entry.state === 'cancelled') return
  if (entry.state !== 'wait_confirm' && entry.state !== 'wait_to_store') refuse('该预约已不能取消')
  entry.state = 'cancelled'
})

const steps: Record<string, [from: State, to: State]> = {
  confirm: ['wait_confirm', 'wait_to_store'], arrived: ['wait_to_store', 'arrived_store'], done: ['arrived_store', 'completed'],
}

control('reservation/advance', 'Moves a reservation on to this step; 0 is the newest that waits for it.', { reserve_id: 0, step: ['confirm', 'arrived', 'done'] },
  ({ reserve_id, step }) => {
    const [from, to] = steps[step]!
    const entry = book.reservations.findLast(one => one.state === from && (!reserve_id || one.reserve_id === reserve_id))
    if (!entry) return refuse('No reservation waits for this.')
    entry.state = to
  })
