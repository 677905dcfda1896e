// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { setStorage } from '@/shell/phone/storage'
import { setDefaultStoreInfo, setGlobalStoreConfig, setGlobalStoreInfo, setMapConfig, store } from '@/store/state'
import { openPage } from '@/testing/openPage'
import type { StoreInfo } from '@/types/store'
import { useStoreChoice } from './useStoreChoice'

const record = (store_id: number) => ({ store_id, store_name: `${store_id} 号店`, full_address: '浙江省,杭州市', address: '文三路 90 号' }) as StoreInfo

test.each([
  [null, 1, { asked: true, store_id: 1 }],
  [null, 0, { asked: false, store_id: 1 }],
  [record(2), 1, { asked: false, store_id: 2 }],
] as const)('a phone that no longer tells where it is, with store %j chosen and confirming %d: %j', async (chosen, confirm_popup_control, result) => {
  globalThis.shellScript = { getPosition: async () => { throw new Error('denied') } }
  setMapConfig({ tencent_map_key: '', wap_is_open: 1, wap_valid_time: 30 })
  setStorage<string>('location', { latitude: 30, longitude: 120, valid_time: 1 })
  setDefaultStoreInfo(record(1))
  setGlobalStoreInfo(chosen)
  setGlobalStoreConfig({ store_business: 'store', is_allow_change: 1, confirm_popup_control })

  const { used: choice } = openPage(useStoreChoice)
  choice.renewLocation()
  await flushPromises()
  expect({ asked: choice.asking, store_id: store.globalStoreInfo?.store_id }).toEqual(result)
  if (choice.asking) expect(choice.nearestStore!.show_address).toBe('浙江省 杭州市 文三路 90 号')
})
