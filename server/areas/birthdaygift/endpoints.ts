/** Members get a gift on their birthday, once a year. */
import { couponType } from '../coupon/couponTypes'
import { award } from '../memberaccount/award'
import { midnight, now, timeText } from '../../desk/clock'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { accountNamed, type Account } from '../member/members'

const gift = { point: 100, balance_money: 12_50, coupon: 4 }
const BIRTHDAY_GIFT = 1

/** Gifts that were taken, each as member and year. */
const given = remember(() => ({ years: new Set<string>() }))

const today = () => timeText(now()).slice(0, 10)
const yearOf = ({ member_id }: Account) => `${member_id} ${today().slice(0, 4)}`
const isDue = (member: Account) =>
  member.birthday !== 0 && timeText(member.birthday).slice(5, 10) === today().slice(5) && !given.years.has(yearOf(member))

shop.forMember('/birthdaygift/api/Config/config', (_, member) => {
  const { type, off } = couponType(gift.coupon)!
  return {
    flag: isDue(member) ? 1 : 0, id: BIRTHDAY_GIFT, blessing_content: '', point: gift.point.toFixed(2),
    balance_type: 1, balance: '0.00', balance_money: moneyText(gift.balance_money), coupon_list: [{ type, money: moneyText(off) }],
  }
})

shop.forMember('/birthdaygift/api/Config/receive', (form, member) => {
  if (form.number('id') !== BIRTHDAY_GIFT || !isDue(member)) refuse('现在没有可领取的生日礼物')
  given.years.add(yearOf(member))
  award(member, gift, { from_type: 'birthdaygift', remark: '生日快乐' })
})

control('gift/birthday', 'Moves the birthday of an account to today.', { account: 'user' }, ({ account }) => {
  accountNamed(account).birthday = midnight(`2000-${today().slice(5)}`)
})
