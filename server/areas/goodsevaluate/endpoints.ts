import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { now } from '../../desk/clock'
import { control } from '../../desk/controls'
import type { Form } from '../../desk/form'
import { remember } from '../../desk/memory'
import { ownOf, type Account } from '../member/members'
import { allOrders, lineId, orderNumber } from '../order/book'
import { faceOf, rowOf } from '../order/buyerRecord'
import { goodsOf, type Order } from '../order/record'
import { pageOf } from '../../desk/paging'
import { addEvaluation, addToEvaluation, evaluationsOf } from './evaluations'

const settings = remember(() => ({ open: true }))

shop.forAnyone('/api/goodsevaluate/config', () => ({ evaluate_audit: 1, evaluate_show: 1, evaluate_status: settings.open ? 1 : 0 }))

control('goods/evaluations', 'Lets members evaluate their purchases, or stops this.', { evaluations: ['closed', 'open'] }, ({ evaluations }) => {
  settings.open = evaluations === 'open'
})

const orderIn = (form: Form<{ order_id: number | string }>, member: Account): Order => {
  const order = form.pick('order_id', ownOf(member, allOrders()))
  return rowOf(order).is_evaluate ? order : refuse('该订单暂时不能评价')
}

shop.forMember('/api/order/evluateinfo', (form, member) => {
  const order = orderIn(form, member)
  return {
    evaluate_status: order.evaluations ? 1 : 0,
    list: order.lines.map((line, place) => {
      const { sku_id, price } = line
      const ids = { order_no: orderNumber(order), order_goods_id: lineId(order, place), goods_id: goodsOf(order, line), sku_id }
      return { ...ids, ...faceOf(order, line), price: moneyText(price) }
    }),
  }
})

interface Entry {
  order_goods_id: number
  content?: string
  images?: string
  scores?: number
  again_content?: string
  again_images?: string
}

/** The evaluation of each line of the order. Refuses unless every line has a text. */
function entriesIn(form: Form<{ goods_evaluate: string }>, order: Order, words: 'content' | 'again_content') {
  const entries = Object.values(form.json('goods_evaluate')) as Entry[]
  return order.lines.map((line, place) => {
    const entry = entries.find(({ order_goods_id }) => order_goods_id === lineId(order, place))
    const content = String(entry?.[words] ?? '').trim().slice(0, 200)
    return content ? { ...entry!, goods_id: goodsOf(order, line), content } : refuse('商品的评价不能为空哦')
  })
}

shop.forMember('/api/goodsevaluate/add', (form, member) => {
  const order = orderIn(form, member)
  if (order.evaluations) refuse('该订单已评价')
  for (const { goods_id, content, images = '', scores } of entriesIn(form, order, 'content')) {
    addEvaluation({
      goods_id, member_id: member.member_id, order_id: order.order_id, create_time: now(), content, images,
      scores: Math.min(5, Math.max(1, Math.round(Number(scores)) || 5)), is_anonymous: form.number('is_anonymous') === 1 ? 1 : 0,
    })
  }
  order.evaluations = 1
})

shop.forMember('/api/goodsevaluate/again', (form, member) => {
  const order = orderIn(form, member)
  if (!order.evaluations) refuse('请先评价')
  for (const { goods_id, content, again_images = '' } of entriesIn(form, order, 'again_content')) addToEvaluation(order.order_id, goods_id, content, again_images)
  order.evaluations = 2
})

/** The grades that the tabs of the page ask for: good, middling, bad. */
const grades: Record<string, (scores: number) => boolean> = { 1: scores => scores >= 4, 2: scores => scores === 3, 3: scores => scores < 3 }
const graded = (goods_id: number, grade: string) => evaluationsOf(goods_id).filter(({ scores }) => grades[grade]?.(scores) ?? true)

shop.forAnyone('/api/goodsevaluate/getgoodsevaluate', form => {
  const count = (grade: string) => graded(form.number('goods_id'), grade).length
  return { total: count(''), haoping: count('1'), zhongping: count('2'), chaping: count('3') }
})

shop.forAnyone('/api/goodsevaluate/page', form => pageOf(graded(form.number('goods_id'), form.text('explain_type')), form))
