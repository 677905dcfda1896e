/** By what the record says. */
export const sexes = ['未知', '男', '女'] as const
