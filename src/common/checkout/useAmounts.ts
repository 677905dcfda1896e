/** Whether the amounts on a checkout's screen are those of the present choices. */
import { ref } from 'vue'
import { lost, type Reply } from '../ask'

export function useAmounts() {
  /** The newest request has brought none. */
  const failed = ref(false)
  /** Why, in the shop's words. */
  const refusal = ref('')
  /** A request whose answer changes them is out. */
  const waiting = ref(false)
  const current = ref(false)

  /** Whoever asks anew wants to hear of nothing before. */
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
