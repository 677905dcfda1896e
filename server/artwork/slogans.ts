/** What the adverts of the shop's own pages say, by the picture's name. */
const slogans: Readonly<Record<string, readonly [headline: string, promise: string]>> = {
  'play-together': ['一起开黑', '金牌游伴陪你上分'],
  headphones: ['数码狂欢', '听声辨位 低至五折'],
  'team-night': ['周末拼团', '两人成团 一起更省'],
  'companion-voice': ['语音陪伴', '好声音随时在线'],
  'coupon-card': ['领券中心', '新人立减十元'],
  gamepad: ['精选好物', '装备升级'],
  trophy: ['护航榜单', '看看本周谁最会带队'],
  'gift-box': ['新人见面礼', '优惠券大礼包等你来拿'],
  'prize-gift': ['幸运抽奖', '每天一次 好礼不断'],
}

/** Beside the group in a banner, above it in a poster. */
export function drawSlogan(slug: string, w: number, h: number): string {
  const words = slogans[slug.replace(/-\d+x\d+$/, '')]
  if (!words) return ''
  const wide = w > h * 1.3
  const size = wide ? Math.min(w * 0.1, 64) : w * 0.115
  const [x, y] = wide ? [w * 0.06, h / 2] : [w / 2, h * 0.05 + size]
  const line = (text: string, top: number, height: number, weight: number) =>
    `<text x="${Math.round(x)}" y="${Math.round(top)}" font-size="${Math.round(height)}" font-weight="${weight}">${text}</text>`
  return `<g fill="#ffffff" text-anchor="${wide ? 'start' : 'middle'}" font-family="system-ui, 'PingFang SC', 'Noto Sans CJK SC', sans-serif">`
    + line(words[0], y, size, 700) + line(words[1], y + size * 0.9, size * 0.52, 400) + '</g>'
}
