/** Passwords, and the mobile number by which members prove who they are. */
import { control, glance } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { checkCaptchaFor } from '../captcha/captchas'
import { mustBeStrong } from '../register/rules'
import { platformNumber } from '../tripartite/platformAccounts'
import { checkCode, compareCode, sendCode } from '../tripartite/smsCodes'
import { accountNamed, memberByMobile, memberById, type Account } from './members'

/** The passwords for payments from the balance, by member id. */
const payments = remember(() => ({ passwords: new Map<number, string>() }))

const numberOf = ({ mobile }: Account) => mobile || refuse('请先绑定手机号')

/** Refuses a number that another member has. Members may bind their own again, as from a phone that doesn't know of it yet. */
function mustBeFree(mobile: string, { member_id }: Account) {
  const owner = memberByMobile(mobile)
  if (owner && owner.member_id !== member_id) refuse('该手机号已被其他账号绑定')
}

shop.forMember('/api/member/bindmobliecode', (form, member) => {
  checkCaptchaFor(form, form.text('mobile'))
  mustBeFree(form.text('mobile'), member)
  return sendCode(form.text('mobile'))
})

// The captcha in this request was for sending the code. Here the code is the proof.
shop.forMember('/api/member/modifymobile', (form, member) => {
  mustBeFree(form.text('mobile'), member)
  checkCode(form, form.text('mobile'))
  member.mobile = form.text('mobile')
})

shop.forMember('/api/member/mobileauth', (form, member) => {
  const mobile = platformNumber(form)
  mustBeFree(mobile, member)
  member.mobile = mobile
})

shop.forMember('/api/member/pwdmobliecode', (form, member) => {
  checkCaptchaFor(form, numberOf(member))
  return sendCode(member.mobile)
})

shop.forMember('/api/member/modifypassword', (form, member) => {
  mustBeStrong(form.text('new_password'))
  if (!member.password) checkCode(form, numberOf(member))
  else if (form.text('old_password') !== member.password) refuse('当前密码错误')
  member.password = form.text('new_password')
})

shop.forMember('/api/member/paypwdcode', (_, member) => sendCode(numberOf(member)))

shop.forMember('/api/member/verifypaypwdcode', (form, member) => compareCode(form, numberOf(member)))

shop.forMember('/api/member/modifypaypassword', (form, member) => {
  if (!/^\d{6}$/.test(form.text('password'))) refuse('请输入6位数字支付密码')
  checkCode(form, numberOf(member))
  payments.passwords.set(member.member_id, form.text('password'))
})

glance('member/paypasswords', 'Members who have set a password for payments from the balance.', () =>
  [...payments.passwords.keys()].map(id => memberById(id)?.username))

control('member/password', 'Gives an account another login password; an empty one removes it.', { account: 'user', password: '' }, ({ account, password }) => {
  accountNamed(account).password = password
})
