/** What a checkout knows of its price: nothing yet, asked for, current, or that the newest question has brought none. */
import { computed, reactive, ref } from 'vue'
import { now } from '@/shell/phone/clock'
import { lost, type Reply } from '../ask'

type State = 'none' | 'asked' | 'current' | 'failed'

/** Milliseconds for which amounts are taken to be up to date. */
const FRESH = 5000

export function usePrice() {
  const state = ref<State>('none')
  /** Why the shop has refused to calculate, in its own words. */
  const refusal = ref('')
  let since = 0

  function settle(next: State, why = ''): void {
    state.value = next
    refusal.value = why
  }

  /** Counts the questions: only the reply to the newest one is used. */
  let turn = 0
  return reactive({
    refusal, settle,
    /** The newest request has brought no amounts. */
    failed: computed(() => state.value === 'failed'),
    /** New amounts are on their way. */
    waiting: computed(() => state.value === 'asked'),
    /** The amounts are those of the present choices. */
    current: computed(() => state.value === 'current'),
    /** New amounts have come. */
    renew(): void {
      settle('current')
      since = now()
    },
    isFresh: () => state.value === 'current' && now() - since < FRESH,
    async ask<Data>(request: () => Promise<Reply<Data>>): Promise<Reply<Data> | undefined> {
      const mine = ++turn
      settle('asked')
      const reply = await request().catch(() => lost)
      return mine === turn ? reply : undefined
    },
  })
}
