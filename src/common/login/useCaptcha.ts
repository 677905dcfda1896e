import { reactive } from 'vue'
import { ask, type Reply } from '../ask'
import { useReconnection } from '../useReconnection'
import { useStage } from '../useStage'

/** The picture captcha of a form. None is fetched while the shop doesn't want one. */
export function useCaptcha(isWanted = () => true) {
  const stage = useStage()
  /** The captcha on the screen is used up, or none has come yet. */
  let missing = false

  const refresh = () => stage.begin(async still => {
    if (!isWanted()) return
    missing = true
    const { data: fresh } = await still(ask('/api/captcha/captcha', { captcha_id: captcha.id }))
    if (fresh?.img === undefined) return
    missing = false
    captcha.id = String(fresh.id)
    captcha.code = ''
    captcha.img = fresh.img.replaceAll('\r\n', '')
  })

  const captcha = reactive({
    /** Empty until one has come. */
    id: '',
    img: '',
    /** The characters that the member reads in the picture. */
    code: '',
    isWanted,
    refresh,
    attempt,
  })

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
