/** Withdraws a member's money from the shop. A withdrawal can't be undone, so none is sent twice without the member knowing. */
import { computed, reactive, ref, watch, type Ref } from 'vue'
import { showModal } from '@/shell/screen/overlays'
import { usePage } from '@/shell/page'
import { TIMEOUT } from '@/shell/phone/http'
import { store } from '@/store/state'
import type { Asked } from '@/types/endpoints'
import type { MoneyText } from '@/types/member'
import type { BankAccount } from '@/types/withdrawal'
import { tellWhy, type Refused, type Reply } from '../ask'
import type { Page } from '../askPage'
import { useLoginGate } from '../login/useLoginGate'
import { begunWork } from '../member/begunWork'
import { leaveFor, redirectTo } from '../page/navigation'
import type { Route } from '../page/pageTable'
import { useDelayedJump } from '../page/useDelayedJump'
import { isStillSo, useConsent, type Consent } from '../payment/consent'
import { showToast } from '../toast'
import { useBusy } from '../useBusy'
import { PAGE_SIZE, type PageRequest } from '../usePagedList'
import type { useRecord } from '../useRecord'
import { fromCents, plainCents, toCents } from '../values/cents'
import { yuan } from '../values/yuan'

/** Amounts in cents. */
interface WithdrawalTerms {
  account?: BankAccount | null
  /** The money that the member can withdraw. Below zero where a refund took back money that was withdrawn before. */
  held: number
  least: number
  most: number
  /** The shop's fee in per cent. */
  rate: number | string
}

type Application = Asked<'/api/memberwithdraw/apply'>

/** How withdrawing one kind of money, such as cash or commission, differs from another. */
interface Kind {
  /** The page, and the list of the member's withdrawals. */
  route: Route
  records: Route
  apply: (application: Application) => Promise<Reply>
  /** Loads the latest withdrawals, the newest first. Undefined when that fails; the member has then been told. */
  newest: (asked: PageRequest) => Promise<Page<{ id: number, money: MoneyText }> | undefined>
  /** Whether the money goes to the member's balance instead of their account. */
  toBalance?: Readonly<Ref<boolean>>
  /** Sends an amount of 0, too: the shop decides about it. */
  takesZero?: boolean
  /** Called when the shop refuses; by default it tells the member why. */
  refused?: (reply: Refused) => unknown
}

interface Sent {
  cents: number
  /** Ids of the withdrawals that were there before this one. */
  known: number[]
}

/** Shared by all pages: the member may leave one and come back before the shop has answered. */
const { busy, once } = useBusy()

const icons: Partial<Record<BankAccount['withdraw_type'], string>> = { wechatpay: 'wechat-pay-fill', bank: 'bank-card-fill' }

export function useWithdrawal(terms: ReturnType<typeof useRecord<WithdrawalTerms>>, kind: Kind) {
  const { route, records, toBalance, takesZero, refused = tellWhy } = kind
  const page = usePage()
  const jump = useDelayedJump()
  useLoginGate(() => void terms.load())
  // After a withdrawal, accepted or refused, the member's money and the shop's limits may have changed.
  watch(busy, isBusy => {
    if (!isBusy && page.shown && store.token) void terms.load()
  })

  /** The account that the money goes to. */
  const target = computed(() => {
    if (toBalance?.value) return { name: '余额', icon: 'wallet-3-fill' }
    const { withdraw_type, bank_account } = terms.data?.account ?? {}
    return withdraw_type ? { name: withdraw_type === 'wechatpay' ? '微信默认钱包' : bank_account, icon: icons[withdraw_type] } : undefined
  })

  const amount = ref('')
  const cents = computed(() => plainCents(amount.value))

  function hindrance(): string | undefined {
    const { most, least } = terms.data!
    if (!target.value) return '请先添加提现方式'
    if (!cents.value && !(takesZero && /^0/.test(amount.value))) return '请输入提现金额'
    if (cents.value > most) return '提现金额超出可提现金额'
    return cents.value && cents.value < least ? '提现金额小于最低提现金额' : undefined
  }

  const consents = useConsent(() => [cents.value, target.value, terms.data?.rate])
  async function withdraw(): Promise<void> {
    const title = hindrance()
    if (title) return showToast({ title })
    const { withdraw_type = '', realname = '', mobile = '', bank_account = '', branch_bank_name = '' } = terms.data!.account ?? {}
    const [transfer_type, bank_name] = toBalance?.value ? ['balance', '余额'] : [withdraw_type, branch_bank_name]
    // A second tap gives no consent: that would end the consent of the first tap.
    await once(() => send({
      apply_money: fromCents(cents.value), transfer_type, realname, mobile, bank_name, account_number: bank_account, applet_type: 0,
    }, consents.give()))
  }

  /** A withdrawal whose result the member hasn't seen yet. */
  const begun = begunWork<Sent>(`withdrawal ${route}`)
  const newest = async () => (await kind.newest({ page: 1, page_size: PAGE_SIZE }))?.list

  async function send(application: Application, consent: Consent): Promise<void> {
    const before = await newest()
    // The earlier withdrawals must be known. If the answer gets lost, only they show whether a new one has arrived.
    if (!before) return
    const earlier = begun.read()
    if (earlier && isAmong(before, earlier.work)) return tellSubmitted(earlier.work)
    // The earlier request may still be on its way to the shop.
    if (earlier && earlier.age < TIMEOUT && !(await agreesToAnother(earlier.work))) return
    if (!await isStillSo(consent, terms.renew, '提现信息')) return

    const sent = { cents: toCents(application.apply_money), known: before.map(({ id }) => id) }
    begun.note(sent)
    const reply = await kind.apply(application)
    if (reply.outcome === 'lost') return lookFor(sent)
    if (reply.outcome === 'refused') {
      begun.forget()
      await refused(reply)
      return
    }
    if (page.shown) begun.forget()
    amount.value = ''
    showToast({ title: '提现申请成功' })
    await jump(() => leaveFor(records, route), 1500)
  }

  async function lookFor(sent: Sent): Promise<void> {
    const after = await newest()
    if (after && isAmong(after, sent)) await tellSubmitted(sent)
    else await offerRecords('没有收到申请结果，请先在提现记录中确认，以免重复提现。')
  }

  function tellSubmitted({ cents }: Sent): Promise<void> {
    begun.forget()
    amount.value = ''
    return offerRecords(`您申请的${yuan(cents)}提现已提交，请在提现记录中查看。`)
  }

  async function offerRecords(content: string): Promise<void> {
    if ((await showModal({ title: '提示', content, confirmText: '提现记录', cancelText: '知道了' })).confirm) redirectTo(records)
  }

  return reactive({
    amount, cents, target, busy, withdraw,
    held: computed(() => terms.data?.held ?? 0),
    openRecords: () => redirectTo(records),
  })
}

export type Withdrawal = ReturnType<typeof useWithdrawal>

const isAmong = (withdrawals: { id: number, money: MoneyText }[], { cents, known }: Sent) =>
  withdrawals.some(({ id, money }) => toCents(money) === cents && !known.includes(id))

const agreesToAnother = async ({ cents }: Sent) => (await showModal({
  title: '提示', content: `之前申请的${yuan(cents)}提现还没有结果，提现记录中暂未出现。现在再次申请，可能会重复提现。`,
  confirmText: '仍要提现', cancelText: '暂不提现',
})).confirm
