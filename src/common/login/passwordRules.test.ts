import { expect, test } from 'vitest'
import { passwordDemands, passwordRefusal } from './passwordRules'

test.each([
  ['', undefined, '请输入密码'], ['a', undefined, ''], ['12345', { pwd_len: 6 }, '密码长度不能小于6位'],
  ['abcdef', { pwd_len: 6, pwd_complexity: 'letter,symbol' }, '密码需包含小写字母、特殊字符'], ['abc-ef', { pwd_complexity: 'letter,symbol' }, ''],
  ['ABC1', { pwd_complexity: 'upper_case,number' }, ''], ['abc', { pwd_complexity: 'other' }, ''],
] as const)('"%s" with %o: "%s"', (password, config, refusal) => expect(passwordRefusal(password, config)).toBe(refusal))

test.each([
  [{ pwd_len: 6, pwd_complexity: 'number,letter' }, '密码至少6位，需包含数字、小写字母'], [{ pwd_len: 8, pwd_complexity: '' }, '密码至少8位'],
  [{ pwd_len: 0, pwd_complexity: 'symbol' }, '需包含特殊字符'], [{}, ''],
])('%o asks: "%s"', (config, demands) => expect(passwordDemands(config)).toBe(demands))
