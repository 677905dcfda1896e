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
