// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { loading, showLoading, showToast, toast } from '@/shell/screen/overlays'
import { openPage } from '@/testing/openPage'
import { useConsent } from './consent'

test('a member who tries again sees that the page is at work, and no longer why it failed before', () => {
  const { used: consents } = openPage(() => useConsent(() => 0))
  showToast({ title: '请求失败', duration: 10_000 })
  consents.give()
  showLoading({ title: '支付中...' })
  expect([toast.value, loading.value?.title]).toEqual([undefined, '支付中...'])
})
