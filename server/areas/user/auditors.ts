import type { Auditor } from '@/types/hiring'

/** The staff who review the applications of escorts. */
export const auditors: Auditor[] = [{ uid: 11, username: '审核员 阿澄' }, { uid: 12, username: '审核员 老周' }, { uid: 13, username: '审核员 米粒' }]
