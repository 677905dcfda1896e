import type { RegisterConfig } from './site'
import type { Flag, MoneyText, Word } from './member'

export interface Captcha {
  id: number | string
  /** Image source; may hold line breaks. */
  img: string
}

export interface LoginReply {
  token: string
  /** 1 when this login has created the member. */
  is_register?: Flag
}

/** The member's account on the phone's platform, with the name and picture that the member has chosen. */
export interface PlatformAccount {
  weapp_openid?: string
  nickName?: string
  /** Image path on the shop server. */
  avatarUrl?: string
  [credential: string]: string | undefined
}

export interface CaptchaAnswer {
  captcha_id?: string
  captcha_code?: string
}

/** The code that was sent by text message, and the key that came back for it. */
export interface SmsAnswer {
  mobile?: string
  key?: string
  code?: string
}

/** Rewards for a new member. */
export interface RegisterReward {
  point: number
  growth: number
  balance: MoneyText
  coupon_list?: { coupon_name: string, type: Word, discount?: number | string, money?: MoneyText, at_least: MoneyText }[]
}

interface Invited {
  source_member?: string
}

/** A platform account as the shop gets it, with its credentials unchanged. */
interface PlatformFields extends PlatformAccount, Invited {
  nickname?: string
  headimg?: string
}

export interface LoginEndpoints {
  '/api/captcha/captcha': { asked: { captcha_id: string }, answer: Captcha }
  '/api/login/login': { asked: CaptchaAnswer & { username: string, password: string }, answer: LoginReply }
  '/api/login/auth': { asked: PlatformFields, answer: LoginReply }
  '/api/login/authonlylogin': { asked: PlatformFields, answer: LoginReply }
  '/api/register/config': { answer: { value?: RegisterConfig } }
  /** Rich text. */
  '/api/register/aggrement': { answer: { title: string, content: string } }
  '/api/register/username': { asked: CaptchaAnswer & Invited & { mobile: string, username: string, password: string }, answer: LoginReply }
  '/memberregister/api/Config/Config': { answer: { is_use: Flag, value?: RegisterReward } }
  /** Accepts a number that no account has, and refuses one that an account has. */
  '/api/member/checkmobile': { asked: { mobile: string }, answer: null }
  '/api/findpassword/mobilecode': { asked: CaptchaAnswer & { mobile: string }, answer: { key?: string } }
  '/api/findpassword/mobile': { asked: SmsAnswer & { password: string }, answer: null }
  '/api/tripartite/mobileCode': { asked: CaptchaAnswer & { mobile: string }, answer: { key: string } }
  '/api/tripartite/mobile': { asked: PlatformFields & CaptchaAnswer & SmsAnswer, answer: LoginReply }
  '/api/tripartite/getPhoneNumber': { asked: PlatformFields, answer: { mobile: string } }
  '/api/tripartite/mobileAuth': { asked: PlatformFields, answer: LoginReply }
}
