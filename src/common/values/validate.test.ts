import { expect, test } from 'vitest'
import { check, error, type Rule } from './validate'

const required = (name: string): Rule => ({ name, checkType: 'required', errorMsg: `${name} is missing` })

test('the first broken rule speaks, also for a field that is not there', () => {
  expect(check({ username: '' }, [required('username'), required('password')])).toBe(false)
  expect(error).toBe('username is missing')
  expect(check({ username: 'a' }, [required('username'), required('password')])).toBe(false)
  expect(error).toBe('password is missing')
  expect(check({ username: 'a', password: ' ' }, [required('username'), required('password')])).toBe(true)
})

const digitAndLetter = '^(?=.*?[0-9])(?=.*?[a-z])'

test.each<[text: string, rule: Pick<Rule, 'checkType'> & { checkRule?: number | string }, holds: boolean]>([
  ['13800010001', { checkType: 'phoneno' }, true],
  ['12800010001', { checkType: 'phoneno' }, false],
  ['138000100012', { checkType: 'phoneno' }, false],
  ['12345', { checkType: 'lengthMin', checkRule: 6 }, false],
  ['123456', { checkType: 'lengthMin', checkRule: 6 }, true],
  ['abc1', { checkType: 'reg', checkRule: digitAndLetter }, true],
  ['abcd', { checkType: 'reg', checkRule: digitAndLetter }, false],
])('"%s" under %o: %s', (text, rule, holds) => {
  expect(check({ text }, [{ name: 'text', errorMsg: '', ...rule } as Rule])).toBe(holds)
})
