/** The words on pictures of the shop's own pages. */
import { games } from '../areas/goodscategory/games'
import { path, sheer, type Sheet } from './sheet'

const coupons = ['领券中心', '先领券 再下单'] as const
const seckill = ['限时秒杀', '每天几场 抢完为止'] as const
const pintuan = ['好友拼团', '两人成团 一起更省'] as const

/** What adverts say, by the picture's name. */
const slogans: Readonly<Record<string, readonly [headline: string, promise: string]>> = {
  'play-together': ['一起开黑', '金牌游伴陪你上分'],
  headphones: ['数码狂欢', '听声辨位 低至五折'],
  'team-night': ['周末拼团', '两人成团 一起更省'],
  'companion-voice': ['语音陪伴', '好声音随时在线'],
  'coupon-card': ['领券中心', '先领券 再下单'],
  gamepad: ['精选好物', '装备升级'],
  'presale-1': ['新品预售', '先付定金 抵扣更多'],
  'blindbox-1': ['我的盲盒', '看看都拆到了什么'],
  'blindbox-2': ['积分商城', '攒下的积分换好礼'],
  'article-1': coupons, 'brand-2': coupons, 'card-1': coupons, 'pintuan-2': coupons, 'seckill-1': coupons,
  'bargain-2': seckill, 'brand-1': seckill, 'groupbuy-1': seckill,
  'bargain-1': pintuan, 'pinfan-1': pintuan, 'pintuan-1': pintuan, 'seckill-2': pintuan, 'topic-2': pintuan,
  'bargain-3': ['好友砍价', '喊上朋友 越砍越低'],
  'giftcard-1': ['礼品卡', '一张卡 一份心意'],
  'topic-1': ['专题精选', '喜欢的 一次挑齐'],
  'theme-1': ['周年庆', '主题好物 限时特惠'],
  'theme-2': ['深夜补给', '夜猫子专属价'],
  'theme-3': ['宿舍改造', '十平米 也住得舒服'],
  'theme-4': ['开学装备', '新学期 从这里开始'],
  trophy: ['护航榜单', '看看本周谁最会带队'],
  'gift-box': ['新人见面礼', '优惠券大礼包等你来拿'],
  'prize-gift': ['幸运抽奖', '转动转盘 好礼等你'],
}

const FONT = 'font-family="system-ui, PingFang SC, Noto Sans CJK SC, sans-serif" fill="#ffffff"'
const line = (text: string, x: number, y: number, size: number, weight: number) =>
  `<text x="${Math.round(x)}" y="${Math.round(y)}" font-size="${Math.round(size)}" font-weight="${weight}">${text}</text>`

/** The words of an advert: beside its group of people in a banner, above them in a poster. */
export function drawSlogan(slug: string, w: number, h: number): string {
  const words = slogans[nameOf(slug)]
  if (!words) return ''
  const wide = w > h * 1.3
  const size = wide ? Math.min(w * 0.1, 64) : w * 0.115
  const [x, y] = wide ? [w * 0.06, h / 2] : [w / 2, h * 0.05 + size]
  return `<g ${FONT} text-anchor="${wide ? 'start' : 'middle'}">`
    + line(words[0], x, y, size, 700) + line(words[1], x, y + size * 0.9, size * 0.52, 400) + '</g>'
}

/** The game's name at the foot of its poster. A plain cover has none, because pages write the name beside it. */
export function drawGameName(sheet: Sheet, slug: string): string {
  const { w, h } = sheet
  const game = slug !== nameOf(slug) && games.find(({ image }) => image.endsWith(`/${nameOf(slug)}.jpg`))
  if (!game) return ''
  return path(`M0 ${h - 90}H${w}V${h}H0Z`, sheet.linear([sheer('#0d0a1c', 0), sheer('#0d0a1c', 0.85)]))
    + `<g ${FONT} text-anchor="middle">${line(game.category_name, w / 2, h - 18, 25, 600)}</g>`
}

/** A picture's name without the proportions at its end. */
const nameOf = (slug: string) => slug.replace(/-\d+x\d+$/, '')
