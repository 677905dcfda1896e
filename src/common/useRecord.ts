import { reactive, ref, shallowRef } from 'vue'
import { lost, tellWhy, type Accepted, type Refused, type Reply } from './ask'
import { NO_DATA } from './toast'

/** The shop's reply when it has no record. */
export type Missing = Accepted<unknown> | Refused

/** The reply with a message that can be told as it is. */
const worded = (reply: Missing): Missing => reply.outcome === 'accepted' && !reply.message ? { ...reply, message: NO_DATA } : reply

/** Tells the member why the shop has refused. If there is just no record, the page says so itself. */
const tellRefusal = (reply: Missing) => reply.outcome === 'refused' ? tellWhy(reply) : undefined

/**
 * The one record that a page shows. Each `load` asks for it anew; of several replies the newest counts, and the present data
 * stays until the next has come. `missing` is called for a reply without a record, but not for an ended login or a closed shop;
 * by default it tells the member of a refusal. If it promises to lead away from the page, `loading` lasts until then.
 */
export function useRecord<Data>(
  request: (renewed: boolean) => Promise<Reply<Data | null | undefined>>, missing: (reply: Missing) => void | Promise<void> = tellRefusal,
) {
  const data = shallowRef<Data>()
  const loading = ref(false)
  /** The last `load` has brought no record. */
  const failed = ref(false)
  /** The shop's reply to that `load`, if it has answered without a record. */
  const instead = shallowRef<Missing>()

  let newest = 0
  let present: Promise<Reply | undefined> = Promise.resolve(undefined)
  /** A load that is overtaken by a newer one ends together with that, so its caller finds the newest data. */
  const renew = () => present = follow()

  async function follow(): Promise<Reply | undefined> {
    const mine = ++newest
    loading.value = true
    const reply = await request(data.value !== undefined).catch(() => lost)
    if (mine !== newest) return present
    const arrived = Boolean(reply.data)
    if (reply.data) data.value = reply.data
    instead.value = arrived || reply.outcome === 'lost' || (reply.outcome === 'refused' && reply.told) ? undefined : reply
    const left = instead.value && missing(worded(instead.value))
    if (left) void left.then(ended)
    else ended()
    return reply

    function ended(): void {
      if (mine !== newest) return
      failed.value = !arrived
      loading.value = false
    }
  }

  /** Ignores the reply that is on its way: it would undo what the page has learnt by other means. */
  function drop(): void {
    newest++
    present = Promise.resolve(undefined)
    loading.value = false
  }

  return reactive({
    data, loading, failed, instead, drop,
    async load(): Promise<void> {
      await renew()
    },
    /** The same as `load`, for callers that need the shop's reply. */
    renew,
  })
}

type RecordState<Data> = ReturnType<typeof useRecord<Data>>
export type RecordSource<Data> = Pick<RecordState<Data>, 'data' | 'loading' | 'failed' | 'load'> & Partial<Pick<RecordState<Data>, 'instead'>>
