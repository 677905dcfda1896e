import { expect, test } from 'vitest'
import type { Member } from '@/types/member'
import { balanceText, bioText, locationText, pointText, sexIcon, sexLabel } from './memberTexts'

const texts = { balanceText, bioText, locationText, pointText, sex: (member: Partial<Member> | null) => `${sexIcon(member)} ${sexLabel(member)}` }

test.each<[keyof typeof texts, object | null, string]>([
  ['balanceText', null, '0'], ['balanceText', { balance: '10', balance_money: 2.5 }, '12.50'], ['balanceText', { balance: '0.10' }, '0.10'],
  ['pointText', null, '0'], ['pointText', { point: 15.8 }, '15'], ['pointText', { point: 'x' }, '0'],
  ['sex', {}, ' 未设置'], ['sex', { sex: '' }, ' 未设置'], ['sex', { sex: 0 }, ' 保密'], ['sex', { sex: '2' }, '♀ 女'], ['sex', { sex: 1 }, '♂ 男'],
  ['locationText', { full_address: '浙江省,杭州市,西湖区' }, '西湖区'], ['locationText', { full_address: '浙江省，杭州市，' }, '杭州市'],
  ['locationText', { full_address: '浙江省-杭州市' }, '浙江省-杭州市'], ['locationText', { full_address: '' }, ''],
  ['bioText', { sign: '', signature: '你好' }, '你好'], ['bioText', {}, '这个人很懒，什么都没写'],
])('%s of %o is "%s"', (name, member, text) => expect(texts[name](member as Partial<Member> | null)).toBe(text))
