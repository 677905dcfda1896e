import { computed, reactive, ref } from 'vue'
import { openCentre } from '@/common/login/openCentre'
import { UNSURE } from '@/common/login/passwordRules'
import { getMemberInfo } from '@/common/login/session'
import { useSmsCode } from '@/common/login/useSmsCode'
import { leaveForAddress, redirectTo } from '@/common/page/navigation'
import { knownRoute } from '@/common/page/outsideAddress'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { ask, onlyZero, tellWhy } from '@/common/ask'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { showModal } from '@/shell/screen/overlays'
import { onShow, usePage } from '@/shell/page'

/** Sets the password for payments from the balance. The member proves their number with a code, then types the password twice. */
export function usePayPassword(mobile: string) {
  const page = usePage()
  const { back = '' } = page.query
  /** 0 asks for the code, 1 for the new password, 2 for the same password again. */
  const step = ref<0 | 1 | 2>(0)
  /** The digits that have been typed. */
  const typed = ref('')
  const isClick = computed(() => typed.value.length === (step.value ? 6 : 4))
  /** The key and the code that prove to the shop who sets the password. */
  const proof = reactive({ key: '', code: '' })
  let password = ''

  const sms = useSmsCode()
  async function sendCode(): Promise<void> {
    proof.key = await sms.send(async () => {
      const reply = await ask('/api/member/paypwdcode')
      if (reply.outcome === 'lost') showToast({ title: 'request:fail' })
      return reply
    }) ?? proof.key
  }

  function goOn(next: 0 | 1 | 2): void {
    step.value = next
    typed.value = ''
  }

  const jump = useDelayedJump()
  const { busy, once } = useBusy()
  const confirm = () => once(async () => {
    if (!isClick.value) return
    if (step.value === 0) {
      const reply = await ask('/api/member/verifypaypwdcode', { key: proof.key, code: typed.value }).then(onlyZero)
      if (reply.outcome !== 'accepted') return tellWhy(reply)
      proof.code = typed.value
      return goOn(1)
    }
    if (step.value === 1) {
      password = typed.value
      return goOn(2)
    }
    if (typed.value !== password) {
      showToast({ title: '两次输入的密码不一致' })
      return goOn(1)
    }
    const reply = await ask('/api/member/modifypaypassword', { ...proof, password })
    if (reply.outcome === 'accepted') {
      showToast({ title: '修改成功' })
      return jump(leave, 2000)
    }
    tellWhy(reply)
    // The code may be too old, or used up by a request whose answer got lost. The shop would then refuse it each time.
    const known = await ask('/api/member/verifypaypwdcode', { ...proof }, 'quiet').then(onlyZero)
    const isUsedUp = known.outcome === 'refused'
    if (reply.outcome === 'lost' && isUsedUp) showToast({ title: UNSURE })
    if (isUsedUp) {
      // The member can have another code sent at once, without the usual wait.
      proof.key = ''
      sms.reset()
      goOn(0)
    } else if (reply.outcome === 'refused') goOn(1)
  })

  function leave(): void {
    if (knownRoute(back)) leaveForAddress(back)
    else openCentre()
  }

  async function bindFirst(): Promise<void> {
    const { confirm } = await showModal({ title: '提示', content: '设置支付密码需要先绑定手机号,是否立即绑定?' })
    if (!confirm) return leave()
    redirectTo('/pages_tool/member/info_edit', { action: 'mobile', back: back ? encodeURIComponent(back) : undefined }, 'redirectTo')
  }

  let begun = false
  async function begin(): Promise<void> {
    if (begun) return
    // The member may have bound their number on another phone.
    const known = mobile || (await getMemberInfo(true))?.mobile
    if (begun || !page.shown) return
    begun = true
    await (known ? sendCode() : bindFirst())
  }
  // Guests log in on a page above this one. Their code is sent when they are back.
  onShow(() => void begin())

  return reactive({ step, typed, isClick, proof, sms, busy, sendCode, confirm })
}
