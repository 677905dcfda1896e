import { moneyText } from '../../desk/money'
import { shop } from '../../desk/shop'
import { heldBy } from './ledger'

shop.forMember('/api/memberaccount/usablebalance', (_, member) =>
  ({ usable_balance: moneyText(heldBy(member, 'balance') + heldBy(member, 'balance_money')) }))
