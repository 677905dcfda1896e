/** Whether the amounts on a checkout's screen are those of the present choices. */
import { ref } from 'vue'
import { lost, type Reply } from '../ask'

export function useAmounts() {
  /** The newest request has brought no amounts. */
  const failed = ref(false)
  /** Why the shop has refused to calculate, in its own words. */
  const refusal = ref('')
  /** A request for new amounts is under way. */
  const waiting = ref(false)
  const current = ref(false)

  /** Counts the requests: only the reply to the newest one is used. */
  let turn = 0
  async function askInTurn<Data>(request: () => Promise<Reply<Data>>): Promise<Reply<Data> | undefined> {
    const mine = ++turn
    waiting.value = true
    current.value = false
    failed.value = false
    refusal.value = ''
    const reply = await request().catch(() => lost)
    if (mine !== turn) return
    waiting.value = false
    return reply
  }

  return { failed, refusal, waiting, current, askInTurn }
}
