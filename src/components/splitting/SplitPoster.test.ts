// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { refuse, scriptShop } from '@/testing/scriptedShop'
import SplitPoster from './SplitPoster.vue'

const POSTER = '/hongbao/api/hongbao/poster'

test('a poster that fails to load says why, and can be loaded again', async () => {
  const shop = scriptShop()
  shop.answers[POSTER] = () => refuse('海报生成失败')
  const { view } = placeOnPage(SplitPoster, { props: { kind: 'hongbao' } }, { query: { hongbao_id: '4', group_id: '', inviter_id: '7' } })
  await flushPromises()
  expect(shop.sent(POSTER)).toMatchObject([{ hongbao_id: '4', group_id: '0', inviter_id: '7' }])
  expect(view.text()).toContain('海报生成失败')

  shop.answers[POSTER] = () => ({ path: 'upload/poster/3.png' })
  globalThis.shellScript!.getImageInfo = () => Promise.reject(new Error('offline'))
  await view.get('button').trigger('click')
  await flushPromises()
  expect(view.text()).toContain('加载失败')

  globalThis.shellScript!.getImageInfo = async () => ({ width: 3, height: 4 })
  await view.get('button').trigger('click')
  await flushPromises()
  expect(view.get('img[alt="分享海报"]').attributes('src')).toMatch(/upload\/poster\/3\.png$/)
})
