/** Logins by a platform account together with a mobile number. */
import { asksForCaptcha, checkCaptcha } from '../captcha/captchas'
import { logInByMobile, platformNumber } from './platformAccounts'
import { shop } from '../../desk/shop'
import { checkCode, sendCode } from './smsCodes'

shop.forAnyone('/api/tripartite/mobileCode', form => {
  if (asksForCaptcha()) checkCaptcha(form)
  return sendCode(form.text('mobile'))
})

// The captcha in this request was used up when the code was sent. Here the code is the proof.
shop.forAnyone('/api/tripartite/mobile', form => {
  checkCode(form, form.text('mobile'))
  return logInByMobile(form, form.text('mobile'))
})

shop.forAnyone('/api/tripartite/getPhoneNumber', form => ({ mobile: platformNumber(form) }))

shop.forAnyone('/api/tripartite/mobileAuth', form => logInByMobile(form, platformNumber(form)))
