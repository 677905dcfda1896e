/** Members who want their accounts deleted. The shop reviews each application. */
import type { CancelApplication } from '@/types/membercancel'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { dropCoupons } from '../coupon/coupons'
import { dismiss } from '../fenxiao/distributors'
import { allGoods } from '../goods/catalogue'
import { forgetIdentity } from '../member/identities'
import { accountNamed, forgetMember, type Account } from '../member/members'
import { adjustAccount } from '../memberaccount/adjust'
import { unbindPlatform } from '../tripartite/platformAccounts'

/**
 * Holds at most one application for each member: status 0 is under review, 1 approved and -1
 * refused. An approved one stays after the account is gone, so that its old login can still ask
 * for the result.
 */
const review = remember(() => ({ applications: new Map<number, CancelApplication>() }))

export const applicationOf = ({ member_id }: Account) => review.applications.get(member_id)

/**
 * A new application overwrites a refused one, and the old reason goes with it.
 */
export function apply(member: Account) {
  if (applicationOf(member)?.status === 0) refuse('您已提交注销申请，请耐心等待审核')
  review.applications.set(member.member_id, { status: 0, reason: '' })
}

export function withdraw(member: Account) {
  // This also refuses a member without an application, whose status is undefined.
  if (applicationOf(member)?.status !== 0) refuse('申请已处理，不能撤销')
  review.applications.delete(member.member_id)
}

function deleteAccount(member: Account) {
  for (const type of ['balance', 'balance_money', 'point', 'growth', 'commission'] as const) adjustAccount(member, type, 0)
  dropCoupons(member)
  dismiss(member)
  unbindPlatform(member)
  forgetIdentity(member)
  for (const goods of allGoods()) if (goods.skill && goods.dailian_id === member.member_id) goods.on_sale = false
  // The member is forgotten last, when the steps that take the member as their argument are done.
  forgetMember(member)
}

control('membercancel/decide', 'Approves that an account is deleted, or refuses it for a reason.', {
  account: 'user', decision: ['approve', 'refuse'], reason: '您还有未完成的订单，请处理后再申请',
}, ({ account, decision, reason }) => {
  const member = accountNamed(account)
  const application = applicationOf(member)
  if (application?.status !== 0) return refuse('There is no application to decide.')
  // The stored object is changed in place, so the member sees the reason, and the return keeps the
  // account from being deleted.
  if (decision === 'refuse') return void Object.assign(application, { status: -1, reason })
  application.status = 1
  deleteAccount(member)
})
