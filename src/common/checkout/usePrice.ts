/** What a checkout knows of its price: nothing yet, asked for, current, or that the newest question has brought none. */
import { computed, reactive, ref } from 'vue'
import { now } from '@/shell/phone/clock'
import { lost, type Reply } from '../ask'
import { useStage } from '../useStage'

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

  const questions = useStage()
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
    /** Promises the reply, unless another question has been asked since. */
    ask<Data>(request: () => Promise<Reply<Data>>): Promise<Reply<Data> | undefined> {
      settle('asked')
      return questions.begin(still => still(request().catch(() => lost)))
    },
  })
}
