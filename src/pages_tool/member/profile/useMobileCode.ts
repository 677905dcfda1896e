import { reactive } from 'vue'
import type { Reply } from '@/common/ask'
import { lang } from '@/common/lang'
import { useCaptcha } from '@/common/login/useCaptcha'
import { useSmsCode } from '@/common/login/useSmsCode'
import { showToast } from '@/common/toast'
import { checkAloud, type Rule } from '@/common/values/validate'
import { onHide } from '@/shell/page'
import { getStorage, setStorage } from '@/shell/phone/storage'
import type { CaptchaAnswer } from '@/types/login'

type Request = (captcha: Required<CaptchaAnswer>) => Promise<Reply<{ key?: string } | null>>

/** The rules for captcha and code, for the forms that ask for them. */
export const codeRules = (): Rule[] => [
  { name: 'mobileVercode', checkType: 'required', errorMsg: lang('confirmCodeInput') },
  { name: 'mobileDynacode', checkType: 'required', errorMsg: lang('animateCodeInput') },
]

/**
 * Sends a text message code once a captcha is solved. Its key is kept under `keyName`, so that the code is still valid when the form is opened again.
 */
export function useMobileCode(keyName: 'mobile_key' | 'password_mobile_key', request: Request, rules = () => [] as Rule[], record = () => ({})) {
  const captcha = useCaptcha()
  void captcha.refresh()
  const sms = useSmsCode()
  onHide(sms.reset)

  const code = reactive({
    captcha, sms,
    mobileDynacode: '',
    send,
    /** The fields that `codeRules` check. */
    typed: () => ({ mobileVercode: captcha.code, mobileDynacode: code.mobileDynacode }),
    /** The fields that prove the number to the shop when the form is sent. */
    proof: () => ({ code: code.mobileDynacode, key: getStorage(keyName) ?? '' }),
  })

  async function send(): Promise<void> {
    if (!checkAloud({ ...record(), ...code.typed() }, [...rules(), codeRules()[0]!])) return
    if (sms.waiting) return showToast({ title: '请勿重复点击' })
    const key = await sms.send(() => request({ captcha_id: captcha.id, captcha_code: captcha.code }))
    if (key) setStorage(keyName, key)
    else void captcha.refresh()
  }

  return code
}

export type MobileCode = ReturnType<typeof useMobileCode>
