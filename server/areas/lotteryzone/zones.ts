/** The zones of the lottery, with their prizes and prices. An escort hands over a prize in the game of its zone. */
import type { LotteryAward } from '@/types/lottery'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { games } from '../goodscategory/games'

export interface Award {
  award_id: number
  award_name: string
  award_image: string
  /** The pay of the escort who brings the prize. */
  cents: number
  /** How many of a thousand draws bring it. */
  chance: number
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

const award = (award_id: number, award_name: string, picture: string, yuan: number, chance: number): Award =>
  ({ award_id, award_name, award_image: `upload/gift/${picture}.png`, cents: yuan * 100, chance })

const gameNamed = (name: string) => games.find(({ category_name }) => category_name === name)!.category_id

/** The rules of a zone. They name the odds, since draws cost money. */
function rulesOf({ price, wheel }: Pick<Zone, 'price' | 'wheel'>): string {
  const awards = wheel.filter(award => award !== undefined)
  const odds = [...awards, { award_name: LOSS, chance: 1000 - awards.reduce((sum, { chance }) => sum + chance, 0) }]
  return [
    `1. 每次抽奖消耗 ${moneyText(price)} 元储值余额，支付后不退。`,
    '2. 奖品在「我的奖品」中查看，可随时兑换。',
    '3. 兑换后由陪玩师傅在游戏内交付，请填写正确的游戏名称、编码和大区。',
    `4. 每次抽奖的概率：${odds.map(({ award_name, chance }) => `${award_name} ${chance / 10}%`).join('、')}。`,
  ].join('\n')
}

const zone = (known: Omit<Zone, 'rules'>): Zone => ({ ...known, rules: rulesOf(known) })

const usual = [
  zone({
    zone_id: 1, zone_name: '峰境传说专区', category_id: gameNamed('峰境传说'), price: 200, tiers: [1, 5, 10],
    wheel: [
      award(11, '王者头像框', 'crown', 6, 80), undefined, award(12, '守护之戒', 'ring', 18, 10), award(13, '星愿礼包', 'star', 3, 180),
      undefined, award(14, '玫瑰回城特效', 'rose', 9, 30), award(15, '云端城堡皮肤', 'castle', 68, 3), undefined,
    ],
  }),
  zone({
    zone_id: 2, zone_name: '星海远航专区', category_id: gameNamed('星海远航'), price: 990, tiers: [1, 3],
    wheel: [
      award(21, '曙光号飞船', 'rocket', 128, 5), undefined, award(22, '能量钻石礼盒', 'diamond', 15, 100), award(23, '领航员小熊', 'bear', 25, 50),
      undefined, award(24, '星际周年蛋糕', 'cake', 12, 150), undefined, award(25, '陆行车涂装', 'car', 36, 30),
    ],
  }),
]

export const zones: Zone[] = remember(() => [...usual])

control('lottery/price', 'Sets the price of a draw in a zone, in yuan.', { zone_id: 1, price: 20 }, ({ zone_id, price }) => {
  const place = zones.findIndex(known => known.zone_id === zone_id)
  zones[place] = zone({ ...zones[place] ?? refuse(`There is no zone ${zone_id}.`), price: Math.round(price * 100) })
})

const shown = ({ award_id, award_name, award_image }: Award): LotteryAward => ({ award_id, award_name, award_image, award_type: 'goods' })

/** The first zone sends its whole wheel. The others send only their prizes, with their places counted from 1. */
export const wheelOf = ({ zone_id, wheel }: Zone) => zone_id === 1
  ? { awards: wheel.map((award): LotteryAward => award ? shown(award) : { award_id: 0, award_name: LOSS, award_image: '', award_type: 'thanks' }) }
  : { award_list: wheel.flatMap((award, place) => award ? [{ ...shown(award), position: place + 1 }] : []) }
