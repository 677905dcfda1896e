// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import type { GoodsEvaluation } from '@/types/goods'
import EvaluationEntry from './EvaluationEntry.vue'

test.each([[0, true], [1, false]] as const)('an evaluation with is_anonymous %i shows its buyer\'s portrait: %s', (is_anonymous, shown) => {
  const evaluation = { member_name: '林小满', member_headimg: 'upload/avatar/xiaoman.jpg', is_anonymous, content: '好', create_time: 1 } as GoodsEvaluation
  const portrait = mount(EvaluationEntry, { props: { evaluation } }).get('header img').attributes('src')
  expect(portrait?.includes('xiaoman')).toBe(shown)
})
