import { reactive, ref, shallowRef } from 'vue'
import { openCentre } from '@/common/login/openCentre'
import { logout } from '@/common/login/session'
import { useLoginGate } from '@/common/login/useLoginGate'
import { HOME, redirectTo } from '@/common/page/navigation'
import { showToast } from '@/common/toast'
import { useStage } from '@/common/useStage'
import { usePage } from '@/shell/page'
import type { CancelApplication } from '@/types/membercancel'
import { applicationPage, readApplication } from './application'

/**
 * The state of a member's application to delete the account, for each page that shows it. It is loaded each time the page is shown. If the state has
 * changed, the page for the new state replaces this one. An approved application ends the login.
 */
export function useCancelApplication() {
  const page = usePage()
  const data = shallowRef<CancelApplication>()
  const loading = ref(false)
  const failed = ref(false)

  const stage = useStage()
  const load = () => stage.begin(async still => {
    loading.value = true
    const application = await still(readApplication())
    if (!page.shown) return
    loading.value = false
    failed.value = application === undefined
    if (application) follow(application)
    else if (application === null) {
      showToast({ title: '当前没有注销申请' })
      openCentre()
    }
  })

  function follow(application: CancelApplication): void {
    const wanted = applicationPage(application)
    if (wanted === `/${page.route}`) data.value = application
    if (application.status === 1) {
      logout()
      showToast({ title: '您已成功注销账号' })
      redirectTo(HOME, {}, 'reLaunch')
    } else if (wanted !== `/${page.route}`) redirectTo(wanted, {}, 'redirectTo')
  }

  useLoginGate(() => void load())
  return reactive({ data, loading, failed, load })
}
