// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import type { DiyRubikCubeEntry } from '@/types/diy'
import DiyRubikCube from './DiyRubikCube.vue'

const show = (entry: Partial<DiyRubikCubeEntry>) => mount(DiyRubikCube, { props: { value: { componentName: 'RubikCube', mode: 'row1-of2', ...entry } } })
const picture = { imageUrl: 'a.jpg', imgWidth: 2, imgHeight: 1 }

test('pictures beyond the arrangement are left out, and missing ones leave their place free', () => {
  expect(show({ list: [picture, picture, picture] }).findAll('img')).toHaveLength(2)
  expect(show({ list: [picture] }).findAll('img')).toHaveLength(1)
  expect(show({ mode: 'row9', list: [picture] }).findAll('img')).toHaveLength(0)
})
