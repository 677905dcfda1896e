export const lang = {
  name: '姓名',
  mobilePhone: '手机号码',
  accountType: '账户类型',
  save: '保存',
}
