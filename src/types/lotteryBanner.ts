import type { DiySwitch } from './diy'

/** Leads to the shop's lottery. */
export interface LotteryBanner {
  enable: DiySwitch
  /** A full address. */
  image: string
  /** A page, or an address on the web. */
  link?: string
}

export interface LotteryBannerEndpoints {
  '/lotterybanner/api/banner/info': { answer: LotteryBanner }
}
