import { expect, test, vi } from 'vitest'
import { showToast, toast } from './overlays'

test.each([
  ['a short message', { title: '已收藏' }, 1500],
  ['a long message', { title: '订单金额已更新，请重新提交' }, 1950],
  ['a long message that blocks taps', { title: '未找到服务信息，请返回后重新选择', mask: true, duration: 1000 }, 1000],
])('%s stays until it is read, or its time is over', (_, message, time) => {
  vi.useFakeTimers()
  showToast(message)
  vi.advanceTimersByTime(time - 1)
  expect(toast.value).toMatchObject(message)
  vi.advanceTimersByTime(1)
  expect(toast.value).toBeUndefined()
})
