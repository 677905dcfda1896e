/** Notices that the shop writes to single members. */
import type { SystemNoticeItem } from '@/types/systemNotice'
import { newId, now } from '../../desk/clock'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { accountNamed } from '../member/members'

type Text = Pick<SystemNoticeItem, 'notice_type' | 'title' | 'content'>

const DAY = 1440
const [user, escort] = [1001, 1002]

const earlier: (Text & { to: number, minutesAgo: number })[] = [
  { to: escort, minutesAgo: 31 * DAY, notice_type: 'general', title: '实名认证已通过', content: '您的实名资料已审核通过，现在可以在抢单大厅接单了。' },
  { to: user, minutesAgo: 8 * DAY, notice_type: 'general', title: '手机号已绑定', content: '忘记密码时，可以用它收到的验证码重新设置。' },
  { to: escort, minutesAgo: 3 * DAY, notice_type: 'general', title: '上周收入已结算', content: '您上周完成的订单收入已全部计入可提现余额，可在“我的钱包”中查看明细。' },
  { to: user, minutesAgo: DAY, notice_type: 'general', title: '优惠券已到账', content: '一张满 299 减 30 的数码外设券已放入您的账户，30 天内有效。' },
  { to: escort, minutesAgo: 19, notice_type: 'designated_order_remind', title: '您有新的指定单', content: '小满不加班 下单了「温柔陪玩」2 小时，请及时处理。' },
]

const kept = remember(() => ({
  notices: earlier.map(({ to, minutesAgo, ...text }, i) => (
    { to, notice: { notice_id: i + 1, ...text, create_time: now() - minutesAgo * 60, is_read: minutesAgo > DAY ? 1 : 0 } as SystemNoticeItem }
  )),
}))

export const writeNotice = (to: number, text: Text) =>
  void kept.notices.push({ to, notice: { notice_id: newId(), ...text, create_time: now(), is_read: 0 } })

/** The newest first. */
export const noticesFor = (member: number): SystemNoticeItem[] => kept.notices.filter(({ to }) => to === member).map(({ notice }) => notice).reverse()

control('systemnotice/write', 'Writes a notice to one member.', { to: 'user', title: '账号安全提醒', text: '您的账号刚在一台新手机上登录。' },
  ({ to, title, text }) => writeNotice(accountNamed(to).member_id, { notice_type: 'general', title, content: text }))
