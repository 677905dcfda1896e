// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { detailKinds } from '@/common/goods/detailKinds'
import { groupKinds, type GroupKind } from '@/common/group/groupKinds'
import { serverTime } from '@/common/serverClock'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import GroupInvitation from './GroupInvitation.vue'

test.each<[GroupKind, faces: string]>([
  ['pinfan', '6 members, 空位 空位'],
  ['pintuan', '5 members, 更多成员 空位'],
])('an invitation to a group of 8 (%s) shows %s', async (kind, faces) => {
  const shop = scriptShop()
  logIn(7)
  const end_time = serverTime() + 600
  shop.answers[`/${kind}/api/goods/detail`] = () => ({
    goods_sku_detail: { goods_id: 1, sku_id: 11, id: 3, [`${kind}_id`]: 6, goods_name: '台灯', goods_state: 1, stock: 9, goods_stock: 9, goods_content: '', end_time },
  })
  shop.answers[groupKinds[kind].info] = () => ({
    group_id: 21, status: 2, head_id: 11, pintuan_num: 8, pintuan_count: 6, end_time,
    member_list: [11, 12, 13, 14, 15, 16].map(member_id => ({ member_id, member_img: '' })),
  })
  const { view } = placeOnPage(GroupInvitation, { props: { kind, detail: detailKinds[kind] } }, { query: { [`${kind}_id`]: '6', group_id: '21' } })
  await flushPromises()
  const places = view.findAll('.group-waits li img:not(.member-avatar)').map(picture => picture.attributes('alt')).join(' ')
  expect(`${view.findAll('.group-waits .member-avatar').length} members, ${places}`).toBe(faces)
})
