/** Services that run beside the pages while a member is logged in: messages, new orders, tips and refunds. */
import { watch } from 'vue'
import { store } from '@/store/state'
import { memberId } from './memberMemory'

const present = () => store.token ? memberId() : 0

/** The code of these services is loaded once a member is logged in, while the first page is drawn. */
const load = async () => {
  const [hub, orders, tips] = await Promise.all([import('./imHub'), import('../escort/newOrders'), import('../escort/tips')])
  return { hub, orders, tips }
}

/** Milliseconds until earlier payments are looked at. By then the first page is complete, also on a slow line. */
const REFUNDS = 5000
const lookForRefunds = () => setTimeout(() => {
  import('../payment/refunds').then(({ resumeRefunds }) => resumeRefunds()).catch(() => {})
}, REFUNDS)

let services: Awaited<ReturnType<typeof load>> | undefined
let attended = 0

/** Starts, resumes or stops them, as it suits the present login. */
export async function attendMember(): Promise<void> {
  if (!services && !present()) return
  const { hub, orders, tips } = services ??= await load()
  const newcomer = present() && present() !== attended
  attended = present()
  if (newcomer) {
    orders.bootstrapEscortVoiceRemind(store.memberInfo)
    lookForRefunds()
  } else orders.resumeEscortVoiceRemind()
  tips.resumeEscortRewardRemind()
  hub.startIM()
}

/** When the network is back, the socket is opened at once instead of after its waiting time. */
export const reconnectMember = () => services?.hub.startIM()

export const attendEachLogin = () => watch(present, attendMember)
