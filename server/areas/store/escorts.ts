/** The escorts among whom a member can choose for an order by form. */
import type { StoreEscort } from '@/types/hiring'
import { moneyText } from '../../desk/money'
import { wholeAddress } from '../../desk/address'
import { shop } from '../../desk/shop'
import { skillsOnSale, waresOf } from '../goods/catalogue'
import { priceFor } from '../goods/prices'
import { accountWith } from '../member/members'

const skillsIn = (game: number) => skillsOnSale().filter(({ category_id }) => category_id === game)

export const escortsFor = (game: number) => [...new Set(skillsIn(game).map(({ dailian_id }) => accountWith(dailian_id)))]

shop.forAnyone('/api/store/lists', (form, visitor) => {
  const skills = skillsIn(form.number('category_id'))
  const list = escortsFor(form.number('category_id')).map(({ member_id, nickname, sex, headimg }): StoreEscort => {
    const goods = skills.find(({ dailian_id }) => dailian_id === member_id)!
    return {
      store_id: member_id, store_name: nickname, gender: sex, image: wholeAddress(headimg), strength: goods.content,
      price: moneyText(2 * priceFor(waresOf(goods)[0]!, visitor)),
    }
  })
  return { list }
})
