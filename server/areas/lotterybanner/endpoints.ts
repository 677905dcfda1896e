/** Invites to the shop's lottery. */
import type { LotteryBanner } from '@/types/lotteryBanner'
import { shop } from '../../desk/shop'

shop.forAnyone('/lotterybanner/api/banner/info', ({ host }): LotteryBanner => ({
  // A full address: the client shows it unchanged, and may run on another server.
  enable: 1, image: `http://${host}/upload/adv/prize-gift-750x150.jpg`, link: '/pages_tool/lottery/index',
}))
