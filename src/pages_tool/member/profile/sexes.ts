/** In the order of the record's `sex`: 0, 1, 2. */
export const sexes = ['未知', '男', '女'] as const
