import { reactive } from 'vue'
import { ask, type Reply } from '../ask'
import { useReconnection } from '../useReconnection'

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
  /** The captcha on the screen is used up, or none has come yet. */
  let missing = false

  async function refresh(): Promise<void> {
    if (!isWanted()) return
    const request = ++newest
    missing = true
    const { data: fresh } = await ask('/api/captcha/captcha', { captcha_id: captcha.id })
    if (fresh?.img === undefined || request !== newest) return
    missing = false
    captcha.id = String(fresh.id)
    captcha.code = ''
    captcha.img = fresh.img.replaceAll('\r\n', '')
  }

  useReconnection(() => missing && void refresh())

  /**
   * Sends a form with the captcha's fields, while one is held. Each attempt uses a captcha up, so a new one follows
   * a refusal.
   */
  async function attempt<Data>(send: (fields: Record<string, string>) => Promise<Reply<Data>>): Promise<Reply<Data>> {
    const reply = await send(captcha.id ? { captcha_id: captcha.id, captcha_code: captcha.code } : {})
    if (reply.outcome !== 'accepted') void refresh()
    return reply
  }

  return captcha
}
