/** What can be won in the zones, and on which terms. An escort brings a prize in the game of its zone. */
import type { LotteryAward } from '@/types/lottery'
import { games } from '../goodscategory/games'

export interface Award {
  award_id: number
  award_name: string
  award_image: string
  /** What the escort gets who brings the prize. */
  cents: number
}

export interface Zone {
  zone_id: number
  zone_name: string
  /** The game. */
  category_id: number
  /** Cents for a draw, and how many can be bought at once. */
  price: number
  tiers: number[]
  rules: string
  /** The eight fields of the wheel, of which some hold nothing. */
  wheel: (Award | undefined)[]
}

export const LOSS = '谢谢参与'

const award = (award_id: number, award_name: string, picture: string, yuan: number): Award =>
  ({ award_id, award_name, award_image: `upload/gift/${picture}.png`, cents: yuan * 100 })

const gameNamed = (name: string) => games.find(({ category_name }) => category_name === name)!.category_id

const rules = (price: string) => [
  `1. 每次抽奖消耗 ${price} 元储值余额，支付后不退。`,
  '2. 奖品在「我的奖品」中查看，可随时兑换。',
  '3. 兑换后由陪玩师傅在游戏内交付，请填写正确的游戏名称、编码和大区。',
].join('\n')

export const zones: Zone[] = [
  {
    zone_id: 1, zone_name: '峰境传说专区', category_id: gameNamed('峰境传说'), price: 200, tiers: [1, 5, 10], rules: rules('2.00'),
    wheel: [
      award(11, '王者头像框', 'crown', 6), undefined, award(12, '守护之戒', 'ring', 18), award(13, '星愿礼包', 'star', 3),
      undefined, award(14, '玫瑰回城特效', 'rose', 9), award(15, '云端城堡皮肤', 'castle', 68), undefined,
    ],
  },
  {
    zone_id: 2, zone_name: '星海远航专区', category_id: gameNamed('星海远航'), price: 990, tiers: [1, 3], rules: rules('9.90'),
    wheel: [
      award(21, '曙光号飞船', 'rocket', 128), undefined, award(22, '能量钻石礼盒', 'diamond', 15), award(23, '领航员小熊', 'bear', 25),
      undefined, award(24, '星际周年蛋糕', 'cake', 12), undefined, award(25, '陆行车涂装', 'car', 36),
    ],
  },
]

const shown = ({ award_id, award_name, award_image }: Award): LotteryAward => ({ award_id, award_name, award_image, award_type: 'goods' })

/** The first zone sends its wheel as it stands; the others only what can be won, with its place from 1. */
export const wheelOf = ({ zone_id, wheel }: Zone) => zone_id === 1
  ? { awards: wheel.map((award): LotteryAward => award ? shown(award) : { award_id: 0, award_name: LOSS, award_image: '', award_type: 'thanks' }) }
  : { award_list: wheel.flatMap((award, place) => award ? [{ ...shown(award), position: place + 1 }] : []) }
