/** What runs beside the pages for whoever is logged in: messages, new orders and tips. */
import { watch } from 'vue'
import { store } from '@/store/state'
import { memberId } from './memberMemory'

const present = () => store.token ? memberId() : 0

/** Their code comes with the first member, beside his first page. */
const load = async () => {
  const [hub, orders, tips] = await Promise.all([import('./imHub'), import('../escort/newOrders'), import('../escort/tips')])
  return { hub, orders, tips }
}
let services: Awaited<ReturnType<typeof load>> | undefined
let attended = 0

/** Starts, resumes or stops them, as it suits the present login. */
export async function attendMember(): Promise<void> {
  if (!services && !present()) return
  const { hub, orders, tips } = services ??= await load()
  const newcomer = present() && present() !== attended
  attended = present()
  if (newcomer) orders.bootstrapEscortVoiceRemind(store.memberInfo)
  else orders.resumeEscortVoiceRemind()
  tips.resumeEscortRewardRemind()
  hub.startIM()
}

/** The network is back: the next attempt needn't wait its turn. */
export const reconnectMember = () => services?.hub.startIM()

export const attendEachLogin = () => watch(present, attendMember)
