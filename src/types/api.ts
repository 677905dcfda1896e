/** The envelope of every reply of the shop server. */
export interface ApiResponse<T = unknown> {
  /** 0 or more is success; -3 the shop is closed; -10009 and -10010 the login is no longer valid. */
  code: number
  message: string
  data: T
  /** A login token that replaces the present one at once. */
  refreshtoken?: string
  /** The server's clock, in seconds. */
  timestamp?: number
}

/** No fields beside those of every request. An endpoint that declares them as `asked` is a POST all the same. */
export type NoFields = Record<never, never>

/** Which page of a list is asked for, from 1. */
export interface PageFields {
  page?: number
  page_size?: number
}
