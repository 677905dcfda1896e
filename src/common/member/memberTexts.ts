/** A member's record in words. Shops leave fields out at times. */
import type { Member } from '@/types/member'
import { fromCents, toCents } from '../values/cents'

type Known = Partial<Member> | null

/** The member's whole balance, withdrawable or not. */
export const balanceText = (member: Known) => member ? fromCents(toCents(member.balance) + toCents(member.balance_money)) : '0'

export const pointText = (member: Known) => String(Math.trunc(Number.parseFloat(String(member?.point))) || 0)

const sexOf = (member: Known) => String(member?.sex ?? '')
export const sexIcon = (member: Known) => ({ 1: '♂', 2: '♀' })[sexOf(member)] ?? ''
export const sexLabel = (member: Known) => sexOf(member) ? { 1: '男', 2: '女' }[sexOf(member)] ?? '保密' : '未设置'

/** The last of the regions that commas separate. */
export const locationText = (member: Known) => (member?.full_address ?? '').split(/[,，]/).filter(Boolean).at(-1) ?? ''

export const bioText = (member: Known) => member ? member.sign || member.signature || '这个人很懒，什么都没写' : ''
