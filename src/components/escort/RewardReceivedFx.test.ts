// @vitest-environment happy-dom
import { defineComponent, h, nextTick, ref } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import type { RewardRecord } from '@/types/reward'
import CustomModal from '../ui/CustomModal.vue'
import RewardReceivedFx from './RewardReceivedFx.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const tip = (record: Partial<RewardRecord>) => record as RewardRecord

async function celebration() {
  const question = ref(false)
  const held = ref(false)
  const fx = ref<InstanceType<typeof RewardReceivedFx>>()
  const page = placeOnPage(defineComponent(() => () => [
    h(CustomModal, { visible: question.value, content: '确定要抢该订单吗？' }), h(RewardReceivedFx, { ref: fx, held: held.value }),
  ]))
  await nextTick()
  const stage = () => document.querySelector<HTMLElement>('.stage')
  return {
    page,
    question,
    held,
    show: async (record?: RewardRecord) => { fx.value!.show(record); await nextTick() },
    after: (time: number) => vi.advanceTimersByTimeAsync(time),
    text: () => stage()?.textContent?.match(/(?<=收 到 打 赏)(.*)(?=已存入可提现余额 · 点击任意处关闭)/)?.[0],
    tap: async () => {
      const tapped = stage()!
      tapped.click()
      tapped.click()
      await nextTick()
    },
  }
}

test.each([
  [{ gift_name: '皇冠', member_nickname: '小满', escort_amount: '12.5' }, '小满 送出「皇冠」+¥12.50'],
  [{ gift_name: '', member_nickname: '' }, '神秘老板 送出「礼物」+¥0.00'],
])('a tip with %o reads "%s"', async (record, text) => {
  const { show, text: shown } = await celebration()
  await show()
  expect(shown()).toBeUndefined()
  await show(tip(record))
  expect(shown()).toBe(text)
})

test('each tip shows for its time, a tap ends it earlier, and the next tip waits a moment', async () => {
  const { show, after, text, tap } = await celebration()
  for (const gift_name of ['一', '二', '三']) await show(tip({ gift_name }))
  await after(4199)
  expect(text()).toContain('一')
  await after(1)
  expect(text()).toBeUndefined()
  await after(200)
  // A tip that comes during the pause waits behind the others.
  await show(tip({ gift_name: '四' }))
  expect(text()).toBeUndefined()
  await after(200)
  expect(text()).toContain('二')
  await tap()
  expect(text()).toBeUndefined()
  await after(400)
  expect(text()).toContain('三')
  await after(4200 + 400)
  expect(text()).toContain('四')
  await after(4200 + 400)
  expect(text()).toBeUndefined()
})

test('tips wait while the escort doesn\'t see the page, or something else comes first', async () => {
  const { page, question, held, show, after, text } = await celebration()
  await show(tip({ gift_name: '一' }))
  await show(tip({ gift_name: '二' }))
  await after(1000)
  page.hide()
  await after(60_000)
  page.show()
  await after(4199)
  expect(text()).toContain('一')
  await after(1 + 400)
  expect(text()).toContain('二')
  for (const other of [question, held]) {
    other.value = true
    await after(10_000)
    expect(text()).toBeUndefined()
    other.value = false
  }
  await after(4199)
  expect(text()).toContain('二')
})
