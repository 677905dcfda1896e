/** Binding a mobile number, and setting the login and payment passwords. */
import type { CaptchaAnswer, SmsAnswer } from './login'

export interface SecurityEndpoints {
  /** Sends a code to the number that is to be bound. */
  '/api/member/bindmobliecode': { asked: CaptchaAnswer & { mobile: string }, answer: { key?: string } }
  '/api/member/modifymobile': { asked: CaptchaAnswer & SmsAnswer & { mobile: string }, answer: null }
  /** Takes the data that the phone's platform has signed, unchanged. */
  '/api/member/mobileauth': { asked: Record<string, string | undefined>, answer: null }
  /** Sends a code to the number that the member has bound; `paypwdcode` below does the same for the payment password. */
  '/api/member/pwdmobliecode': { asked: CaptchaAnswer, answer: { key?: string } }
  /** Wants the old password or, from a member without one, a code. */
  '/api/member/modifypassword': { asked: SmsAnswer & { new_password: string, old_password: string }, answer: null }
  '/api/member/paypwdcode': { answer: { key: string } }
  '/api/member/verifypaypwdcode': { asked: SmsAnswer, answer: null }
  '/api/member/modifypaypassword': { asked: SmsAnswer & { password: string }, answer: null }
}
