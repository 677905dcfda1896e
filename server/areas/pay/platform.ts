/** The phone's platform, which takes members' money and tells the shop of it: at once, late, twice or never. */
import { randomBytes } from 'node:crypto'
import type { PlatformPayment } from '@/types/payment'
import { now } from '../../desk/clock'
import { control, glance } from '../../desk/controls'
import { doDuties } from '../../desk/duties'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { changeAccount } from '../memberaccount/ledger'
import { billWith, renewSerial, settle, type Bill } from './bills'

interface Charge {
  /** The text by which the phone pays it. */
  package: string
  /** The payment serial, which is good for one amount. */
  serial: string
  cents: number
  /** The sum of the whole bill. The balance was to pay the rest of it. */
  total: number
  /** The member whose phone has last asked for it. Anybody may pay for a member. */
  payer: number
  paid: boolean
}

const platform = remember(() => ({
  charges: [] as Charge[],
  /** Payments that the shop has heard of already. */
  heard: new Set<string>(),
  notices: 'at once', seconds: 0,
}))

/** The charge that was made for this serial before, if any. */
export const chargeOf = (serial: string) => platform.charges.find(charge => charge.serial === serial)

export function newCharge(bill: Bill, serial: string, cents: number): Charge {
  const charge = { package: `prepay_id=wx${randomBytes(14).toString('hex')}`, serial, cents, total: bill.cents, payer: bill.member_id, paid: false }
  platform.charges.push(charge)
  return charge
}

export const signed = (charge: Charge): PlatformPayment =>
  ({ timeStamp: String(now()), nonceStr: randomBytes(16).toString('hex'), package: charge.package, signType: 'RSA', paySign: randomBytes(64).toString('base64') })

/** Marks ledger entries of payments that came back because they couldn't settle their bill. Refunds of goods don't have it. */
export const IN_VAIN = '支付退回'

/** Tells the shop of a payment. If its bill can't be settled any more, the money goes back to the member who has paid. */
function tellShop({ package: payment, serial, cents, total, payer }: Charge) {
  // After a reset the shop knows nothing of earlier payments.
  if (platform.heard.has(payment) || !platform.charges.some(charge => charge.package === payment)) return
  platform.heard.add(payment)
  // The payment may be late: first close what has waited too long.
  doDuties()
  const bill = billWith(serial)
  try {
    if (bill.cents !== total) refuse('支付金额已变化')
    settle(bill, cents)
  } catch {
    // The platform takes nothing more by this serial.
    if (!bill.pay_status) renewSerial(bill)
    changeAccount({
      member_id: payer, account_type: 'balance', account_data: cents, from_type: 'refund', remark: `${bill.pay_body} ${IN_VAIN}`,
      type_tag: bill.kind === 'order' ? bill.subject : undefined,
    })
  }
}

const chargeNamed = (payment: string) => platform.charges.find(charge => charge.package === payment) ?? refuse('There is no such payment.')

glance('platform/charges', 'Payments that the phone\'s platform has been asked for, the newest first.', () =>
  platform.charges.map(charge => ({ ...charge, money: moneyText(charge.cents) })).reverse())

control('platform/pay', 'Pays by phone for the charge with this package.', { package: '' }, ({ package: payment }) => {
  const charge = chargeNamed(payment)
  if (charge.paid) refuse('This has been paid for.')
  charge.paid = true
  if (platform.notices === 'never') return
  if (platform.notices !== 'late') tellShop(charge)
  if (platform.notices === 'twice') tellShop(charge)
  if (platform.notices === 'late') setTimeout(tellShop, platform.seconds * 1000, charge).unref()
})

control('platform/notices', 'Sets how the platform tells the shop of payments.', { how: ['at once', 'late', 'twice', 'never'], seconds: 5 },
  ({ how, seconds }) => void Object.assign(platform, { notices: how, seconds }))

control('platform/notify', 'Tells the shop (again) of a payment.', { package: '' }, ({ package: payment }) => {
  const charge = chargeNamed(payment)
  if (!charge.paid) refuse('This hasn\'t been paid for.')
  tellShop(charge)
})
