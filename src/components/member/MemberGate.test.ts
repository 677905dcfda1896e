// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import MemberGate from './MemberGate.vue'

test('the page shows the known record at once, and then the changes that the member has made on another phone', async () => {
  const shop = scriptShop()
  logIn(7, { mobile: '' })
  const opened = placeOnPage(MemberGate, { slots: { default: '<template #default="{ member }">{{ member.mobile || "去绑定" }}</template>' } })
  await flushPromises()
  expect(opened.view.text()).toBe('去绑定')
  shop.answers['/api/member/info'] = () => ({ member_id: 7, status: 1, mobile: '13800010001' })
  opened.show()
  await flushPromises()
  expect(opened.view.text()).toBe('13800010001')
})
