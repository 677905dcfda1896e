import { pickedOf } from '../../desk/paging'
import { shop } from '../../desk/shop'
import { cutsOf, goodsToCut, runningCut } from './cuts'

shop.forAnyone('/bargain/api/goods/lists', (form, visitor) => {
  const running = form.number('is_exclude_bargaining') ? cutsOf(visitor).map(({ bargain_id }) => bargain_id) : []
  const free = goodsToCut().filter(({ bargain_id }) => !running.includes(bargain_id))
  return pickedOf(free, form, 'id_arr', 'bargain_id') ?? free.slice(0, form.number('num'))
})

shop.forAnyone('/bargain/api/goods/bargainingList', (_, visitor) => cutsOf(visitor).map(runningCut))
