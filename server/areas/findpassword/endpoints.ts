import { checkCaptcha } from '../captcha/captchas'
import { memberByMobile } from '../member/members'
import { checkCode, sendCode } from '../tripartite/smsCodes'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'

/** Captchas that were answered rightly: they stay good for further codes to the same number. */
const answered = remember(() => ({ for: new Map<string, string>() }))

shop.forAnyone('/api/findpassword/mobilecode', form => {
  const [id, mobile] = [form.text('captcha_id'), form.text('mobile')]
  if (answered.for.get(id) !== mobile) checkCaptcha(form)
  answered.for.set(id, mobile)
  if (!memberByMobile(mobile)) refuse('该手机号未注册')
  return sendCode(mobile)
})

shop.forAnyone('/api/findpassword/mobile', form => {
  const member = memberByMobile(form.text('mobile')) ?? refuse('该手机号未注册')
  if (form.text('password').length < 6) refuse('密码长度不能小于6位')
  checkCode(form, member.mobile)
  member.password = form.text('password')
})
