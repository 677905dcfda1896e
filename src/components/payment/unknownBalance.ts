import type { Reply } from '@/common/ask'

/** Why the member's balance isn't known: in the shop's words where it refuses to tell it. */
export const unknownBalance = (reply: Reply) => (reply.outcome === 'refused' && reply.message) || '获取余额失败'
