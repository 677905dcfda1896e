import { newCaptcha } from './captchas'
import { shop } from '../../desk/shop'

shop.forAnyone('/api/captcha/captcha', form => newCaptcha(form.text('captcha_id')))
