export const lang = {
  accountBalance: '账户余额',
  money: '金额',
  recharge: '充值',
  withdrawal: '提现',
  balanceDetailed: '余额明细',
  emptyTips: '暂无余额记录',
  rechargeRecord: '充值记录',
  ableAccountBalance: '可提现余额',
  noAccountBalance: '不可提现余额',
}
