/** The parts of the home page that aren't in its layout: the lottery, the ranking of escorts and customer service. */
import { shallowRef, watch } from 'vue'
import { ask } from '@/common/ask'
import { openLogin } from '@/common/login/session'
import { openAddress, redirectTo } from '@/common/page/navigation'
import { showToast } from '@/common/toast'
import { useStage } from '@/common/useStage'
import { isOn } from '@/components/diy-components/frame'
import { onHide, onShow } from '@/shell/page'
import { getStorage, setStorage } from '@/shell/phone/storage'
import { navigateTo } from '@/shell/stack'
import { store } from '@/store/state'
import type { LotteryBanner } from '@/types/lotteryBanner'

/** How long the page waits for the lottery's banner before it draws the parts below it, in milliseconds. */
const PATIENCE = 1000

const BANNER = 'lotteryBanner'

export function useHomePage() {
  /** The lottery's banner. It is null until the shop has said whether there is one. Meanwhile the banner of the last visit is shown. */
  const lotteryBanner = shallowRef<LotteryBanner | null | undefined>(getStorage(BANNER) || null)
  setTimeout(() => {
    if (lotteryBanner.value === null) lotteryBanner.value = undefined
  }, PATIENCE)

  const stage = useStage()
  const fetchLotteryBanner = () => stage.begin(async still => {
    const { data: banner } = await still(ask('/lotterybanner/api/banner/info', 'twice'))
    lotteryBanner.value = banner && isOn(banner.enable) && banner.image ? banner : undefined
    setStorage(BANNER, lotteryBanner.value ?? '')
  })

  function onLotteryBannerClick() {
    const link = lotteryBanner.value?.link?.trim()
    if (!link) return
    if (!/^https?:\/\//.test(link)) return openAddress(link)
    navigateTo(`/pages_tool/webview/webview?src=${encodeURIComponent(link)}`).catch(() => showToast({ title: '不支持的链接' }))
  }

  const goRankPage = () => redirectTo('/pages_proxyPlaying/rank/index', { category_id: 72, category_name: encodeURIComponent('地铁护航') })

  const openChat = () => redirectTo('/pages_tool/chat/im', { to_member_id: 0 })

  /** Whether a guest has tapped customer service and has to log in first. */
  let pendingCsAfterLogin = false
  function goCustomerService() {
    if (store.token) return openChat()
    pendingCsAfterLogin = true
    openLogin('/pages_tool/chat/im?to_member_id=0')
  }

  watch(() => store.token !== '', loggedIn => {
    if (!loggedIn || !pendingCsAfterLogin) return
    pendingCsAfterLogin = false
    openChat()
  })
  // Once the login page is open, the login itself leads to the chat.
  onHide(() => {
    if (!store.token) pendingCsAfterLogin = false
  })
  onShow(fetchLotteryBanner)

  return { lotteryBanner, onLotteryBannerClick, goRankPage, goCustomerService }
}
