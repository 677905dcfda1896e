import { expect, test } from 'vitest'
import type { DiyIconStyle, TabBar, TabBarItem } from '@/types/navigation'
import { getTabLabelColor, merchantBottomNav, normalizeBottomNavConfig } from './bottomNav'

const colours = (...iconColor: string[]) => ({ iconColor, fontSize: 80 }) as DiyIconStyle

function tab(selected: string[], more: Partial<TabBarItem> = {}): TabBarItem {
  return {
    id: 'a', text: 'A', link: { wap_url: '/pages/index/index' }, icon_type: 'icon', selected_icon_type: 'icon',
    iconPath: '', selectedIconPath: '', style: colours('#888888'), selected_style: colours(...selected), ...more,
  }
}
const message = (more: Partial<TabBarItem> = {}) => tab([], { id: 'm', link: { wap_url: '/pages/message/index?a=1' }, style: colours(), ...more })
const bar = (list: TabBarItem[], more: Partial<TabBar> = {}): TabBar =>
  ({ type: 1, theme: 'default', backgroundColor: '', textColor: '#aaa', textHoverColor: '#bbb', list, ...more })

test('a message tab without glyphs or colours takes them from its neighbours', () => {
  const record = bar([tab(['#333'], { id: '1' }), tab(['#F00'], { id: '2' }), message()])
  expect(normalizeBottomNavConfig(record)).toBe(record)
  expect(record.list[2]).toMatchObject({
    iconPath: 'icondiy icon-system-chat-3-line', selectedIconPath: 'icondiy icon-system-chat-3-fill',
    style: { iconColor: ['#888888'] }, selected_style: { iconColor: ['#F00'] },
  })
})

test.each([
  ['both', { icon_type: 'img', selected_icon_type: 'img', iconPath: 'a.png' }, { icon_type: 'img', iconPath: 'a.png' }],
  ['the selected one', { selected_icon_type: 'img', iconPath: 'old' }, { icon_type: 'icon', iconPath: 'icondiy icon-system-chat-3-line' }],
] as const)('a message tab whose pictures are %s gets a glyph when selected', (_, icons, unselected) => {
  const record = normalizeBottomNavConfig(bar([tab(['#F00']), message({ ...icons, selected_style: colours('#0F0', '#00F') })]))
  expect(record.list[1]).toMatchObject({
    ...unselected, selected_icon_type: 'icon', selectedIconPath: 'icondiy icon-system-chat-3-fill',
    selected_style: { fontSize: 80, iconColor: ['#F00'] },
  })
})

test.each([
  ['the first one that is not dark', [['#333'], ['#F00'], ['#0F0']], '#bbb', '#F00'],
  ['that of the labels', [['#333'], []], '#bbb', '#bbb'],
  ['gold', [['#333'], ['#000000']], '#000', '#C9A86C'],
])('the colour of a selected message tab is %s', (_, others, textHoverColor, colour) => {
  const bare = message({ style: undefined, selected_style: undefined })
  const record = normalizeBottomNavConfig(bar([bare, ...others.map(one => tab(one))], { textHoverColor }))
  expect(record.list[0]!.selected_style!.iconColor).toEqual([colour])
})

test('a message tab keeps the rest of its gradient', () => {
  const record = normalizeBottomNavConfig(bar([tab(['#F00']), message({ selected_style: colours('#000', '#00F') })]))
  expect(record.list[1]!.selected_style!.iconColor).toEqual(['#F00', '#00F'])
})

test('the merchant navigation and what is no record stay as they are', () => {
  const before = structuredClone(merchantBottomNav)
  expect(normalizeBottomNavConfig(merchantBottomNav)).toEqual(before)
  expect(normalizeBottomNavConfig({ list: 'x' } as never)).toEqual({ list: 'x' })
})

test.each([
  ['of the bar when it is decorated', bar([tab(['#F00'])], { theme: 'diy' }), '#aaa', '#bbb'],
  ['of their icons', bar([tab(['#F00'])]), '#888888', '#F00'],
  ['dark when the icon says so', bar([tab(['#333333'])]), '#888888', '#333333'],
  ['of another tab when its own has none', bar([tab([]), message({ selected_style: colours('#0F0') }), tab(['#000000']), tab(['#00F'])]),
    '#888888', '#00F'],
  ['of another tab for a message tab in black', bar([message({ selected_style: colours('#000000') }), tab(['#00F'])]), '#333333', '#00F'],
  ['of the bar when no tab has one', bar([tab([])]), '#888888', '#bbb'],
  ['gold when nothing has one', bar([tab([])], { textHoverColor: '' }), '#888888', '#D4AF37'],
])('labels have the colour %s', (_, record, unselected, selected) => {
  expect([false, true].map(chosen => getTabLabelColor(record, record.list[0]!, chosen))).toEqual([unselected, selected])
})

test('an address or a colour that is a number breaks nothing', () => {
  const odd = { ...tab(['#F00']), link: { wap_url: 7 }, selected_style: { iconColor: [333] } }
  expect(normalizeBottomNavConfig(bar([odd as never, message()])).list).toHaveLength(2)
})
