import { reactive, ref, shallowRef } from 'vue'
import { lost, tellWhy, type Accepted, type Refused, type Reply } from './ask'

/** What the shop says where it has no record. */
export type Missing = Accepted<unknown> | Refused

/**
 * The one record that a page shows. Each `load` asks for it anew; of several replies the newest counts, and what is
 * there stays until the next one has come. `missing` hears of a reply without a record, but not of an ended login or a
 * closed shop, which say nothing about it; by itself it tells the member why. While it leads away from the page, nothing else is said.
 */
export function useRecord<Data>(request: (renewed: boolean) => Promise<Reply<Data>>, missing: (reply: Missing) => void | Promise<void> = tellWhy) {
  const data = shallowRef<Data>()
  const loading = ref(false)
  /** Nothing has come of the last try. */
  const failed = ref(false)

  let newest = 0
  let present = Promise.resolve()
  /** One that is overtaken ends with the newest: whoever waits for it reads what the shop says now. */
  const load = () => present = follow()

  async function follow(): Promise<void> {
    const mine = ++newest
    loading.value = true
    const reply = await request(data.value !== undefined).catch(() => lost)
    if (mine !== newest) return present
    const arrived = Boolean(reply.data)
    if (arrived) data.value = reply.data
    const left = !arrived && (reply.outcome === 'accepted' || (reply.outcome === 'refused' && !reply.told)) && missing(reply)
    if (left) void left.then(ended)
    else ended()

    function ended(): void {
      if (mine !== newest) return
      failed.value = !arrived
      loading.value = false
    }
  }

  /** What is on its way is outdated: it would undo what the page has learnt by other means. */
  function drop(): void {
    newest++
    present = Promise.resolve()
    loading.value = false
  }

  return reactive({ data, loading, failed, load, drop })
}

export type RecordSource<Data> = Pick<ReturnType<typeof useRecord<Data>>, 'data' | 'loading' | 'failed' | 'load'>
