// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { openPage } from '@/testing/openPage'
import { interrupt, logIn, logOut, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { InviteActivity } from '@/types/inviting'
import { useInviteActivity } from './useInviteActivity'

const INFO = '/inviteactivity/api/invite/info'
const CLAIM = '/inviteactivity/api/invite/claim'
const running: InviteActivity = {
  activity_name: '召集队友', remark: '', reward_image: 'upload/a.png', reward_name: '红包', start_time: 1, end_time: 2,
  progress: 60, can_claim: false, claimed: false, invite_list: [],
}

let shop: ScriptedShop
/** The time in milliseconds, and the function that draws the next frame. */
let time: number
let draw: (() => void) | undefined
beforeEach(() => {
  shop = scriptShop()
  logIn(7)
  time = 0
  draw = undefined
  Object.assign(globalThis.shellScript!, {
    ticks: () => time,
    prefersStillness: () => false,
    onEachFrame: (run: () => void) => {
      draw = run
      return () => (draw = undefined)
    },
  })
  shop.answers[INFO] = () => running
})
const frameAt = (ms: number) => {
  time = ms
  draw?.()
}

/** Waits for the shop's answer, and draws the first frame. */
async function arrival() {
  await flushPromises()
  draw?.()
}

async function open(query = {}) {
  const page = openPage(useInviteActivity, { query })
  await arrival()
  return page
}

test('the progress climbs to its value and sparkles; the same value again moves nothing, a lower one falls without sparks', async () => {
  const { used: { progress }, show } = await open()
  frameAt(400)
  expect(progress).toMatchObject({ value: 52.5, moving: true, sparkling: false })
  frameAt(800)
  expect(progress).toMatchObject({ value: 60, moving: false, sparkling: true })
  progress.sparkling = false

  show()
  await arrival()
  expect([draw, progress.moving]).toEqual([undefined, false])

  shop.answers[INFO] = () => ({ ...running, progress: 40 })
  show()
  await arrival()
  frameAt(1600)
  expect(progress).toMatchObject({ value: 40, sparkling: false })
})

test('the progress is at its end at once when the member leaves midway, or when the phone reduces motion', async () => {
  const { used: { progress }, hide, show } = await open()
  frameAt(200)
  hide()
  expect([progress.value, progress.moving, draw]).toEqual([60, false, undefined])

  globalThis.shellScript!.prefersStillness = () => true
  shop.answers[INFO] = () => ({ ...running, progress: 80 })
  show()
  await arrival()
  expect(progress).toMatchObject({ value: 80, moving: false, sparkling: false })
})

test('the later of two loads decides where the progress ends', async () => {
  const { used: { progress }, show } = await open()
  frameAt(300)
  shop.answers[INFO] = () => ({ ...running, progress: 80 })
  show()
  await arrival()
  frameAt(1100)
  expect(progress.value).toBe(80)
})

test('the activity stays when a later load is lost or refused, and goes only when the shop says that there is none', async () => {
  const { used: inviting, show } = await open()
  for (const answer of [interrupt, () => refuse('系统繁忙')]) {
    shop.answers[INFO] = answer
    show()
    await arrival()
    expect(inviting.activity.data).toEqual(running)
  }

  shop.answers[INFO] = () => null
  show()
  await arrival()
  expect([inviting.activity.data, inviting.none]).toEqual([undefined, true])
})

test.each([
  { name: 'an accepted claim is celebrated', answer: () => null, after: { can_claim: true }, celebrated: true, toasts: [] },
  { name: 'a refused claim tells the shop\'s reason', answer: () => refuse('活动已结束'), after: { can_claim: true }, celebrated: false, toasts: ['活动已结束'] },
  { name: 'a claim that is refused without a reason still tells the member', answer: () => refuse(), after: { can_claim: true }, celebrated: false, toasts: ['领取失败'] },
  { name: 'a claim that was made although its answer got lost is celebrated', answer: () => interrupt(), after: { claimed: true }, celebrated: true, toasts: [] },
  { name: 'a claim that never reached the shop can be made again', answer: () => interrupt(), after: { can_claim: true }, celebrated: false, toasts: ['网络异常，请稍后再试'] },
])('$name', async ({ answer, after, celebrated, toasts }) => {
  shop.answers[INFO] = () => ({ ...running, progress: 100, can_claim: true })
  const { used: inviting } = await open()
  shop.answers[INFO] = () => ({ ...running, progress: 100, ...after })
  shop.answers[CLAIM] = answer
  await Promise.all([inviting.claim(), inviting.claim()])
  expect([shop.count(CLAIM), inviting.celebrating, shop.toasts]).toEqual([1, celebrated, toasts])
  expect(inviting.activity.data).toMatchObject({ claimed: celebrated, can_claim: !celebrated })
})

test('a claim whose answer got lost is celebrated, even if the page was shown again during the look-up', async () => {
  shop.answers[INFO] = () => ({ ...running, progress: 100, can_claim: true })
  const { used: inviting, show } = await open()
  shop.answers[CLAIM] = () => interrupt()
  const lookups = shop.hold(INFO)
  const claim = inviting.claim()
  await flushPromises()
  show()
  await flushPromises()
  for (const answer of lookups) {
    answer({ ...running, progress: 100, claimed: true })
    await flushPromises()
  }
  await claim
  expect([lookups.length, inviting.celebrating, shop.toasts]).toEqual([2, true, []])
})

test('a friend who comes by the link is bound to the member who shared it, and a full picture address stays as it is', async () => {
  shop.answers['/api/Member/alterShareRelation'] = () => null
  const reward_image = 'http://img.example/a.png?size=2,3'
  shop.answers[INFO] = () => ({ ...running, reward_image })
  const { used: inviting } = await open({ source_member: '3' })
  expect(shop.sent('/api/Member/alterShareRelation')).toMatchObject([{ share_member: '3' }])
  expect(inviting.link).toMatch(/\/pages_promotion\/inviteactivity\/index\?source_member=7$/)
  expect(inviting.image).toBe(reward_image)
  logOut()
  expect(inviting.link).toMatch(/inviteactivity\/index$/)
})
