/** The categories of the shop's own goods, with their ids. Those of games are in `games.ts`. */
export const shelves = { 数码外设: 201, 零食补给: 202, 玩偶手办: 203, 潮流穿搭: 204, 生活好物: 205, 卡券服务: 206 }
