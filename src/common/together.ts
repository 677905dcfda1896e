import type { Lost, Refused, Reply } from './ask'

type Parts<Whole> = { [Name in keyof Whole]: Reply<Whole[Name]> | Promise<Reply<Whole[Name]>> }

/** Makes one answer of several, for a caller that needs them all: one that is refused or lost speaks for all. */
export async function together<Whole extends object>(parts: Parts<Whole>): Promise<Reply<Whole>> {
  const replies = await Promise.all(Object.entries(parts).map(async ([name, reply]) => [name, await reply] as [string, Reply]))
  const failed = replies.find(([, { outcome }]) => outcome === 'refused') ?? replies.find(([, { outcome }]) => outcome === 'lost')
  if (failed) return failed[1] as Refused | Lost
  return { outcome: 'accepted', code: 0, message: '', data: Object.fromEntries(replies.map(([name, { data }]) => [name, data])) as Whole }
}
