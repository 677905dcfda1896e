/** The names of the sexes. Their places are the values of the record's `sex`: 0, 1, 2. */
export const sexes = ['未知', '男', '女'] as const
