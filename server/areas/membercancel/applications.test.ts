/*
 * Follows the deletion of an account through HTTP calls to a test shop: the member applies with a
 * login token, and the shop's decision is made through the `membercancel/decide` control. The
 * tests cover an approval, a refusal followed by a withdrawal, and what becomes of the identity
 * and its photos. Success shows as code 0 and a refusal as code -1.
 */
import { expect, test } from 'vitest'
import type { AccountSummary } from '@/types/membercancel'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

const cancel = <T>(action: string, token: string) => shop.post<T>(`/membercancel/api/membercancel/${action}`, { token })

test('an approved application empties the account and frees its name and number', async () => {
  const token = await shop.logIn('user')
  expect((await cancel<AccountSummary>('accountInfo', token)).data.member_info).toMatchObject({ balance: '268.00', is_fenxiao: 1 })
  // The calls in the array run one after another, so the order matters: no application yet, then
  // one that is accepted, then a second one that fails because the first is still under review.
  expect([(await cancel('info', token)).data, (await cancel('apply', token)).code, (await cancel('apply', token)).code]).toEqual([null, 0, -1])
  await shop.dev('membercancel/decide', { account: 'user', decision: 'approve' })
  expect(await cancel('info', token)).toMatchObject({ data: { status: 1 } })
  // The old token no longer opens the cart, yet the member's info still answers, with an emptied
  // account of status 0.
  expect(await shop.post('/api/cart/lists', { token })).toMatchObject({ code: -1 })
  expect(await shop.post('/api/member/info', { token })).toMatchObject({ data: { status: 0, mobile: '', balance: '0.00', point: 0 } })

  expect(await shop.post('/api/register/username', { username: 'user', mobile: '13800010001', password: 'abc123', ...await shop.captcha() })).toMatchObject({ code: 0 })
})

test('a refused application gives the reason and can be made again; one under review can be withdrawn', async () => {
  const token = await shop.logIn('user')
  await cancel('apply', token)
  await shop.dev('membercancel/decide', { account: 'user', decision: 'refuse', reason: '订单未完成' })
  expect(await cancel('info', token)).toMatchObject({ data: { status: -1, reason: '订单未完成' } })
  // A refused application can't be withdrawn, hence the first -1. Applying again replaces it, and
  // the new one, being under review, can be withdrawn, which leaves no application at all.
  expect([(await cancel('cancelApply', token)).code, (await cancel('apply', token)).code, (await cancel('cancelApply', token)).code]).toEqual([-1, 0, 0])
  expect((await cancel('info', token)).data).toBeNull()
})

test('an identity can\'t be changed once it is known, and is deleted with the account, like the photos of the identity card', async () => {
  const token = await shop.logIn('escort')
  await shop.dev('escort/gates', { real_name: 'missing' })
  // The latin1 encoding keeps \x89 as the single byte with which a PNG file starts; UTF-8 would
  // make two bytes of it.
  const images = `data:image/png;base64,${Buffer.from('\x89PNG card', 'latin1').toString('base64')}`
  const { data: { pic_path } } = await shop.post<{ pic_path: string }>('/api/upload/headimgBase64', { images })
  const identity = { auth_card_name: '沈知意', auth_card_no: '11010119900307001X', auth_card_front: pic_path }
  // Tells by the content type whether the uploaded photo is still served.
  const photoType = async () => (await fetch(`${shop.address}/${pic_path}`)).headers.get('content-type')
  // Only the front of the card is given here, so the request is refused; the next one adds the
  // back.
  expect(await shop.post('/api/member/memberAuth', { token, ...identity })).toMatchObject({ code: -1, message: '请上传身份证照片' })
  expect(await shop.post('/api/member/memberAuth', { token, ...identity, auth_card_back: pic_path })).toMatchObject({ code: 0 })
  // The same name and number with other photos are accepted, while another name is refused. The
  // first photo must still be served afterwards.
  const again = { token, ...identity, auth_card_front: 'upload/other.png', auth_card_back: 'upload/other.png' }
  expect(await shop.post('/api/member/memberAuth', again)).toMatchObject({ code: 0 })
  expect(await shop.post('/api/member/memberAuth', { ...again, auth_card_name: '林阿柚' })).toMatchObject({ code: -1 })
  expect(await photoType()).toBe('image/png')
  await cancel('apply', token)
  await shop.dev('membercancel/decide', { account: 'escort', decision: 'approve' })
  expect(await photoType()).not.toBe('image/png')
})
