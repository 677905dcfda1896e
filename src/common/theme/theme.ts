/** The chosen theme as style variables. */
import { computed } from 'vue'
import { store } from '@/store/state'
import type { Theme } from '@/store/themes'
import { colourBlend, readableColour } from './colour'

const INITIAL_TAB_BAR_HEIGHT = '56px'

/** Style text for everything on the screen. */
export const themeColor = computed(() => styleVariables(store.themeStyle, store.tabBarHeight) + readableVariables(store.themeStyle))

/** The shades that colours are darkened towards. Black would make orange brown, red brick and gold mud. */
const ORANGE = '#c43000'
const RED = '#c00000'
const AMBER = '#8c4b00'

/** The ground of most pages. Some themes have a lighter one behind their own words. */
const GROUND = '#f5f6fa'

/** Bright themes are darkened where they are read: as text, and as the ground of a button's text. */
export function readableVariables(theme: Theme): string {
  const { main_color, main_color_shallow, btn_text_color, aux_color, price_color, goods_detail } = theme
  const { goods_price, goods_btn_color_shallow, goods_cart_num_corner } = goods_detail
  const mainShade = ['gold', 'yellow'].includes(theme.name) ? AMBER : undefined
  const words = { 'text-accent': [main_color, mainShade], 'price-color': [price_color, RED], 'goods-price': [goods_price, RED] } as const
  const grounds = {
    'base-help-color': [aux_color, ORANGE], 'goods-btn-color-shallow': [goods_btn_color_shallow, ORANGE],
    'goods-cart-num-corner': [goods_cart_num_corner, RED],
  } as const
  return [
    ...Object.entries(words).map(([name, [colour, shade]]) =>
      [name, readableColour(readableColour(colour, main_color_shallow, shade), GROUND, shade)]),
    ...Object.entries(grounds).map(([name, [colour, shade]]) => [name, readableColour(colour, '#ffffff', shade)]),
    ['button-color', readableColour(main_color, btn_text_color, mainShade)],
  ].map(([name, value]) => `--${name}:${value};`).join('')
}

export function styleVariables(theme: Theme, tabBarHeight: string): string {
  const variables: [name: string, value: string][] = [['base-color', theme.main_color], ['base-help-color', theme.aux_color]]
  if (tabBarHeight !== INITIAL_TAB_BAR_HEIGHT) variables.push(['tab-bar-height', tabBarHeight])
  for (const [key, value] of Object.entries(theme)) {
    if (typeof value === 'string') variables.push([key, value])
    else variables.push(...Object.entries(value))
  }
  for (const tenths of [9, 8, 7, 6, 5]) {
    variables.push([`base-color-light-${tenths}`, colourBlend(theme.main_color, '#ffffff', tenths / 10)])
  }
  return variables.map(([name, value]) => `--${name.replaceAll('_', '-')}:${value};`).join('')
}
