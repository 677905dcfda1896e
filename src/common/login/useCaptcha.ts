import { reactive } from 'vue'
import type { ApiResponse } from '@/types/api'
import type { Captcha } from '@/types/login'
import { sendRequest } from '../request'

/** The picture captcha of a form. None is fetched while the shop doesn't want one. */
export function useCaptcha(isWanted = () => true) {
  const captcha = reactive({
    /** Empty until one has come. */
    id: '',
    img: '',
    /** What the member reads in the picture. */
    code: '',
    isWanted,
    refresh,
    attempt,
  })
  let newest = 0

  async function refresh(): Promise<void> {
    if (!isWanted()) return
    const request = ++newest
    const reply = await sendRequest<Captcha>({ url: '/api/captcha/captcha', data: { captcha_id: captcha.id }, async: false }).catch(() => undefined)
    if (!reply || reply.code < 0 || reply.data?.img === undefined || request !== newest) return
    captcha.id = reply.data.id
    captcha.img = reply.data.img.replaceAll('\r\n', '')
  }

  /**
   * Sends a form with the captcha's fields, while one is held. Each attempt uses a captcha up, so a new one follows
   * a refusal. Undefined when the shop could not be reached, of which the member has been told.
   */
  async function attempt<Data>(send: (fields: Record<string, string>) => Promise<ApiResponse<Data>>): Promise<ApiResponse<Data> | undefined> {
    const reply = await send(captcha.id ? { captcha_id: captcha.id, captcha_code: captcha.code } : {}).catch(() => undefined)
    if (!reply || reply.code < 0) void refresh()
    return reply
  }

  return captcha
}
