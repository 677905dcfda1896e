/** The colours that the shop has chosen for its pages. */
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'

/** Each theme's main colour, dark enough for words on white. */
const colours = {
  default: '#D23118', green: '#108335', blue: '#2471A8', pink: '#CC3365', gold: '#9D651D', purple: '#8F49E0', yellow: '#A16302', black: '#222222',
} as const

const chosen = remember(() => ({ theme: 'default' as keyof typeof colours }))

export const themeName = () => chosen.theme

export const themeColour = () => colours[chosen.theme]

control('site/theme', 'Gives the shop another colour theme. Phones learn of it when they start again.',
  { theme: Object.keys(colours) as (keyof typeof colours)[] }, ({ theme }) => {
    chosen.theme = theme
  })
