import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

const tap = (person: Page, button: string | RegExp) => person.getByRole('button', { name: button }).tap()

/** Reserves a time with 小鹿 in the first store. */
async function choose(person: Page, time: string) {
  await person.goto('/pages_promotion/cardservice/service_goods/reserve_list')
  await person.getByRole('link', { name: /手柄摇杆保养/ }).tap()
  await tap(person, '确认预约')
  await expect(person.getByText('请选择门店')).toBeVisible()
  await tap(person, /^选择门店/)
  await tap(person, /西湖店/)
  await tap(person, /^选择服务人员/)
  await person.getByRole('dialog').getByRole('button', { name: '小鹿' }).tap()
  await tap(person, /^明天/)
  await tap(person, time)
  await confirm(person)
}
async function confirm(person: Page) {
  await tap(person, '确认预约')
  await expect(person.getByText('预约信息')).toBeVisible()
  await tap(person, '确认预约')
}
const own = (person: Page, time: string) => person.getByRole('article').filter({ hasText: `预约时间：2027-03-02 ${time}` })

test('two members want the same servicer at the same time; one gets it, the other the next slot, until the first cancels', async ({ user, escort, shop, expectedErrors }) => {
  await shop.control('clock/set', { time: '2027-03-01T12:30:00+08:00' })
  // The shop's answer gets lost, but the member still learns of the reservation.
  expectedErrors.push(/addreserve/)
  await shop.control('lose', { path: '/store/api/reserve/addreserve' })
  await choose(user, '14:00')
  await expect(own(user, '14:00')).toContainText('待确认')

  await choose(escort, '14:00')
  await expect(escort.getByText('该时间已被预约，请选择其他时间')).toBeVisible()
  await escort.goBack()
  await expect(escort.getByRole('button', { name: /^选择服务人员/ })).toContainText('小鹿')
  await tap(escort, '15:00')
  await confirm(escort)
  await expect(own(escort, '15:00')).toContainText('待确认')
  await escort.goBack()
  await expect(escort.getByRole('link', { name: /手柄摇杆保养/ })).toBeVisible()

  await own(user, '14:00').getByRole('link').tap()
  await expect(user.getByText('店铺名称')).toBeVisible()
  await tap(user, '取消预约')
  await tap(user, '确定')
  await expect(own(user, '14:00')).toContainText('已取消')
  await choose(escort, '14:00')
  await expect(own(escort, '14:00')).toContainText('待确认')
})
