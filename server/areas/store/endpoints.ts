import { shop } from '../../desk/shop'
import { pageOf } from '../../desk/paging'
import { placeIn, stores, storesFrom } from './stores'

shop.forAnyone('/api/store/page', form => {
  const [keyword, ids] = [form.text('keyword'), form.text('store_ids').split(',').filter(Boolean).map(Number)]
  return {
    list: storesFrom(placeIn(form)).filter(({ store_id, store_name, address }) =>
      `${store_name}${address}`.includes(keyword) && (!form.has('store_ids') || ids.includes(store_id))),
  }
})

shop.forAnyone('/api/store/info', form => storesFrom(placeIn(form)).find(({ store_id }) => store_id === form.number('store_id')) ?? null)

/** The stores with these numbers. An order's checkout has told which ones may serve it. */
shop.forAnyone('/api/store/getStorePage', form => {
  const ids = form.text('store_ids').split(',').map(Number)
  return pageOf(storesFrom(placeIn(form), stores.filter(({ store_id }) => ids.includes(store_id))), form)
})

shop.forAnyone('/api/store/getLocation', form => {
  const [nearest] = storesFrom(placeIn(form))
  return { formatted_addresses: { recommend: nearest?.distance === undefined ? '' : `${nearest.full_address!.split(',').slice(1).join('')}${nearest.address}附近` } }
})
