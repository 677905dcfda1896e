/** The games that companions play: the top of the category tree. */
export const games = [
  { category_id: 72, category_name: '地铁护航', image: 'upload/game/night-city.jpg' },
  { category_id: 3, category_name: '峰境传说', image: 'upload/game/mountain-legend.jpg' },
  { category_id: 5, category_name: '铁甲竞技场', image: 'upload/game/mech-arena.jpg' },
  { category_id: 8, category_name: '星海远航', image: 'upload/game/galaxy-orbit.jpg' },
  { category_id: 13, category_name: '极速漂移', image: 'upload/game/drift-racing.jpg' },
  { category_id: 15, category_name: '牌桌之夜', image: 'upload/game/cards-night.jpg' },
]
