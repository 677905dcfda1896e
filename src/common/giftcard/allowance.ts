import type { MemberGiftcard } from '@/types/giftcard'

/** Tells what a member may still do with a gift card. Once a friend has taken it, only the friend can use it. */
export function allowanceOf({ status, is_allow_transfer, is_transfer }: Pick<MemberGiftcard, 'status' | 'is_allow_transfer' | 'is_transfer'>) {
  const use = status === 'to_use' && !is_transfer
  return { use, give: use && is_allow_transfer === 1 }
}
