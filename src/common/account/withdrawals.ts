import type { MemberWithdraw } from '@/types/withdrawal'

/** Approved, and on its way to the member's platform account once he takes it. */
export const canBeTaken = ({ status, bank_name }: MemberWithdraw) => Number(status) === 1 && !bank_name
