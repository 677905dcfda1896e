// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openPage } from '@/testing/openPage'
import { onLoad, onShow } from './page'

test('a step that fails is reported and keeps a page from none of the others', () => {
  const error = vi.spyOn(console, 'error').mockReturnValue()
  const steps: string[] = []
  openPage(() => {
    onShow(() => steps.push('show'))
    onLoad(() => { throw new Error('a wrong link') })
    onLoad(() => steps.push('load'))
  })
  expect(steps).toEqual(['load', 'show'])
  expect(error).toHaveBeenCalledWith('[client]', 'Error: a wrong link')
})
