/** The kinds of prizes: their pictures and words, and the page where a member finds a won prize. */
import type { Route } from '@/common/page/pageTable'
import type { GameWinRecord } from '@/types/game'

export type Prize = Partial<Pick<GameWinRecord, 'award_type' | 'point' | 'balance' | 'relate_name'>>

interface PrizeKind {
  picture: string
  words?: (prize: Prize) => string
  /** The page where the member finds the prize. */
  route?: Route
}

const kinds: Record<number, PrizeKind> = {
  1: { picture: 'point', words: ({ point }) => `${point}个积分`, route: '/pages_tool/member/point' },
  2: { picture: 'balance', words: ({ balance }) => `${balance}元红包`, route: '/pages_tool/member/balance_detail' },
  3: { picture: 'coupon', words: ({ relate_name }) => `优惠券“${relate_name}”`, route: '/pages_tool/member/coupon' },
  4: { picture: 'gift' },
}

export const prizeKind = ({ award_type }: Prize): Partial<PrizeKind> => kinds[Number(award_type)] ?? {}
