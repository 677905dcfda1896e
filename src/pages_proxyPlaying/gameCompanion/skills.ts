/** The escort's skills, as the shop keeps them. */
import { img } from '@/common/images'
import { ask, onlyZero } from '@/common/ask'
import { asPage, type Page } from '@/common/askPage'
import { usePagedList, type PageRequest } from '@/common/usePagedList'
import type { EscortSkill, SkillFields } from '@/types/skill'

/** Loads a page of skills. If that fails, the error's message can be shown to the escort. */
export async function fetchSkills({ page, page_size }: PageRequest): Promise<Page<EscortSkill>> {
  const reply = await ask('/api/goods/dlGoodsLists', { page, pageSize: page_size, search_text: '' }, 'quiet').then(onlyZero).then(asPage)
  if (reply.outcome === 'lost') throw new Error('网络异常，获取技能列表失败')
  if (reply.outcome === 'refused') throw new Error(reply.message || '获取技能列表失败')
  return reply.data
}

/** Looks through all of the escort's skills. Fails when the shop can't be asked. */
export async function findSkill(isWanted: (skill: EscortSkill) => boolean): Promise<EscortSkill | undefined> {
  const all = usePagedList(fetchSkills, 'goods_id')
  const found = () => all.items.find(isWanted)
  do await all.more()
  while (!found() && !all.failed && !all.ended)
  if (all.failed) throw new Error('The shop can\'t be asked.')
  return found()
}

/** A skill as it was sent: its fields, and the `category_name` under which the shop then lists it. */
export interface SentSkill {
  fields: SkillFields
  category_name: string
}

/** Tells whether `skill` is the one that was sent. Only the paths of pictures and voices count, since the shop may change their server. */
export function isSame(skill: EscortSkill, { fields, category_name }: SentSkill): boolean {
  const pathsOf = (addresses = '') => addresses.split(',').map(address => img(address).replace(/^https?:\/\/[^/]*/, '')).join()
  return `${skill.category_name}/`.startsWith(`${category_name}/`)
    && (['goods_image', 'goods_voice'] as const).every(field => pathsOf(skill[field]) === pathsOf(fields[field]))
    && (['base_price', 'sweet_price'] as const).every(field => Number(skill[field]) === fields[field])
    && (['goods_name', 'goods_content', 'duanwei', 'receive_time'] as const).every(field => (skill[field] ?? '') === fields[field])
}

/** A price as the shop writes it, or an empty text for none, which may come as 0. */
export const skillPrice = (price: EscortSkill['price']) => Number(price) ? String(price) : ''

/** The price of a skill. Two different prices become a range. */
export function formatSkillPrice({ base_price, price, sweet_price }: EscortSkill): string {
  const [plain, sweet] = [skillPrice(base_price) || skillPrice(price), skillPrice(sweet_price)]
  return plain && sweet && plain !== sweet ? `${plain}-${sweet}` : plain || sweet || '0'
}
