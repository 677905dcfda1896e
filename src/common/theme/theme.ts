/** The chosen theme as style variables. */
import { computed } from 'vue'
import { store } from '@/store/state'
import { colourBlend, readableColour } from './colour'
import type { Theme } from './themes'

const INITIAL_TAB_BAR_HEIGHT = '56px'

/** Style text for everything on the screen. */
export const themeColor = computed(() => styleVariables(store.themeStyle, store.tabBarHeight) + readableVariables(store.themeStyle))

/** Bright themes are darkened where they are read: as text, and as the ground of a button's text. */
const readableVariables = ({ main_color, main_color_shallow, btn_text_color }: Theme) =>
  `--text-accent:${readableColour(main_color, main_color_shallow)};--button-color:${readableColour(main_color, btn_text_color)};`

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
