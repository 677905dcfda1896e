/** Logging in with an account name and a password. */
import { reactive, ref, watch } from 'vue'
import { lang } from '@/common/lang'
import { ask, tellWhy } from '@/common/ask'
import { beginLogin, completeLogin, openAfterLogin } from '@/common/login/session'
import { useBusy } from '@/common/useBusy'
import { useCaptcha } from '@/common/login/useCaptcha'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { showToast } from '@/common/toast'
import { checkAloud, type Rule } from '@/common/values/validate'
import { onShow, usePage } from '@/shell/page'
import { opening } from '@/shell/stack'
import { store } from '@/store/state'

export function useLogin() {
  const page = usePage()
  /** Where the member was on his way to. */
  const { back = '' } = page.query
  const formData = reactive({ account: '', password: '' })
  /** Whether the shop asks for a picture captcha: 1 or 0. */
  const captchaConfig = ref(1)
  const captcha = useCaptcha(() => captchaConfig.value !== 0)
  const { busy: isSub, once } = useBusy()
  const jump = useDelayedJump()

  /** Opens the page that the member was on his way to. If it doesn't arrive, he is led on again when the line is back, or when he taps. */
  function leadOn(): void {
    if (store.memberInfo && page.shown && !isSub.value && !opening.value) void jump(() => openAfterLogin(back))
  }
  // His record may come when the form already stands there: it got lost after a login, or he had left his registration before it was done.
  watch(() => store.memberInfo !== null && page.shown && !isSub.value, leadOn, { immediate: true })
  onShow(leadOn)

  /** Whether somebody is logged in already. Only his record tells where he goes on, but he doesn't wait for one that gets lost again. */
  async function checkLoginStatus(): Promise<boolean> {
    if (!store.memberInfo) await completeLogin()
    if (store.token && !store.memberInfo && page.shown) openAfterLogin(back)
    return store.token !== ''
  }

  async function getCaptchaConfig(): Promise<void> {
    const { data: config } = await ask('/api/config/getCaptchaConfig')
    if (!config) return
    captchaConfig.value = config.shop_reception_login
    if (captchaConfig.value === 1) await captcha.refresh()
  }

  function loginM() {
    if (store.memberInfo) return leadOn()
    const rules: Rule[] = [
      { name: 'username', checkType: 'required', errorMsg: lang('accountPlaceholder') },
      { name: 'password', checkType: 'required', errorMsg: lang('passwordPlaceholder') },
    ]
    if (captchaConfig.value === 1 && captcha.id) rules.push({ name: 'captcha_code', checkType: 'required', errorMsg: lang('captchaPlaceholder') })
    const { account: username, password } = formData
    if (checkAloud({ username, password, captcha_code: captcha.code }, rules)) void once(logIn)
  }

  async function logIn() {
    const { account: username, password } = formData
    const reply = await captcha.attempt(fields => ask('/api/login/login', { username, password, ...fields }))
    // Whoever has left the page meanwhile isn't logged in by this answer. The captcha is used up all the same.
    if (!page.shown) return void captcha.refresh()
    if (!reply.data) return tellWhy(reply)
    if (!await beginLogin(reply.data.token)) return void captcha.refresh()
    showToast({ title: '登录成功' })
    await jump(() => openAfterLogin(back))
  }

  return { back, formData, captcha, isSub, checkLoginStatus, getCaptchaConfig, loginM }
}
