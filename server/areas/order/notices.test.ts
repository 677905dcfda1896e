import { once } from 'node:events'
import { expect, it } from 'vitest'
import { WebSocket } from 'ws'
import type { EscortNewOrder, EscortOrder } from '@/types/escortOrder'
import type { RewardRecord } from '@/types/reward'
import type { SystemNoticeItem, SystemNoticeSummary } from '@/types/systemNotice'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

/** Collects the frames that a member's socket gets after its chat login. */
async function listen(member_id: number) {
  const frames: unknown[] = []
  const socket = new WebSocket(`${shop.address.replace('http', 'ws')}/wss`)
  await once(socket, 'open')
  socket.send(JSON.stringify({ type: 'chat_login', data: { member_id, member_type: 1, site_id: 1 } }))
  socket.send('ping')
  await once(socket, 'message')
  socket.on('message', frame => frames.push(JSON.parse(String(frame))))
  return frames
}

const place = async (fields: Record<string, string | number> = {}) => (await shop.dev<{ order_id: number }>('order/place', fields)).order_id

/** The number of the newest notice. */
const newest = async (token: string) =>
  (await shop.post<{ max_order_id: number }>('/api/order/voiceRemindCheck', { token, reset: 1 })).data.max_order_id

async function unheard(token: string, last_order_id: number) {
  const { data } = await shop.post<{ list: EscortNewOrder[] }>('/api/order/voiceRemindCheck', { token, last_order_id, limit: 10 })
  return data.list.map(({ type, category_name }) => type ?? category_name)
}

it('a paid order reaches every escort, an order for one escort reaches that one only', async () => {
  const [token, token2] = [await shop.logIn('escort'), await shop.logIn('escort2'), await shop.logIn('user')]
  const [escort, escort2, user] = [await listen(1002), await listen(1003), await listen(1001)]
  const before = await newest(token)
  const id = await place({ game: '峰境传说' })
  await place({ escort: 'escort2' })
  await expect.poll(() => escort2).toMatchObject([
    { type: 'escort_new_order', order: { category_id: 3, category_name: '峰境传说' } }, { order: { type: 'designated' } },
  ])
  expect(escort).toHaveLength(1)
  expect(user).toEqual([])

  expect([await unheard(token, before), await unheard(token2, before)]).toEqual([['峰境传说'], ['峰境传说', 'designated']])
  await shop.post('/api/member/setCategoryVoiceRemind', { token: token2, category_voice_remind: '{"3":0}' })
  expect(await unheard(token2, before)).toEqual(['designated'])
  await shop.post('/api/order/receive', { token: token2, order_id: id })
  expect([await unheard(token, before), await unheard(token, await newest(token))]).toEqual([[], []])
})

it('a new escort hears of orders for them, and of a game\'s orders once they have chosen it', async () => {
  await shop.dev('member/type', { account: 'newbie', member_type: 1 })
  const token = await shop.logIn('newbie')
  const before = await newest(token)
  await place({ game: '峰境传说' })
  await place({ escort: 'newbie' })
  expect(await unheard(token, before)).toEqual(['designated'])
  await shop.post('/api/member/setCategoryVoiceRemind', { token, category_voice_remind: '{"3":1}' })
  expect(await unheard(token, before)).toEqual(['峰境传说', 'designated'])
})

it('no order is missed by a phone that has heard of later ones', async () => {
  const token = await shop.logIn('escort')
  const waiting = await place({ game: '星海远航', paid: 'no' })
  await place()
  const heard = await newest(token)
  expect(await unheard(token, heard)).toEqual([])
  await shop.dev('order/pay', { order_id: waiting })
  expect(await unheard(token, heard)).toEqual(['星海远航'])

  await shop.dev('reset', {})
  await shop.dev('clock/advance', { seconds: -86_400 })
  await place({ game: '极速漂移（手游）' })
  expect(await unheard(await shop.logIn('escort'), heard)).toEqual(['极速漂移（手游）'])
})

it('an escort can read who has ordered them, and who wants a refund', async () => {
  const [escort, user] = [await shop.logIn('escort'), await shop.logIn('user')]
  const summary = async () => (await shop.post<SystemNoticeSummary>('/api/systemnotice/summary', { token: escort })).data
  const { unread_count: before = 0 } = await summary()
  await place()
  await place({ escort: 'escort2' })
  const order_id = await place({ escort: 'escort', service: '温柔陪玩', paid: 'no' })
  expect((await summary()).unread_count).toBe(before)
  await shop.dev('order/pay', { order_id })
  expect(await summary()).toMatchObject({
    unread_count: before + 1, latest: { notice_type: 'designated_order_remind', content: expect.stringContaining('小满不加班 下单了「温柔陪玩」') },
  })
  await shop.post('/api/orderrefund/refund', { token: user, order_goods_ids: `${order_id}01`, refund_type: 1, refund_reason: '不想要了' })
  const { latest } = await summary()
  expect(latest).toMatchObject({ notice_type: 'designated_order_refund', content: expect.stringContaining('不想要了') })

  await shop.post('/api/systemnotice/markRead', { token: user, notice_id: latest!.notice_id })
  expect((await summary()).unread_count).toBe(before + 2)
  await shop.post('/api/systemnotice/markRead', { token: escort, notice_id: latest!.notice_id })
  expect((await summary()).unread_count).toBe(before + 1)
  await shop.post('/api/systemnotice/markRead', { token: escort, notice_id: 0 })
  expect((await summary()).unread_count).toBe(0)
})

it('an escort who has taken an order hears what its buyer does with it, and why money leaves the account', async () => {
  const [escort, user] = [await shop.logIn('escort'), await shop.logIn('user')]
  const order_id = await place({ service: '排位上分', price: 45, hours: 2 })
  await shop.post('/api/order/receive', { token: escort, order_id })
  const frames = await listen(1002)
  const order_goods_id = `${order_id}01`
  const wish = () => shop.post('/api/orderrefund/refund', { token: user, order_goods_ids: order_goods_id, refund_type: 1, refund_reason: '人不在' })
  const labels = async () => (await shop.post<{ list: EscortOrder[] }>('/api/order/receiveLists', { token: escort, order_status: 'all' })).data.list[0]!.statusText

  await wish()
  expect(await labels()).toBe('退款中')
  expect((await shop.post<{ action: unknown[] }>('/api/order/detail', { token: user, order_id })).data.action).toEqual([])
  expect(await shop.post('/api/order/membervirtualtakedelivery', { token: user, order_id })).toMatchObject({ message: '您正在申请退款，处理后才能继续' })
  await shop.post('/api/orderrefund/cancel', { token: user, order_goods_id })
  expect(await labels()).toBe('进行中')
  await wish()
  await shop.dev('refund/decide', { order_goods_id, decision: 'refuse' })
  for (let times = 0; times < 2; times++) await shop.post('/api/order/membervirtualtakedelivery', { token: user, order_id })
  await wish()
  await shop.dev('refund/decide', { order_goods_id, decision: 'agree' })

  const heard: [from: number, words: string, title?: string][] = [
    [1001, '人不在', '买家申请退款'], [1001, '已撤销', '买家撤销退款'], [1001, '人不在', '买家申请退款'], [0, '未通过', '退款申请未通过'],
    [1001, '确认完成'], [1001, '人不在', '买家申请退款'], [0, '¥90.00', '订单已退款'],
  ]
  await expect.poll(() => frames).toEqual(heard.map(([from_member_id, words]) =>
    ({ type: 'chat_message', message: expect.objectContaining({ from_member_id, content: expect.stringContaining(words) }) })))
  const { data: { list } } = await shop.post<{ list: SystemNoticeItem[] }>('/api/systemnotice/lists', { token: escort, page_size: 6 })
  expect(list.map(({ title }) => title).reverse()).toEqual(heard.flatMap(([,, title]) => title ?? []))
})

it('a message is pushed, polled and counted until it is read', async () => {
  const token = await shop.logIn('user')
  const frames = await listen(1001)
  const before = await shop.post<{ unread: number }>('/api/chat/unread', { token })
  const sent = await shop.dev<{ message_id: number }>('message/send', { from: 'escort', to: 'user', text: '在吗？' })
  await expect.poll(() => frames).toMatchObject([{ type: 'chat_message', message: { content: '在吗？', from_member_id: 1002 } }])
  expect(await shop.post('/api/chat/poll', { token, last_message_id: sent.message_id - 1 })).toMatchObject({
    data: { list: [{ content: '在吗？' }], max_message_id: sent.message_id, unread: before.data.unread + 1 },
  })
})

it('a tip is on the escort\'s account at once, and the escort hears of each tip once', async () => {
  const token = await shop.logIn('escort')
  const balance = async () => Number((await shop.post<{ balance_money: string }>('/api/member/info', { token })).data.balance_money)
  const before = await balance()
  const { data: { max_time } } = await shop.post<{ max_time: number }>('/api/reward/remindCheck', { token, reset: 1 })
  for (const gift of ['玫瑰花', '璀璨皇冠', '小星星']) await shop.dev('tip/give', { from: 'user', to: 'escort', gift })
  expect(await balance() - before).toBeCloseTo(4.16 + 79.2 + 7.92)

  const seen: string[] = []
  for (let last_time = max_time, more = true; more;) {
    const { data } = await shop.post<{ list: RewardRecord[], max_time: number }>('/api/reward/remindCheck', { token, last_time, limit: 2 })
    seen.push(...data.list.map(tip => `${tip.member_nickname} ${tip.gift_name} ${tip.escort_amount}`))
    more = data.list.length > 0
    last_time = data.max_time
  }
  expect(seen).toEqual(['小满不加班 玫瑰花 4.16', '小满不加班 璀璨皇冠 79.20', '小满不加班 小星星 7.92'])
})
