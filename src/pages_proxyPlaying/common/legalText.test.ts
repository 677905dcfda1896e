import { expect, test } from 'vitest'
import agreement from './agreement/agreement.txt?raw'
import { BLANK, readLegalText } from './legalText'
import privacy from './privacy/privacy.txt?raw'

const details = { company: '星河科技', regulators: '12315; 12377', mail: '' }

test('a text names its operator, and leaves a blank for each detail that the operator hasn\'t given', () => {
  expect(readLegalText('约定\n\n# 一、双方\n甲方：{company}\n邮箱：{mail}\n{regulators}\n', details)).toEqual({
    title: '约定',
    parts: [
      { heading: true, text: '一、双方' }, { heading: false, text: '甲方：星河科技' }, { heading: false, text: `邮箱：${BLANK}` },
      { heading: false, text: '12315' }, { heading: false, text: '12377' },
    ],
  })
})

test.each([['agreement', agreement, 15], ['privacy terms', privacy, 13]] as const)('the text of the %s is complete', (_, source, headings) => {
  const { parts } = readLegalText(source, details)
  expect([parts.filter(({ heading }) => heading).length, parts.at(-1)!.text]).toEqual([headings, '（正文完）'])
  expect(parts.filter(({ text }) => /[{}]/.test(text))).toEqual([])
})
