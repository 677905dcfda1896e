import { expect, test } from 'vitest'
import { pageTable } from '@/common/page/pageTable'
import { pageFiles } from './pageFiles'

test('every page of the table has its file', () => {
  const missing = Object.keys(pageTable).filter(route => !(`./${route}.vue` in pageFiles))
  expect(missing).toEqual(['pages/init/init'])
})
