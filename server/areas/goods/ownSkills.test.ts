import { beforeEach, expect, test } from 'vitest'
import type { EscortGoodsItem } from '@/types/category'
import type { GoodsReply } from '@/types/goods'
import type { EscortSkill } from '@/types/skill'
import type { UploadedFile, UploadedVoice } from '@/types/upload'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

let token: string
beforeEach(async () => void (token = await shop.logIn('escort')))

async function upload<Data>(kind: 'headimg' | 'voice', bytes: Uint8Array<ArrayBuffer>) {
  const body = new FormData()
  body.append('file', new Blob([bytes]), 'file')
  return (await (await fetch(`${shop.address}/api/upload/${kind}`, { method: 'POST', body })).json() as { data: Data }).data
}

/** Frames of silence, 36 ms each. */
const mp3 = (frames: number) => new Uint8Array(Buffer.concat(Array.from({ length: frames }, () =>
  Buffer.concat([Buffer.from('fff328c4', 'hex'), Buffer.alloc(68)]))))

const fields = {
  category_id: '8,801', goods_name: '星河领航', goods_image: 'upload/avatar/aye.jpg', goods_content: '带你看彗星', base_price: 30, price: 30, sweet_price: 25.5,
  duanwei: '舰长', receive_time: '全天', goods_voice: '',
}
const mine = async () => (await shop.post<{ list: EscortSkill[] }>('/api/goods/dlGoodsLists', { token, page: 1, pageSize: 20 })).data.list
const offered = async () => (await shop.post<{ list: EscortGoodsItem[] }>('/api/goods/memberDlGoodsLists', { category_id: 801, page_size: 50 }))
  .data.list.find(({ goods_name }) => goods_name === fields.goods_name)

test('a skill that an escort publishes is on sale at once, with the length of its voice recording', async () => {
  const { pic_path } = await upload<UploadedFile>('headimg', new Uint8Array(Buffer.from('\x89PNG', 'latin1')))
  const voice = await upload<UploadedVoice>('voice', mp3(100))
  expect(voice.duration).toBe(3600)
  expect(await shop.post('/api/goods/addGoods', { token, ...fields, goods_image: pic_path, goods_voice: voice.path })).toMatchObject({ code: 0 })
  const [skill] = await mine()
  expect(skill).toMatchObject({
    category_name: '星海远航/星图探索', goods_image: `${shop.address}/${pic_path}`, base_price: 30, sweet_price: 25.5, voice_duration: 4, status: 'online',
  })
  expect(await offered()).toMatchObject({ goods_id: skill!.goods_id, price: '30.00', goods_voice: voice.path })
  const { data } = await shop.post<GoodsReply[]>('/api/goodssku/goodsSku', { goods_id: skill!.goods_id })
  expect(data.map(({ price }) => price)).toEqual(['30.00', '25.50'])
})

test('a skill that is off the shelf or deleted can\'t be ordered any more, but earlier orders still show it', async () => {
  await shop.post('/api/goods/addGoods', { token, ...fields })
  const { goods_id } = (await offered())!
  const user = await shop.logIn('user')
  const order = async () => {
    const choice = { token: user, sku_id: Number(`${goods_id}1`), num: 1 }
    const { data, message } = await shop.post<{ order_key: string }>('/api/ordercreate/payment', choice)
    return data ? shop.post('/api/ordercreate/create', { ...choice, order_key: data.order_key }) : { message }
  }
  expect(await order()).toMatchObject({ code: 0 })

  await shop.post('/api/goods/goodsState', { token, goods_ids: goods_id, goods_state: 'offline' })
  expect([await offered(), (await mine())[0]!.status, (await order()).message]).toEqual([undefined, 'offline', expect.stringContaining('已下架')])
  await shop.post('/api/goods/goodsState', { token, goods_ids: goods_id, goods_state: 'online' })
  expect(await offered()).toBeDefined()

  await shop.post('/api/goods/deleteGoods', { token, goods_ids: goods_id })
  expect([await offered(), (await mine()).some(skill => skill.goods_id === goods_id), (await order()).message])
    .toEqual([undefined, false, expect.stringContaining('已下架')])
  const { data } = await shop.post<{ list: { order_goods: object[] }[] }>('/api/order/lists', { token: user, page: 1, page_size: 1, order_status: 'all' })
  expect(data.list[0]!.order_goods).toMatchObject([{ goods_name: fields.goods_name }])
})

test('only its escort can change a skill, and fields that are sent back unchanged stay as they were', async () => {
  const [skill] = (await mine()).filter(({ goods_id }) => goods_id === 301)
  const { category_name, goods_image, goods_voice } = skill!
  const edited = { ...fields, goods_id: 301, category_id: '3,301', goods_image: goods_image!, goods_voice: goods_voice! }
  const otherEscort = await shop.logIn('escort2')
  for (const [path, more] of [['editGoods', edited], ['goodsState', { goods_ids: 301, goods_state: 'offline' }], ['deleteGoods', { goods_ids: 301 }]] as const) {
    expect(await shop.post(`/api/goods/${path}`, { ...more, token: otherEscort })).toMatchObject({ code: -1 })
  }
  expect(await shop.post('/api/goods/editGoods', { ...edited, token })).toMatchObject({ code: 0 })
  expect((await mine()).find(({ goods_id }) => goods_id === 301))
    .toMatchObject({ goods_name: '星河领航', category_name, goods_image, goods_voice, status: 'online' })
})

test.each([
  ['no game', { category_id: '' }, '请选择游戏'], ['no kind of company', { category_id: '8' }, '请选择陪玩类型'],
  ['the kind of another game', { category_id: '8,301' }, '请选择陪玩类型'], ['no price', { sweet_price: 0 }, '价格需大于0'],
  ['a picture from elsewhere', { goods_image: 'https://elsewhere.example/a.jpg' }, '请重新上传照片和录音'], ['no name', { goods_name: ' ' }, '请完善技能资料'],
])('nothing is published with %s', async (_, wrong, message) => {
  expect(await shop.post('/api/goods/addGoods', { token, ...fields, ...wrong })).toMatchObject({ code: -1, message })
})
