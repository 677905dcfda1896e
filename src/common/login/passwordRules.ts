import type { RegisterConfig } from '@/types/site'

const classes = [
  ['number', /\d/, '数字'], ['letter', /[a-z]/, '小写字母'], ['upper_case', /[A-Z]/, '大写字母'], ['symbol', /[#?!@$%^&*-]/, '特殊字符'],
] as const

/** The message after a lost answer: the shop may have the new password, or not. */
export const UNSURE = '没有收到结果，新密码可能已生效'

const classesIn = ({ pwd_complexity }: Partial<RegisterConfig>) =>
  classes.filter(([name]) => new RegExp(`(^|[^a-z_])${name}($|[^a-z_])`).test(pwd_complexity ?? ''))
const wordsOf = (wanted: ReturnType<typeof classesIn>) => wanted.map(([,, word]) => word).join('、')

/** The shop's rules for a new password, in words; empty when it takes any. */
export function passwordDemands(config: Partial<RegisterConfig>): string {
  const words = wordsOf(classesIn(config))
  return [Number(config.pwd_len) > 0 && `密码至少${config.pwd_len}位`, words && `需包含${words}`].filter(Boolean).join('，')
}

/** The reason why the shop would refuse a new password; empty when it would take it. */
export function passwordRefusal(password: string, config: Partial<RegisterConfig> = {}, name = '密码'): string {
  if (!password) return '请输入密码'
  if (password.length < Number(config.pwd_len)) return `${name}长度不能小于${config.pwd_len}位`
  const wanted = classesIn(config)
  return wanted.every(([, pattern]) => pattern.test(password)) ? '' : `密码需包含${wordsOf(wanted)}`
}
