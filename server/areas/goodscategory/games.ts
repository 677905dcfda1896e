/** The games that companions play: the top of the category tree. Below each are the kinds of company in it. */
import type { Category } from '@/types/category'

interface Game extends Category {
  child_list: Category[]
}

/** The id of a kind is its game's id with two more digits, and so on further down. */
const game = (category_id: number, category_name: string, scene: string, kinds: string[]): Game => ({
  category_id, category_name, image: `upload/game/${scene}.jpg`, image_adv: `upload/game/${scene}-700x240.jpg`,
  child_list: kinds.map((name, index) => ({ category_id: category_id * 100 + index + 1, category_name: name, image: `upload/game/${scene}-kind${index + 1}.jpg` })),
})

export const games = [
  game(72, '地铁护航', 'night-city', ['物资护航', '新人护航', '夜间护航']),
  game(3, '峰境传说', 'mountain-legend', ['排位上分', '娱乐陪玩', '英雄教学']),
  game(5, '铁甲竞技场', 'mech-arena', ['竞技场双排', '机甲配装（近战/远程）']),
  game(8, '星海远航', 'galaxy-orbit', ['星图探索', '舰队副本']),
  // Two editions of one game are two games, as escorts play one or the other.
  game(13, '极速漂移（手游）', 'drift-racing', ['赛道教学', '双人接力', '漂移入门', '道具赛搭档', '计时冲榜', '改装参谋']),
  game(14, '极速漂移（端游）', 'drift-wheels', ['排位车队', '双人接力']),
  game(15, '牌桌之夜', 'cards-night', [
    '组队开黑', '残局陪练', '象棋对弈', '围棋指导', '五子棋', '斗地主搭档', '升级搭档', '桥牌入门', '飞行棋', '狼人杀车队', '剧本推理',
  ]),
]

games[1]!.child_list[0]!.child_list = ['青铜到黄金', '铂金到钻石', '大师以上'].map((category_name, index) =>
  ({ category_id: 30101 + index, category_name, image: `upload/game/mountain-legend-rank${index + 1}.jpg` }))

/** The names of these categories, from the game down. */
export function namesOf([id, ...below]: number[], among: Category[] = games): string[] {
  const category = among.find(({ category_id }) => category_id === id)
  return category ? [category.category_name, ...namesOf(below, category.child_list)] : []
}
