/** Walks for `searchAll`, in a process of its own. */
import { openAreas } from '../server/desk/openShop'
import { starter, type Start } from './client'
import { search, type Search } from './search'

let start: Promise<Start>
/** The code of the client comes first. */
process.on('message', async (told: string | Search) => {
  if (typeof told === 'string') start = openAreas().then(() => starter(told))
  else process.send!(await search(await start, told))
})
