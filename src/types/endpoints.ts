/**
 * All endpoints of the shop, by path. Each noun's file declares its own. Client and stand-in shop both read them here,
 * so a field that they name differently doesn't pass the type check.
 */
import type { ApiResponse, NoFields } from './api'
import type { AccountEndpoints } from './account'
import type { AddressEndpoints } from './address'
import type { ArticleEndpoints } from './article'
import type { BaleEndpoints } from './bale'
import type { BargainEndpoints } from './bargain'
import type { BlindboxEndpoints } from './blindbox'
import type { BundlingEndpoints } from './bundling'
import type { CartEndpoints } from './cart'
import type { CategoryEndpoints } from './category'
import type { CheckoutEndpoints } from './checkout'
import type { CouponEndpoints } from './coupon'
import type { DiyEndpoints } from './diy'
import type { EscortOrderEndpoints } from './escortOrder'
import type { FenxiaoEndpoints } from './fenxiao'
import type { GameEndpoints } from './game'
import type { GiftEndpoints } from './gift'
import type { GiftcardEndpoints } from './giftcard'
import type { GoodsEndpoints } from './goods'
import type { GroupEndpoints } from './group'
import type { GroupbuyEndpoints } from './groupbuy'
import type { HelpEndpoints } from './help'
import type { HiringEndpoints } from './hiring'
import type { InvitingEndpoints } from './inviting'
import type { JielongEndpoints } from './jielong'
import type { LoginEndpoints } from './login'
import type { LotteryEndpoints } from './lottery'
import type { LotteryBannerEndpoints } from './lotteryBanner'
import type { MemberEndpoints } from './member'
import type { MemberCancelEndpoints } from './membercancel'
import type { MessagingEndpoints, ShopFrame } from './messaging'
import type { NoteEndpoints } from './notes'
import type { NoticeEndpoints } from './notice'
import type { OrderEndpoints } from './order'
import type { PaymentEndpoints } from './payment'
import type { PointExchangeEndpoints } from './pointExchange'
import type { PresaleEndpoints } from './presale'
import type { RankEndpoints } from './rank'
import type { RechargeEndpoints } from './recharge'
import type { RegionEndpoints } from './region'
import type { ReservationEndpoints } from './reservation'
import type { RewardEndpoints } from './reward'
import type { SeckillEndpoints } from './seckill'
import type { SecurityEndpoints } from './security'
import type { ServiceCardEndpoints } from './serviceCard'
import type { RoomFrame, ServicerEndpoints } from './servicer'
import type { SignInEndpoints } from './signIn'
import type { SiteEndpoints } from './site'
import type { SkillEndpoints } from './skill'
import type { SplittingEndpoints } from './splitting'
import type { StoreEndpoints } from './store'
import type { SystemNoticeEndpoints } from './systemNotice'
import type { TopicEndpoints } from './topic'
import type { UploadEndpoints } from './upload'
import type { VerifyEndpoints } from './verify'
import type { WithdrawalEndpoints } from './withdrawal'

export interface Endpoints extends
  AccountEndpoints,
  AddressEndpoints,
  ArticleEndpoints,
  BaleEndpoints,
  BargainEndpoints,
  BlindboxEndpoints,
  BundlingEndpoints,
  CartEndpoints,
  CategoryEndpoints,
  CheckoutEndpoints,
  CouponEndpoints,
  DiyEndpoints,
  EscortOrderEndpoints,
  FenxiaoEndpoints,
  GameEndpoints,
  GiftEndpoints,
  GiftcardEndpoints,
  GoodsEndpoints,
  GroupEndpoints,
  GroupbuyEndpoints,
  HelpEndpoints,
  HiringEndpoints,
  InvitingEndpoints,
  JielongEndpoints,
  LoginEndpoints,
  LotteryBannerEndpoints,
  LotteryEndpoints,
  MemberCancelEndpoints,
  MemberEndpoints,
  MessagingEndpoints,
  NoteEndpoints,
  NoticeEndpoints,
  OrderEndpoints,
  PaymentEndpoints,
  PointExchangeEndpoints,
  PresaleEndpoints,
  RankEndpoints,
  RechargeEndpoints,
  RegionEndpoints,
  ReservationEndpoints,
  RewardEndpoints,
  SeckillEndpoints,
  SecurityEndpoints,
  ServiceCardEndpoints,
  ServicerEndpoints,
  SignInEndpoints,
  SiteEndpoints,
  SkillEndpoints,
  SplittingEndpoints,
  StoreEndpoints,
  SystemNoticeEndpoints,
  TopicEndpoints,
  UploadEndpoints,
  VerifyEndpoints,
  WithdrawalEndpoints {}

/** Other records that the shop writes: the envelope of its answers, and the messages on its sockets. */
export type Besides = ApiResponse | ShopFrame | RoomFrame

export type Path = keyof Endpoints

/** Endpoints that order something, or take a member's money or points. Only `spend` may ask them, with the member's consent. */
export type SpendingPath = Extract<Path,
  | `${string}ordercreate/${'create' | 'depositCreate' | 'publish'}` | `/presale/api/order/${'payDeposit' | 'payFinal'}`
  | `/blindbox/api/order/${'create' | 'createOrder'}` | '/lotteryzone/api/lottery/draw' | '/api/reward/create' | '/api/pay/pay'
  | '/turntable/api/turntable/lottery' | '/egg/api/egg/lottery' | '/cards/api/cards/lottery'>

/** Endpoints that cost the member nothing. */
export type FreePath = Exclude<Path, SpendingPath>

type FieldlessPost = { [P in Path]: Endpoints[P] extends { asked: infer Fields } ? keyof Fields extends never ? P : never : never }[Path]

/** A request with fields is a POST. These are POSTs without any (`asked: NoFields`); all others without fields are GETs. */
export const fieldlessPosts: readonly FieldlessPost[] = [
  '/api/cart/lists', '/api/chat/unread', '/api/config/time', '/api/helpclass/lists', '/api/memberaccount/point', '/api/site/status',
  '/bargain/api/goods/bargainingList', '/fenxiao/api/apply/status', '/fenxiao/api/config/fenxiao', '/inviteactivity/api/invite/claim',
]

/** Endpoints whose answer may stand beside the reply's `data`, or come without an envelope: the whole reply is read as their answer. */
export const wholeReplies: readonly Path[] = [
  '/api/memberaccount/fromType', '/api/member/membereqrcode', '/api/order/receiveCategorys', '/api/store/lists',
]

/** The `data` of an accepted request. */
export type Answer<P extends Path> = Endpoints[P]['answer']

/** The fields that a request brings beside those of every request. */
export type Asked<P extends Path> = Endpoints[P] extends { asked: infer Fields } ? AsSent<Fields> : NoFields

/** All fields travel as text, so a number may also be given as text. */
type AsSent<Fields> = { [Name in keyof Fields]: number extends Fields[Name] ? Fields[Name] | string : Fields[Name] }
