/** The skills that escorts publish and change themselves. */
import type { Asked } from '@/types/endpoints'
import type { EscortSkill } from '@/types/skill'
import { pathIn } from '../../desk/address'
import { newId } from '../../desk/clock'
import type { Form } from '../../desk/form'
import { pageOf } from '../../desk/paging'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { games, namesOf } from '../goodscategory/games'
import type { Account } from '../member/members'
import { secondsOf } from '../upload/voices'
import { allGoods, enlist, imagesOf } from './catalogue'
import { newSkill, type Goods } from './listing'

/** The newest first. */
const skillsOf = ({ member_id }: Account) => allGoods()
  .filter(({ skill, dailian_id }) => skill && dailian_id === member_id && !skill.deleted).reverse()

const recordOf = (goods: Goods): EscortSkill => {
  const { goods_id, goods_name, content, skus, on_sale } = goods
  const { categories, rank, hours, voice } = goods.skill!
  const [base_price, sweet_price] = skus.map(({ cents }) => cents / 100)
  return {
    goods_id, category_name: namesOf(categories).join('/'), goods_name, goods_image: imagesOf(goods).join(), goods_content: content,
    base_price, sweet_price, price: base_price, duanwei: rank, receive_time: hours, goods_voice: voice, voice_duration: secondsOf(voice),
    status: on_sale ? 'online' : 'offline',
  }
}

shop.forEscort('/api/goods/dlGoodsLists', (form, escort) => {
  const { list, count } = pageOf(skillsOf(escort), form)
  return { list: list.map(recordOf), count }
})

function write(goods: Goods, form: Form<Asked<'/api/goods/addGoods'>>) {
  const prices = [form.number('base_price'), form.number('sweet_price')].map(price => Math.round(price * 100))
  const images = form.text('goods_image').split(',').filter(Boolean).map(pathIn)
  const [goods_name, rank, hours] = (['goods_name', 'duanwei', 'receive_time'] as const).map(field => form.text(field).trim().slice(0, 100))
  if (!goods_name || !rank || !hours || !images.length) return refuse('请完善技能资料')
  if (![...images, pathIn(form.text('goods_voice'))].every(path => !path || path.startsWith('upload/'))) refuse('请重新上传照片和录音')
  if (prices.some(cents => cents <= 0)) refuse('价格需大于0')

  const chosen = form.text('category_id').split(',').map(Number)
  const kinds = games.find(({ category_id }) => category_id === chosen[0])?.child_list ?? refuse('请选择游戏')
  if (!kinds.some(({ category_id }) => category_id === chosen[1])) refuse('请选择陪玩类型')
  // Escorts choose the game and the kind of company. A category below these, which the shop has given, stays while both are the same.
  const before = goods.skill?.categories ?? []
  const categories = chosen.every((id, level) => id === before[level]) ? before : chosen

  goods.skus.forEach((sku, kind) => (sku.cents = prices[kind]!))
  Object.assign(goods, {
    goods_name, images, content: form.text('goods_content').trim(), category_id: chosen[0]!,
    skill: { categories, rank: rank!, hours: hours!, voice: pathIn(form.text('goods_voice')) },
  } satisfies Partial<Goods>)
}

shop.forEscort('/api/goods/addGoods', (form, { member_id }) => {
  const goods = newSkill({ goods_id: newId(), category_id: 0, goods_name: '', dailian_id: member_id, plain: 0, sweet: 0 })
  write(goods, form)
  enlist(goods)
})

shop.forEscort('/api/goods/editGoods', (form, escort) => write(form.pick('goods_id', skillsOf(escort)), form))

const named = (form: Form<Asked<'/api/goods/deleteGoods'>>, escort: Account) =>
  skillsOf(escort).find(({ goods_id }) => goods_id === form.number('goods_ids')) ?? refuse('技能不存在或已删除')

shop.forEscort('/api/goods/goodsState', (form, escort) => {
  named(form, escort).on_sale = form.text('goods_state') === 'online'
})

/** The skill is only marked as deleted: earlier orders still show it. */
shop.forEscort('/api/goods/deleteGoods', (form, escort) => {
  const goods = named(form, escort)
  goods.on_sale = false
  goods.skill!.deleted = true
})
