import type { RegisterConfig } from '@/types/site'
import { refuse } from '../../desk/refusal'

export const rules: RegisterConfig = { third_party: 1, bind_mobile: 0, pwd_len: 6, pwd_complexity: 'number,letter' }

export function mustBeStrong(password: string) {
  if (password.length < rules.pwd_len || !/\d/.test(password) || !/[a-z]/.test(password)) refuse(`密码需包含数字、小写字母，且不少于${rules.pwd_len}位`)
}
