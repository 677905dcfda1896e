// @vitest-environment happy-dom
import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { diyRedirectTo } from '@/common/page/navigation'
import { refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import QxAdv from './QxAdv.vue'

vi.mock('@/common/images', async original => ({ ...await original<object>(), img: (path: string) => `/${path}` }))
vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), diyRedirectTo: vi.fn() }))

let shop: ScriptedShop

async function show(position: () => unknown) {
  shop.answers['/api/adv/detail'] = position
  const view = mount(QxAdv, { props: { keyword: 'QX_TOPIC', className: 'adv-wrap' } })
  await flushPromises()
  return view
}
const adverts = (...urls: string[]) => () => ({ adv_list: urls.map((adv_url, index) => ({ adv_image: `${index}.jpg`, adv_url })) })

// A carousel turns until it is removed, even after the last test.
enableAutoUnmount(afterEach)
beforeEach(() => {
  vi.mocked(diyRedirectTo).mockClear()
  shop = scriptShop()
  globalThis.shellScript!.getImageInfo = async (src: string) => ({ width: 300, height: src === '/0.jpg' ? 100 : 150 })
})

test('one advert is a picture that follows its link', async () => {
  const view = await show(adverts('{"wap_url":"/pages_tool/goods/list"}'))
  expect(view.find('.adv-wrap .van-swipe').exists()).toBe(false)
  await view.get('img').trigger('click')
  expect(diyRedirectTo).toHaveBeenCalledWith({ wap_url: '/pages_tool/goods/list' })
})

test('several adverts turn, as high as the one in view; an advert with an empty or unreadable link leads nowhere', async () => {
  const view = await show(adverts('{"wap_url":', '', '{"wap_url":"/c"}'))
  expect(view.findAll('img').map(picture => picture.attributes('src'))).toEqual(['/0.jpg', '/1.jpg', '/2.jpg'])
  for (const picture of view.findAll('img')) await picture.trigger('click')
  expect(vi.mocked(diyRedirectTo).mock.calls).toEqual([[{ wap_url: '/c' }]])

  const carousel = view.getComponent({ name: 'van-swipe' })
  expect(carousel.attributes('style')).toContain('aspect-ratio: 3')
  carousel.vm.$emit('change', 1)
  await flushPromises()
  expect(carousel.attributes('style')).toContain('aspect-ratio: 2')
})

test('an advert whose picture is missing disappears', async () => {
  const view = await show(adverts('', '{"wap_url":"/b"}'))
  await view.get('img').trigger('error')
  expect(view.findAll('img').map(picture => picture.attributes('src'))).toEqual(['/1.jpg'])
  await view.get('img').trigger('error')
  expect(view.find('*').exists()).toBe(false)
})

test('if the first advert\'s picture is missing, the kept room has the shape of the next one', async () => {
  const info = globalThis.shellScript!.getImageInfo!
  globalThis.shellScript!.getImageInfo = src => src === '/0.jpg' ? Promise.reject(new Error('missing')) : info(src)
  expect((await show(adverts('', ''))).get('img').attributes('src')).toBe('/1.jpg')
  shop.hold('/api/adv/detail')
  expect(mount(QxAdv, { props: { keyword: 'QX_TOPIC' } }).get('.adv-room').attributes('style')).toBe('aspect-ratio: 2 / 1;')
})

test('adverts have room before they load: the room that they took last time, or the usual one', async () => {
  const rooms = async () => {
    const waiting = shop.hold('/api/adv/detail')
    const view = mount(QxAdv, { props: { keyword: 'QX_CARD' } })
    const room = view.find('.adv-room').attributes('style')
    return { room, answer: async (position: unknown) => (waiting[0]!(position), await flushPromises()) }
  }
  const first = await rooms()
  await first.answer(adverts('')())
  const second = await rooms()
  await second.answer({ adv_list: [] })
  expect([first.room, second.room]).toEqual(['aspect-ratio: 2.34375 / 1;', 'aspect-ratio: 3 / 1;'])
  expect(mount(QxAdv, { props: { keyword: 'QX_CARD' } }).find('*').exists()).toBe(false)
})

test.each([['a refusal', () => refuse()], ['no position', () => null], ['a position without adverts', adverts()]])('%s draws nothing', async (_, position) => {
  expect((await show(position)).find('*').exists()).toBe(false)
})
