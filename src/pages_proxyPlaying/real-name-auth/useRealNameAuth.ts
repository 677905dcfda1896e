/** Verifies an escort's name: by the identity card, then by the face. Only then the shop is told. */
import { computed, reactive } from 'vue'
import { getMemberInfo, openLogin } from '@/common/login/session'
import { useLoginOffer } from '@/common/login/useLoginGate'
import { leaveFor } from '@/common/page/navigation'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { ask, tellWhy } from '@/common/ask'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { hideLoading, showLoading } from '@/shell/screen/overlays'
import { onShow, usePage } from '@/shell/page'
import { store } from '@/store/state'
import { isIdCard } from './idCard'
import { proveFace } from './proveFace'

export function useRealNameAuth() {
  const page = usePage()
  const form = reactive({ realName: '', idCard: '', cardFront: '', cardBack: '', isAgree: false })
  /** True for each photo that is being uploaded. */
  const sending = reactive({ front: false, back: false })
  const isFormComplete = computed(() =>
    form.realName !== '' && isIdCard(form.idCard) && form.cardFront !== '' && form.cardBack !== '' && form.isAgree && !sending.front && !sending.back)

  const { busy, once } = useBusy()
  const jump = useDelayedJump()
  useLoginOffer()

  const startFacialAuth = () => once(async () => {
    if (!store.token) return openLogin()
    // The escort may be verified already: in another tab, or by a submission whose answer got lost.
    if (!await settle()) return
    const { passed, complaint } = await proveFace({ realName: form.realName, idCard: form.idCard }, () => page.shown)
    if (passed) await submitAuth()
    else if (complaint && page.shown) showToast({ title: complaint })
  })

  async function submitAuth(): Promise<void> {
    showLoading({ title: '认证提交中...', mask: true })
    const data = { auth_card_name: form.realName, auth_card_no: form.idCard, auth_card_front: form.cardFront, auth_card_back: form.cardBack }
    const reply = await ask('/api/member/memberAuth', data, 'quiet')
    if (reply.outcome === 'lost') await settle('网络异常，认证没能提交，请重试')
    else if (reply.outcome === 'accepted') {
      // The escort may be back on their own page already, which shows the stored record.
      void getMemberInfo(true)
      await succeed()
    } else {
      hideLoading()
      tellWhy(reply)
    }
  }

  /** Asks the shop whether the escort is verified by now. Returns true if the face check has to be repeated. */
  async function settle(complaint?: string): Promise<boolean> {
    const member = await getMemberInfo(true)
    if (!member) {
      // If the login has ended, the escort is offered a new one instead of this message.
      if (store.token) showToast({ title: '网络异常，暂时无法确认认证状态，请稍后再试' })
    } else if (member.is_auth) await succeed()
    else {
      if (complaint) showToast({ title: complaint })
      return true
    }
    return false
  }

  function succeed(): Promise<void> {
    showToast({ title: '实名认证成功！', icon: 'success' })
    return jump(() => leaveFor('/pages_proxyPlaying/proxyPlaying/proxyPlaying'), 1500)
  }

  // A verified escort leaves at once, since another name would replace their own.
  onShow(async () => {
    if (!store.token || busy.value) return
    const member = await getMemberInfo(true)
    if (member?.is_auth && page.shown && !busy.value) void once(succeed)
  })

  return reactive({ form, sending, isFormComplete, busy, startFacialAuth })
}
