// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openPage } from '@/testing/openPage'
import { onLoad, onShow } from './page'

test('when one step of a page fails, it is reported and the others still run', () => {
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
