import { ask } from '../request'

/** What the shop pays out to: a member's own cash unless it is for another kind of money. */
export const transferTypes = (type: string) => ask(type === 'member' ? '/api/memberwithdraw/transferType' : '/fenxiao/api/withdraw/transferType')
