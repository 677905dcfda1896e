/** Codes that members show at a store's till. Each pays once, and only until its member fetches the next one. */
import { newId } from '../../desk/clock'
import { control } from '../../desk/controls'
import { digits } from '../../desk/digits'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { secretCodes } from '../../artwork/code'
import { billKind, changeBill, infoOf, settle } from './bills'

interface PayCode {
  /** The `subject` of its bill. */
  id: number
  member_id: number
  auth_code: string
}

const till = remember(() => ({ codes: [] as PayCode[] }))

const billFor = billKind('store', {
  isOpen: id => till.codes.some(code => code.id === id),
  settled: ({ subject }) => void (till.codes = till.codes.filter(({ id }) => id !== subject)),
})

shop.forMember('/api/pay/memberpaycode', (_, { member_id }) => {
  const code = { id: newId(), member_id, auth_code: `28${digits(16)}` }
  till.codes = [...till.codes.filter(earlier => earlier.member_id !== member_id), code]
  return { auth_code: code.auth_code, dynamic_code: digits(4), ...secretCodes(code.auth_code) }
})

control('store/charge', 'Reads a member\'s pay code at a till, and charges the balance, in yuan.', { auth_code: '', amount: 9.9 }, ({ auth_code, amount }) => {
  const { id, member_id } = till.codes.find(code => code.auth_code === auth_code.replace(/\s/g, '')) ?? refuse('付款码已失效，请会员刷新后重新出示')
  const cents = Math.round(amount * 100)
  if (cents <= 0) refuse('An amount is more than 0.')
  const bill = billFor({ member_id, subject: id, cents, pay_body: '门店付款' })
  // The cashier asks for another amount, because the balance didn't suffice for the first one.
  if (bill.cents !== cents) changeBill(bill, cents)
  settle(bill, 0)
  return infoOf(bill)
})
