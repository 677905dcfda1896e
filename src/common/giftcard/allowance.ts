import type { MemberGiftcard } from '@/types/giftcard'

/** What a member may still do with a card of his. Once a friend has taken it, it is no longer his to use. */
export function allowanceOf({ status, is_allow_transfer, is_transfer }: Pick<MemberGiftcard, 'status' | 'is_allow_transfer' | 'is_transfer'>) {
  const use = status === 'to_use' && !is_transfer
  return { use, give: use && is_allow_transfer === 1 }
}
