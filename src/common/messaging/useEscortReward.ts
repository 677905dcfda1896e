import { onBeforeUnmount, onMounted, useTemplateRef } from 'vue'
import { onShow } from '@/shell/page'
import type { RewardRecord } from '@/types/reward'
import { onRewardReceived, resumeEscortRewardRemind } from './escortRewardRemind'

/** For pages of escorts: each tip plays on the page's `<RewardReceivedFx ref="rewardFx" />`, then the page hears of it. */
export function useEscortReward(received?: (tip: RewardRecord) => void): void {
  const rewardFx = useTemplateRef<{ show(tip: RewardRecord): void }>('rewardFx')
  let leave: (() => void) | undefined
  onShow(resumeEscortRewardRemind)
  onMounted(() => {
    leave = onRewardReceived(tip => {
      rewardFx.value?.show(tip)
      received?.(tip)
    })
  })
  onBeforeUnmount(() => leave?.())
}
