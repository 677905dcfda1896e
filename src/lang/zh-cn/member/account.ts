export const lang = {
  newAddAccount: '新增账户',
}
