/** Whether a checkout knows its price: not asked for yet, asked for, current, or failed to come. */
import { computed, reactive, ref, watch } from 'vue'
import { lost, type Reply } from '../ask'
import { useStage } from '../useStage'

type State = 'none' | 'asked' | 'current' | 'failed'

export function usePrice() {
  const state = ref<State>('none')
  /** Why the shop has refused to calculate, in its own words. */
  const refusal = ref('')

  function setState(next: State, why = ''): void {
    state.value = next
    refusal.value = why
  }

  const questions = useStage()
  return reactive({
    refusal, setState,
    /** The newest request has brought no amounts. */
    failed: computed(() => state.value === 'failed'),
    /** New amounts are on their way. */
    waiting: computed(() => state.value === 'asked'),
    /** The amounts are those of the present choices. */
    current: computed(() => state.value === 'current'),
    /** Promises that no amounts are on their way any more. */
    async settled(): Promise<void> {
      while (state.value === 'asked') await new Promise<void>(resolve => watch(state, () => resolve(), { once: true, flush: 'sync' }))
    },
    /** Promises the reply, unless another question has been asked since. */
    ask<Data>(request: () => Promise<Reply<Data>>): Promise<Reply<Data> | undefined> {
      setState('asked')
      return questions.begin(still => still(request().catch(() => lost)))
    },
  })
}
