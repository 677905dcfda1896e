// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { loadPageTexts } from '@/common/lang'
import { goBack, redirectTo } from '@/common/page/navigation'
import { store } from '@/store/state'
import { placeOnPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { Member } from '@/types/member'
import EditPage from './info_edit.vue'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), goBack: vi.fn(), redirectTo: vi.fn() }))

const route = 'pages_tool/member/info_edit'
const member = { username: 'xiaoman', is_edit_username: 1, nickname: '小满', realname: '', mobile: '13800010001', password: 1 } as const
let shop: ScriptedShop
beforeAll(() => loadPageTexts(route))
beforeEach(() => {
  vi.clearAllMocks()
  shop = scriptShop()
  shop.answers['/api/captcha/captcha'] = () => ({ id: 'c', img: 'data:,' })
  shop.answers['/api/address/lists'] = () => []
  shop.answers['/api/register/config'] = () => ({ value: { pwd_len: 6, pwd_complexity: 'letter,symbol' } })
})

async function fillIn(query: Record<string, string>, typed: Record<string, string>, known: Partial<Member> = {}) {
  logIn(1, { ...member, ...known })
  const opened = placeOnPage(EditPage, {}, { route, query })
  await flushPromises()
  for (const [field, text] of Object.entries(typed)) await opened.view.get(`[name=${field}]`).setValue(text)
  const save = async () => {
    await opened.view.get('form').trigger('submit')
    await flushPromises()
  }
  await save()
  return { ...opened, save }
}

const formCloses = () => vi.waitFor(() => expect(goBack).toHaveBeenCalledTimes(1))
const sent = () => shop.asked.filter(({ path }) => path.includes('modify')).length

test.each<[string, Record<string, string>, string, Partial<Member>?]>([
  ['username', { username: 'xiaoman' }, '与原用户名一致，无需修改'],
  ['name', { nickname: ' ' }, '昵称不能为空'],
  ['realName', { realname: '' }, '真实姓名不能为空'],
  ['birthday', {}, '请选择生日'],
  ['address', {}, '请选择所在地区'],
  ['password', { currentPassword: 'old#abc', newPassword: 'a#123' }, '新密码长度不能小于6位'],
  ['password', { currentPassword: 'old#abc', newPassword: 'abc1234' }, '密码需包含小写字母、特殊字符'],
  ['password', { currentPassword: 'old#abc', newPassword: 'old#abc' }, '新密码不能与原密码相同'],
  ['password', { currentPassword: 'old#abc', newPassword: 'new#abc', confirmPassword: 'x' }, '两次密码不一致'],
  ['password', { newPassword: 'new#abc' }, '请输入验证码', { password: 0 }],
  ['mobile', { mobile: '13800010001', mobileVercode: '1234', mobileDynacode: '1234' }, '与原手机号一致，无需修改'],
])('the form "%s" with %o isn\'t sent: "%s"', async (action, typed, message, known) => {
  await fillIn({ action }, typed, known)
  expect([shop.toasts, sent()]).toEqual([[message], 0])
})

test('an accepted change is in the record that all pages share, and the form closes', async () => {
  shop.answers['/api/member/modifyusername'] = () => null
  await fillIn({ action: 'username' }, { username: 'xiaoman2' })
  expect(store.memberInfo).toMatchObject({ username: 'xiaoman2', is_edit_username: 0 })
  expect(shop.toasts).toEqual(['修改成功'])
  await formCloses()
})

test('a refused change leaves the typed text; after a lost answer the member\'s record tells whether the change was saved', async () => {
  shop.answers['/api/member/modifynickname'] = () => refuse('昵称含有敏感词')
  const { view, save, show } = await fillIn({ action: 'name' }, { nickname: '小满满' })
  show()
  expect([shop.toasts, view.get<HTMLInputElement>('[name=nickname]').element.value]).toEqual([['昵称含有敏感词'], '小满满'])
  delete shop.answers['/api/member/modifynickname']
  shop.answers['/api/member/info'] = () => ({ ...member, status: 1, nickname: '小满' })
  shop.toasts.length = 0
  await save()
  expect(goBack).not.toHaveBeenCalled()
  shop.answers['/api/member/info'] = () => ({ ...member, status: 1, nickname: '小满满' })
  await save()
  expect(shop.toasts).toEqual(['网络异常，请稍后再试', '修改成功'])
  await formCloses()
})

test('a member who binds a number for a payment password is led on to that password', async () => {
  shop.answers['/api/member/modifymobile'] = () => null
  const back = '/pages_promotion/presale/payment?id=3'
  await fillIn({ action: 'mobile', back }, { mobile: '13900000000', mobileVercode: '1234', mobileDynacode: '5678' })
  expect(shop.sent('/api/member/modifymobile')).toMatchObject([{ mobile: '13900000000', captcha_id: 'c', captcha_code: '1234', code: '5678' }])
  await vi.waitFor(() => expect(redirectTo).toHaveBeenCalledWith('/pages_tool/member/pay_password', { back: encodeURIComponent(back) }, 'redirectTo'))
})

test.each([[false, ['手动绑定']], [true, ['一键授权绑定', '手动绑定']]])('a phone that can confirm its number (%s) offers %o', async (vouches, ways) => {
  const proof = { errMsg: 'getPhoneNumber:ok', encryptedData: 'signed' }
  Object.assign(globalThis.shellScript!, { vouchesForNumber: () => vouches, getPhoneNumber: async () => proof })
  shop.answers['/api/member/mobileauth'] = () => null
  shop.answers['/api/member/info'] = () => ({ ...member, status: 1, mobile: '13900000000' })
  logIn(1, { ...member, mobile: '' })
  const { view } = placeOnPage(EditPage, {}, { route, query: { action: 'bind_mobile' } })
  const buttons = view.findAll('button')
  expect(buttons.map(button => button.text())).toEqual(ways)
  await buttons[0]!.trigger('click')
  if (!vouches) return expect(view.find('[name=mobile]').exists()).toBe(true)
  await formCloses()
  expect([shop.sent('/api/member/mobileauth')[0], store.memberInfo?.mobile]).toMatchObject([proof, '13900000000'])
})

test.each([[{}, '小满'], [{ action: 'constructor' }, '小满'], [{ action: 'password' }, '请先绑定手机再执行该操作']])('a link with %o opens a page that says "%s"', async (query, text) => {
  logIn(1, { ...member, mobile: '', password: 0 })
  expect(placeOnPage(EditPage, {}, { route, query }).view.text()).toContain(text)
})
