import { moneyText } from '../../desk/money'
import { pageOf } from '../../desk/paging'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { heldBy } from '../memberaccount/ledger'
import { acceptTransfer, apply, isTransferType, recordOf, terms, withdrawalsOf } from './withdrawals'

shop.forAnyone('/api/memberwithdraw/config', () => ({ is_use: 1 }))

shop.forMember('/api/memberwithdraw/info', (_, member) => {
  const sumOf = (statuses: number[]) =>
    moneyText(withdrawalsOf(member).filter(({ status }) => statuses.includes(status)).reduce((sum, { cents }) => sum + cents, 0))
  return {
    config: { is_use: 1, min: moneyText(terms.min), max: moneyText(terms.max), rate: String(terms.rate) },
    member_info: { balance_money: moneyText(heldBy(member, 'balance_money')), balance_withdraw: sumOf([2]), balance_withdraw_apply: sumOf([0, 1, 3]) },
  }
})

shop.forMember('/api/memberwithdraw/apply', (form, member) => {
  const [amount, transfer_type] = [form.text('apply_money'), form.text('transfer_type')]
  if (!/^\d+(\.\d{1,2})?$/.test(amount)) refuse('提现金额有误')
  if (!isTransferType(transfer_type)) return refuse('请选择提现方式')
  return apply(member, Math.round(Number(amount) * 100), {
    transfer_type, bank_name: form.text('bank_name'), account_number: transfer_type === 'wechatpay' ? '微信零钱' : form.text('account_number'),
  })
})

shop.forMember('/api/memberwithdraw/page', (form, member) => pageOf(withdrawalsOf(member).map(recordOf), form))
shop.forMember('/api/memberwithdraw/detail', (form, member) => recordOf(form.pick('id', withdrawalsOf(member))))

shop.forAnyone('/wechatpay/api/transfer/getWithdrawConfig', () => ({ mch_id: '1600000001', transfer_type: 'wechatpay' }))
shop.forMember('/wechatpay/api/transfer/transfer', (form, member) => acceptTransfer(form.pick('id', withdrawalsOf(member))))
