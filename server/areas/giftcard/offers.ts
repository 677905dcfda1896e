/** Gift cards on sale, and the money or goods that each holds. */
import type { Giftcard, GiftcardCategory } from '@/types/giftcard'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { storyHtml } from '../../desk/story'
import { imageOf, nameOf, wareById } from '../goods/catalogue'

interface Terms {
  card_name: string
  /** Cents. */
  price: number
  /** Pictures of the card. The buyer chooses one of them, unless `fixedFace` is set. */
  faces: string[]
  /**
   * Makes `mediaOf` return no choices, so the card has its first face.
   */
  fixedFace?: boolean
  /** Cents for the balance, pieces by SKU, or a number of pieces that the member chooses. */
  holds: { cents: number } | { pieces: Record<number, number> } | { pick: number, of: number[] }
  /** Days; 0 never ends. */
  valid: number
  /**
   * When set, the card can't be made a gift, and its record tells the page so with
   * `is_allow_transfer` 0.
   */
  keptBy?: 'buyer'
  instruction?: string
  desc?: string[]
}

/**
 * The terms plus what an offer needs once it is on the shelf: its id, taken from its key in
 * `shelves`, and whether it is sold.
 */
export type Offer = Terms & { giftcard_id: number, on_sale: boolean }

/**
 * The starting stock, by category. The keys of `cards` become the offers' ids and must be unique
 * across categories, because `offerWith` looks through all of them together. Prices are in cents:
 * `95_00` is 95 yuan. Each card needs at least one face, as `coverOf` takes the first.
 */
const shelves: { category_name: string, font_color: string, cards: Record<number, Terms> }[] = [
  {
    category_name: '生日祝福', font_color: '#c2344e',
    cards: {
      1: {
        card_name: '生日快乐储值卡', price: 95_00, holds: { cents: 100_00 }, valid: 0, faces: ['birthday-cake', 'rose', 'party-star'],
        desc: ['100 元面值，现在只要 95 元。', '收到的人点一下“立即使用”，钱就到余额里，买东西、下单陪玩都能用。'],
      },
      2: {
        card_name: '三件心意任选卡', price: 129_00, holds: { pick: 3, of: [1511, 1541, 1531, 1551, 1431, 1311] }, valid: 0, faces: ['heart', 'teddy-bear'],
        instruction: storyHtml('送的人不用猜，收到的人自己挑。', '请一次选满三件，同一款可以选多件；选好后填写收货地址即可兑换。'),
        desc: ['杯子、抱枕、雨伞、香薰……每一件都是店里的回头客在买。'],
      },
    },
  },
  {
    category_name: '开黑福利', font_color: '#5a45b0',
    cards: {
      3: {
        card_name: '通宵开黑补给包', price: 99_00, holds: { pieces: { 1041: 1, 1221: 1, 1211: 3 } }, valid: 0, faces: ['rocket', 'crown', 'diamond'],
        desc: ['坚果、气泡水、牛腩面，今晚谁也别想先睡。'],
      },
      4: {
        card_name: '《峰境传说》点券礼品卡', price: 30_00, holds: { pieces: { 1611: 1 } }, valid: 30, faces: ['castle'],
        instruction: storyHtml('购买后 30 天内兑换有效，过期不退。', '兑换后在订单里查看卡号和卡密。'),
      },
      5: {
        card_name: '周年庆限定 和最好的队友一起开黑到天亮储值卡', price: 480_00, holds: { cents: 500_00 }, valid: 365, faces: ['car', 'ring'],
        desc: ['500 元面值，一年内有效。'],
      },
    },
  },
  {
    category_name: '给自己加油', font_color: '#1f7a5c',
    cards: { 6: { card_name: '下班快乐储值卡', price: 60_00, holds: { cents: 60_00 }, valid: 0, faces: ['sunny-star'], fixedFace: true, keptBy: 'buyer' } },
  },
]

/**
 * Flattens the categories into one list of copies. Price and sale changes are made on these
 * copies, so read offers from here and use `shelves` only for the categories. Object keys are
 * text, hence `Number(id)`.
 */
const shelf = remember(() => ({
  offers: shelves.flatMap(({ cards }) => Object.entries(cards).map(([id, terms]): Offer => ({ ...terms, giftcard_id: Number(id), on_sale: true }))),
}))

/**
 * Finds offers that are off sale as well, because cards already in members' hands still need their
 * terms.
 */
export const offerWith = (id: number) => shelf.offers.find(({ giftcard_id }) => giftcard_id === id) ?? refuse('礼品卡不存在')

/** Finds an offer that a member wants to buy. Refuses one that is no longer on sale. */
export function offerOnSale(id: number): Offer {
  const offer = offerWith(id)
  return offer.on_sale ? offer : refuse('该礼品卡已下架')
}

const pathOf = (face: string) => `upload/giftcard/${face}.jpg`
export const coverOf = ({ faces }: Offer) => pathOf(faces[0]!)

/** The faces to choose from. */
export const mediaOf = ({ giftcard_id, faces, fixedFace }: Offer) =>
  fixedFace ? [] : faces.map((face, place) => ({ media_id: giftcard_id * 10 + place + 1, media_path: pathOf(face) }))

/**
 * The key that `holds` has decides: `cents` means money, while both `pieces` and `of` mean goods.
 */
export const rightOf = ({ holds }: Offer) => 'cents' in holds ? 'balance' : 'goods'

/** The goods that a card can be redeemed for; `num` is 0 where its holder chooses. */
export function goodsIn({ holds }: Offer) {
  // Brings the three shapes to pairs of SKU and number; a money card gives an empty list. Integer
  // keys are listed in ascending order, so card 3 gives 1041, 1211, 1221, although 1221 is written
  // before 1211.
  const pieces = 'pieces' in holds ? Object.entries(holds.pieces) : 'of' in holds ? holds.of.map(id => [id, 0] as const) : []
  return pieces.map(([id, num]) => ({ ware: wareById(Number(id))!, num }))
}

/** The facts that pages show about a card, both on sale and in a member's hands. */
export const factsOf = (offer: Offer) => ({
  card_name: offer.card_name, card_right_type: rightOf(offer) as 'balance' | 'goods',
  balance: moneyText('cents' in offer.holds ? offer.holds.cents : 0),
  card_right_goods_type: 'pick' in offer.holds ? 'all' as const : 'item' as const, card_right_goods_count: 'pick' in offer.holds ? offer.holds.pick : 0,
  instruction: offer.instruction ?? '',
  giftcard_desc: storyHtml('礼品卡一经使用不能退换。', '储值卡使用后存入账户余额；商品卡兑换的商品由店铺发出，运费按订单计算。'),
})

/**
 * `card_cover` here joins the paths of all faces with commas, while a member's card has the one
 * face that it was issued with.
 */
const recordOf = (offer: Offer): Giftcard => ({
  ...factsOf(offer),
  giftcard_id: offer.giftcard_id, card_cover: offer.faces.map(pathOf).join(), card_price: moneyText(offer.price), media_list: mediaOf(offer),
  goods_list: goodsIn(offer).map(({ ware, num }) => ({ sku_info: { sku_name: nameOf(ware), sku_image: imageOf(ware) }, goods_num: num })),
  desc: storyHtml(...offer.desc ?? []),
})

// Takes `cards` out of each category and puts in the live offers whose id is one of its keys, so
// changed prices show. A category with nothing on sale remains, with an empty list.
shop.forAnyone('/giftcard/api/giftcard/giftcardlistbycategory', () => shelves.map(({ cards, ...category }): GiftcardCategory => ({
  ...category, giftcard_list: shelf.offers.filter(({ giftcard_id, on_sale }) => on_sale && giftcard_id in cards).map(recordOf),
})))

shop.forAnyone('/giftcard/api/giftcard/detail', form => recordOf(offerOnSale(form.number('giftcard_id'))))

// The price comes in yuan and is stored in cents. Rounding is needed because 19.99 * 100 is
// slightly less than 1999 in floating point. `void` makes the control return nothing.
control('giftcard/offer', 'Sets the price of a gift card, in yuan, and whether it is on sale.', { giftcard_id: 1, price: 95, sale: ['on', 'off'] },
  ({ giftcard_id, price, sale }) => void Object.assign(offerWith(giftcard_id), { price: Math.round(price * 100), on_sale: sale === 'on' }))
