import type { Flag } from './member'

export interface Captcha {
  id: string
  /** Image source; may hold line breaks. */
  img: string
}

export interface LoginReply {
  token: string
  /** 1 when this login has created the member. */
  is_register?: Flag
}

/** What the phone's platform tells of the member's account there, with what he has added himself. */
export interface PlatformAccount {
  weapp_openid?: string
  nickName?: string
  /** Image path on the shop server. */
  avatarUrl?: string
  [credential: string]: string | undefined
}
