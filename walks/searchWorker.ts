/** One of the processes that `searchAll` starts. */
import { openAreas } from '../server/desk/openShop'
import { starter, type Start } from './client'
import { search, type Search } from './search'

let start: Promise<Start>
/** The first message is the code of the client. Each further one asks for a search. */
process.on('message', async (message: string | Search) => {
  if (typeof message === 'string') start = openAreas().then(() => starter(message))
  else process.send!(await search(await start, message))
})
