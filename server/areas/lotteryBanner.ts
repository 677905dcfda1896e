/** Invites to the shop's lottery. */
import type { LotteryBanner } from '@/types/lotteryBanner'
import { shop } from '../shop'

shop.forAnyone('/lotterybanner/api/banner/info', (): LotteryBanner => ({
  enable: 1, image: '/upload/adv/prize-gift-750x150.jpg', link: '/pages_tool/lottery/index',
}))
