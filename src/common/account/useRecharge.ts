/** The packages by which members buy balance, and how much balance each of them brings. */
import { computed, reactive, ref } from 'vue'
import { usePage } from '@/shell/page'
import { changeQuery } from '@/shell/stack'
import { isRecord } from '@/types/isRecord'
import type { RechargePackage } from '@/types/recharge'
import { useLoginGate } from '../login/useLoginGate'
import { isStillSo, spend, type Consent } from '../payment/consent'
import { getRechargePlatform } from '../phone/phone'
import { ask, onlyZero, tellWhy } from '../ask'
import { together } from '../together'
import { showToast } from '../toast'
import { useRecord } from '../useRecord'
import { fromCents, percentOf, toCents } from '../values/cents'
import { couponCount } from './levels'

type Kind = 'recharge' | 'plain' | 'deposit'

const endpoints = {
  recharge: '/memberrecharge/api/memberrecharge/page',
  plain: '/memberrecharge/api/memberrecharge/page',
  deposit: '/memberrecharge/api/memberrecharge/deposit',
} as const

/** The shop answers with a list of packages, a record that holds the list, or a single package. */
function packagesIn(data: unknown): RechargePackage[] {
  if (Array.isArray(data)) return data as RechargePackage[]
  if (!isRecord(data)) return []
  const { list, recharge_id } = data as { list?: unknown, recharge_id?: unknown }
  return Array.isArray(list) ? list as RechargePackage[] : recharge_id ? [data as RechargePackage] : []
}

const serialIn = (data: unknown) => isRecord(data) ? Object(data).out_trade_no ?? Object(data).outTradeNo : data

/** "recharge" tells users what the platform keeps of their money; the others credit the face value. */
export function useRecharge(kind: Kind) {
  const page = usePage()
  const platform = getRechargePlatform()

  let platformRate = 0
  /** The packages and the platform's fee load together, so that no page promises an amount before the fee is known. */
  const offers = useRecord(async () => {
    const whole = await together({
      packages: ask(endpoints[kind], { page_size: 100, page: 1 }).then(onlyZero),
      ...kind === 'recharge' && { rates: ask('/api/pay/getBalanceConfig').then(onlyZero), member: ask('/api/member/info').then(onlyZero) },
    })
    if (!whole.data) return whole
    const { packages, rates, member } = whole.data
    if (rates) platformRate = Number(rates[`${platform}_recharge_rate`]) || 0
    const pays = kind === 'recharge' && !Number(member?.member_type)
    return { ...whole, data: { list: packagesIn(packages), rate: pays ? platformRate : undefined } }
  })

  const balance = ref<{ balance: string, balance_money: string }>()
  async function loadBalance(): Promise<void> {
    const reply = await ask('/api/memberaccount/info', { account_type: 'balance,balance_money' }, 'twice')
    if (reply.data) balance.value = { balance: '0.00', balance_money: '0.00', ...reply.data }
    else if (reply.outcome === 'refused') tellWhy(reply)
  }
  useLoginGate(() => {
    void offers.load()
    void loadBalance()
  })

  /** The chosen package. Its number stands in the page's address, so a reload keeps the choice. */
  const recharge_id = ref(Number(page.query.recharge_id))
  const list = computed(() => offers.data?.list ?? [])
  const chosen = computed(() => list.value.find(offer => offer.recharge_id === recharge_id.value) ?? list.value[0])
  /** The platform's fee in per cent; undefined where it takes none. */
  const rate = computed(() => offers.data?.rate)
  const credit = (offer: RechargePackage) =>
    fromCents(rate.value === undefined ? toCents(offer.face_value) : percentOf(toCents(offer.buy_price), 100 - rate.value))

  /** The chosen package with the terms that the page shows. */
  const terms = () => chosen.value && [chosen.value.recharge_id, chosen.value.buy_price, credit(chosen.value), giftsOf(chosen.value)]

  /** Orders the chosen package and promises the serial of its bill. The member consents to the `terms`. */
  async function order(consent: Consent): Promise<string | undefined> {
    if (!chosen.value) return void showToast({ title: '请选择套餐' })
    if (!await isStillSo(consent, offers.renew, '套餐')) return
    const asked = { recharge_id: chosen.value.recharge_id, ...kind === 'recharge' && { recharge_platform: platform } }
    const reply = await spend(consent, '/memberrecharge/api/ordercreate/create', asked).then(onlyZero)
    const out_trade_no = serialIn(reply.data)
    if (!out_trade_no) showToast({ title: reply.outcome === 'lost' ? '网络异常' : reply.message || '创建订单失败' })
    return out_trade_no ? String(out_trade_no) : undefined
  }

  function choose(offer: RechargePackage): void {
    recharge_id.value = offer.recharge_id
    changeQuery(page, { ...page.query, recharge_id: String(offer.recharge_id) })
  }

  return reactive({ offers, balance, list, chosen, rate, platform, credit, terms, order, choose })
}

export type Recharge = ReturnType<typeof useRecharge>

/** Words for gifts on the page where escorts pay their deposit. */
export const depositGifts: [string, string, string] = [' 积分', ' 成长值', '优惠券×']

type Gifts = Pick<RechargePackage, 'point' | 'growth' | 'coupon_id'>

/** The gifts that come with a package, in words; empty without gifts. Pages choose the words, and the mark between them. */
export function giftsOf({ point, growth, coupon_id }: Gifts, mark = '，', [points, growths, coupons] = [' 积分', ' 成长值', '优惠券X']): string {
  const count = couponCount(coupon_id)
  return [point > 0 && `${point}${points}`, growth > 0 && `${growth}${growths}`, count && `${coupons}${count}`].filter(Boolean).join(mark)
}
