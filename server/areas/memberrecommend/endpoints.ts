/** Members get a reward at once for each friend whom they bring. */
import { days, isRunning, today } from '../../desk/clock'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'
import { pageOf } from '../../desk/paging'
import { shop } from '../../desk/shop'
import { drawnFor } from '../goods/posters'
import { newcomersOf, whenBrought, type Account } from '../member/members'
import { award } from '../memberaccount/award'
import { entriesOf, sumOf, type AccountType } from '../memberaccount/ledger'

/**
 * The balance is in cents: 5_00 is shown as 5.00.
 */
const reward = { balance: 5_00, point: 50, coupon: 10 }
/**
 * The 20th newcomer still earns the reward; the 21st is listed, but earns nothing.
 */
const max_fetch = 20

const activity = remember(() => ({
  start_time: today() - days(40),
  end_time: today() + days(31) - 1,
  /** Friends who have earned the member a coupon, too. */
  withCoupon: new Set([1011, 1012, 1013, 1014, 1015, 1016]),
}))

// The friend already counts among the newcomers when this runs, hence `>` and not `>=`. A friend
// who isn't among them, such as an older member who is bound later, earns the inviter nothing.
whenBrought((friend, inviter) => {
  const newcomers = newcomersOf(inviter, activity)
  if (!isRunning(activity) || newcomers.length > max_fetch || !newcomers.some(({ member }) => member === friend)) return
  // The friend's id in type_tag is what lets earnedBy find the entries for this friend again.
  award(inviter, reward, { from_type: 'memberrecommend', remark: '好友注册', type_tag: friend.member_id })
  activity.withCoupon.add(friend.member_id)
})

/**
 * Adds up what the ledger really holds instead of assuming the standard reward, so a friend beyond
 * the limit shows 0.
 */
const earnedBy = (friend: Account, inviter: Account, account: AccountType) =>
  sumOf(entriesOf(inviter, [account]).filter(({ from_type, type_tag }) => from_type === 'memberrecommend' && type_tag === friend.member_id))

// Answers null outside the activity's time, while the list of friends below stays available.
shop.forAnyone('/memberrecommend/api/memberrecommend/info', () => isRunning(activity)
  ? {
      start_time: activity.start_time, end_time: activity.end_time, max_fetch,
      remark: '活动期间，好友通过您的分享链接或海报首次注册，奖励即刻到账。红包存入余额，优惠券可在“我的优惠券”中查看。已注册过的好友不计入奖励。',
      type: ['balance', 'point', 'coupon'], balance: moneyText(reward.balance), point: reward.point, coupon: String(reward.coupon),
    }
  : null)

// Coupons aren't read from the ledger like balance and points, so the number comes from the
// withCoupon set.
shop.forMember('/memberrecommend/api/memberrecommend/lists', (form, inviter) => pageOf(newcomersOf(inviter, activity).map(({ member, time }) => ({
  source_member_nickname: member.nickname, headimg: member.headimg, create_time: time,
  balance: moneyText(earnedBy(member, inviter, 'balance')), point: earnedBy(member, inviter, 'point'), coupon_num: activity.withCoupon.has(member.member_id) ? 1 : 0,
})), form))

// The inviter's id goes along with the poster as source_member.
shop.forMember('/memberrecommend/api/memberrecommend/poster', (form, { member_id, nickname }) =>
  drawnFor(form, { image: 'upload/adv/friend-600x600.jpg', title: `${nickname} 送您一份见面礼`, line: { words: '注册即领新人红包' } }, { source_member: member_id }))
