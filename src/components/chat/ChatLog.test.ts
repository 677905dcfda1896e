// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { h, nextTick, reactive } from 'vue'
import { placeOnPage } from '@/testing/openPage'
import ChatLog from './ChatLog.vue'

const messages = (from: number, to: number) => Array.from({ length: to - from }, (_, at) => ({ key: from + at }))

test('a long chat draws its end, then the part that the member scrolls up to, and doesn\'t grow with each new message', async () => {
  let near = () => {}
  globalThis.shellScript = { onSight: (_: Element, listener: () => void) => (near = listener, () => {}) }
  const chat = reactive({
    messages: [] as { key: number }[], begun: true, loading: false, failed: false, open() {},
    older: true, loadingMore: false, moreFailed: false, loadMore: () => void (chat.messages = [...messages(0, 1000), ...chat.messages]),
  })
  const { view } = placeOnPage(ChatLog, {
    props: { chat, loadingText: '', greeting: '' },
    slots: { default: ({ first }: { first: number }) => `[${chat.messages.slice(first).map(({ key }) => key).join()}]` },
  })
  const drawn = () => {
    const keys = /\[(.*)\]/.exec(view.text())![1]!.split(',')
    return [Number(keys[0]), Number(keys.at(-1))]
  }
  const happens = async (what: () => void) => (what(), await nextTick(), drawn())
  const nextFrame = async () => (await new Promise(requestAnimationFrame), await nextTick(), drawn())

  expect(await happens(() => (chat.messages = messages(1000, 1050)))).toEqual([1010, 1049])
  // Older messages wait for the next frame: before it, a touch would make the log jump.
  expect(await happens(() => near())).toEqual([1010, 1049])
  expect(await nextFrame()).toEqual([1000, 1049])
  expect(await happens(() => near())).toEqual([1000, 1049])
  expect(await nextFrame()).toEqual([960, 1049])
  expect(await happens(() => (chat.messages = [...chat.messages, { key: 1050 }]))).toEqual([1011, 1050])
})

test('a screen reader reads new messages of the other person, the first one too, and none again when the member resends one, and tells that one wasn\'t sent', async () => {
  const chat = reactive({
    messages: [] as { key: number, mine?: boolean, unsent?: boolean }[], begun: false, loading: false, failed: false, open() {},
    older: false, loadingMore: false, moreFailed: false, loadMore() {},
  })
  const { view } = placeOnPage(ChatLog, {
    props: { chat, loadingText: '', greeting: '' },
    slots: { default: () => chat.messages.map(({ key, mine, unsent }) => h('p', { key, class: ['chat-line', { mine, unsent }] }, `${key}`)) },
  })
  const heard = async (...keys: number[]) => {
    Object.assign(chat, { begun: true, messages: keys.map(key => ({ key, mine: key < 0 })) })
    await nextTick()
    await nextTick()
    return view.get('[role=status]').text()
  }
  expect(await heard()).toBe('')
  expect(await heard(5)).toBe('5')
  expect(await heard(3, 4, 5, 6, -1)).toBe('6')
  // The other person's message comes before the member's own, which is still being sent.
  expect(await heard(3, 4, 5, 6, 7, -1)).toBe('7')
  expect(await heard(3, 4, 5, 6, 7, -2)).toBe('7')
  chat.messages.at(-1)!.unsent = true
  await nextTick()
  await nextTick()
  expect(view.get('[role=status]').text()).toBe('发送失败')
})
