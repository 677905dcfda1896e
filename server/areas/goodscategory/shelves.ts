/** Where the shop's own goods stand, by category id; the games of the companions have theirs beside it. */
export const shelves = { 数码外设: 201, 零食补给: 202, 玩偶手办: 203, 潮流穿搭: 204, 生活好物: 205, 卡券服务: 206 }
