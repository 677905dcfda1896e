import { checkCaptchaFor } from '../captcha/captchas'
import { memberByMobile } from '../member/members'
import { mustBeStrong } from '../register/rules'
import { checkCode, sendCode } from '../tripartite/smsCodes'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'

shop.forAnyone('/api/findpassword/mobilecode', form => {
  checkCaptchaFor(form, form.text('mobile'))
  return sendCode((memberByMobile(form.text('mobile')) ?? refuse('该手机号未注册')).mobile)
})

shop.forAnyone('/api/findpassword/mobile', form => {
  const member = memberByMobile(form.text('mobile')) ?? refuse('该手机号未注册')
  mustBeStrong(form.text('password'))
  checkCode(form, member.mobile)
  member.password = form.text('password')
})
