/** Members who come by their platform account and prove a mobile number. */
import { asksForCaptcha, checkCaptcha } from '../captcha/captchas'
import { logInByMobile, platformNumber } from './platformAccounts'
import { shop } from '../../desk/shop'
import { checkCode, sendCode } from './smsCodes'

shop.forAnyone('/api/tripartite/mobileCode', form => {
  if (asksForCaptcha()) checkCaptcha(form)
  return sendCode(form.text('mobile'))
})

// The captcha that comes along was used up when the code was sent; the code is the proof.
shop.forAnyone('/api/tripartite/mobile', form => {
  checkCode(form, form.text('mobile'))
  return logInByMobile(form, form.text('mobile'))
})

shop.forAnyone('/api/tripartite/getPhoneNumber', form => ({ mobile: platformNumber(form) }))

shop.forAnyone('/api/tripartite/mobileAuth', form => logInByMobile(form, platformNumber(form)))
