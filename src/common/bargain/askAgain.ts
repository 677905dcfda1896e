import { replyTo, sendRequest } from '../request'

/** The shop does these once, however often it is asked to: whose answer got lost asks again. */
export async function askAgain<P extends '/bargain/api/bargain/launch' | '/bargain/api/bargain/bargain'>(url: P, id: number) {
  const once = (quiet: boolean) => replyTo(sendRequest<P>({ url, data: { id }, async: false, quiet } as never))
  return await once(true) ?? once(false)
}
