import { effectScope } from 'vue'
import { expect, test, vi } from 'vitest'
import { useStage } from './useStage'

const soon = <Answer>(answer: Answer, wait = 0) => new Promise<Answer>(resolve => setTimeout(resolve, wait, answer))

test('of several answers only the newest is used, in whatever order they come', async () => {
  const stage = effectScope().run(useStage)!
  const heard: string[] = []
  const ask = (word: string, wait: number) => stage.begin(async still => {
    heard.push(await still(soon(word, wait)))
    return word
  })
  expect(await Promise.all([ask('first', 20), ask('second', 0)])).toEqual([undefined, 'second'])
  expect(heard).toEqual(['second'])
})

test('once the page has been left, no answer counts and no timer runs', async () => {
  const page = effectScope()
  const stage = page.run(useStage)!
  const goOn = vi.fn()
  const asked = stage.begin(still => still(soon('answer')).then(goOn))
  stage.later(goOn, 0)
  page.stop()
  await asked
  await soon('', 5)
  expect(goOn).not.toHaveBeenCalled()
})

test('a failed request ends quietly once a newer one has begun', async () => {
  const stage = effectScope().run(useStage)!
  const fail = () => stage.begin(still => still(soon('').then(() => Promise.reject(new Error('broken')))))
  const early = fail()
  await expect(fail()).rejects.toThrow('broken')
  await expect(early).resolves.toBeUndefined()
})
