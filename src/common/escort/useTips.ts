import { watchEffect, type Ref } from 'vue'
import { onShow, useInSight } from '@/shell/page'
import type { RewardRecord } from '@/types/reward'
import { onRewardReceived, resumeEscortRewardRemind } from './tips'

/** For pages of escorts: each tip plays on the page's `RewardReceivedFx`, then the page hears of it. */
export function useTips(rewardFx: Readonly<Ref<{ show(tip: RewardRecord): void } | null | undefined>>, received?: (tip: RewardRecord) => void): void {
  const inSight = useInSight()
  onShow(resumeEscortRewardRemind)
  // Tips that come while nobody sees this page wait for a page that is seen.
  watchEffect(onCleanup => {
    if (inSight.value) onCleanup(onRewardReceived(tip => {
      rewardFx.value?.show(tip)
      received?.(tip)
    }))
  })
}
