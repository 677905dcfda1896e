/** Faces of gift cards: a wrapped card with the thing that its name mentions. */
import { drawGift } from './gift'
import { disc, lit, path, placed, row, shaded, sheer, type Sheet } from './sheet'

const [red, violet, green, orange, blue, pink] = ['#e2485f', '#6a58c9', '#2f9a8c', '#e8833a', '#3d7fd0', '#c74f8f']
/** The colour of a card's paper by the thing on it, so that the thing stands out and the cards differ. */
const papers: Readonly<Record<string, string | undefined>> = {
  'birthday-cake': pink, rose: green, 'party-star': violet, heart: violet, 'teddy-bear': blue, rocket: blue, crown: pink, diamond: red,
  castle: orange, car: green, ring: violet, 'sunny-star': red,
}

export function drawGiftCard(sheet: Sheet, slug: string): string {
  const { w, h, chance } = sheet
  const paper = papers[slug] ?? chance.pick([red, violet, green, orange, blue, pink])
  const ribbon = sheet.linear(['#fff3d0', '#f8cf78', '#fff0c4'], 90)
  const [x, y] = [w * 0.56, h * 0.5]
  const light = sheer('#ffffff', 0.1)
  return [
    path(`M0 0H${w}V${h}H0Z`, sheet.linear([lit(paper, 0.28), paper, shaded(paper, 0.24)], 30)),
    row(5, i => disc(w * (0.1 + i * 0.22), i % 2 ? h * 0.05 : h * 0.98, chance.between(24, 58), light)),
    path(`M${w * 0.13} 0h13V${h}h-13Z`, ribbon), path(`M0 ${h * 0.72}H${w}v13H0Z`, ribbon),
    placed(w * 0.13 + 6.5, h * 0.72 + 6.5, 1, 0,
      path('M0 0C-34 -34 -52 -12 -36 4C-24 14 -8 8 0 0C34 -34 52 -12 36 4C24 14 8 8 0 0Z', ribbon), disc(0, 0, 8, '#f3bd55')),
    placed(x - w * 0.36, y - h * 0.4, 0.72, 0, drawGift(sheet, slug)),
  ].join('')
}
