/** The login with the member's account on the phone's platform. New members add their name, picture and mobile number. */
import { computed, reactive, ref } from 'vue'
import { ask, asSettings, tellWhy } from '@/common/ask'
import * as session from '@/common/login/session'
import { uploadAvatar } from '@/common/login/uploadAvatar'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { useCaptcha } from '@/common/login/useCaptcha'
import { useSmsCode } from '@/common/login/useSmsCode'
import { isWeiXin } from '@/common/phone/phone'
import { checkAloud, type Rule } from '@/common/values/validate'
import { platformLogin } from '@/shell/phone/device'
import { hideLoading, showLoading } from '@/shell/screen/overlays'
import { getStorage, setStorage } from '@/shell/phone/storage'
import { store } from '@/store/state'
import type { LoginReply, PlatformAccount } from '@/types/login'
import type { RegisterConfig } from '@/types/site'

/** The event of a control that the platform draws. */
interface PlatformEvent<Detail> {
  detail: Detail
}

interface Surroundings {
  /** Opens and closes the panel in which a new member completes the account. */
  openPanel(): void
  closePanel(): void
  toLogin(): void
  /** Called when this login has registered a new member. */
  welcome(): void
}

const storedAccount = () => getStorage('authInfo') || {}

/** Renames the fields for name and picture, since the shop calls them otherwise than the storage does. */
function profileOf({ avatarUrl, nickName }: PlatformAccount) {
  return { ...avatarUrl && { headimg: avatarUrl }, ...nickName && { nickname: nickName } }
}

const mobileRules: Rule[] = [
  { name: 'mobile', checkType: 'required', errorMsg: '请输入手机号' },
  { name: 'mobile', checkType: 'phoneno', errorMsg: '请输入正确的手机号' },
]
const captchaRule: Rule = { name: 'captcha_code', checkType: 'required', errorMsg: '请输入验证码' }
const codeRule: Rule = { name: 'code', checkType: 'required', errorMsg: '请输入动态码' }

export function usePlatformLogin({ openPanel, closePanel, toLogin, welcome }: Surroundings) {
  const registerConfig = ref<RegisterConfig>()
  const isOpenCaptcha = ref(0)
  const captcha = useCaptcha()
  const dynacode = useSmsCode(captcha.refresh)
  const { once } = useBusy()
  const finishing = useBusy()
  const formData = reactive({
    nickName: '',
    /** The address of the chosen picture, and its path once it has been uploaded. */
    avatarUrl: '',
    headImg: '',
    mobile: '',
    /** The shop's key for the code that was sent. */
    key: '',
    dynacode: '',
  })
  /** The platform's proof of the member's phone number. */
  let authMobileData: Record<string, string | undefined> = { iv: '', encryptedData: '' }

  const forceBindingMobileControl = computed(() => registerConfig.value?.third_party === 1 && registerConfig.value?.bind_mobile === 1)
  const isDisabled = computed(() => forceBindingMobileControl.value && !formData.mobile)

  async function getRegisterConfig(whenRead?: () => void): Promise<void> {
    const { data: config } = await ask('/api/register/config').then(asSettings)
    if (!config) return
    registerConfig.value = config.value
    whenRead?.()
  }

  async function getCaptchaConfig(): Promise<void> {
    const { data: config } = await ask('/api/config/getCaptchaConfig')
    if (!config) return
    isOpenCaptcha.value = config.shop_reception_login
    if (isOpenCaptcha.value) await captcha.refresh()
  }

  function openCompleteInfoPop(): void {
    void getRegisterConfig()
    void getCaptchaConfig()
    openPanel()
  }

  async function authLogin(info: PlatformAccount, kind?: string): Promise<void> {
    showLoading({ title: '登录中' })
    const reply = await session.authLogin(info, kind)
    if (reply.outcome === 'accepted') {
      if (!store.memberInfo) return hideLoading()
      closePanel()
      if (reply.data?.is_register) welcome()
      setTimeout(hideLoading, 1000)
      return
    }
    const isNew = reply.outcome === 'refused' && [reply.detail, reply.message].includes('MEMBER_NOT_EXIST')
    let mayRegister: boolean | undefined
    if (isNew) await getRegisterConfig(() => (mayRegister = registerConfig.value?.third_party !== 0))
    hideLoading()
    if (mayRegister) openCompleteInfoPop()
    else if (mayRegister === false) toLogin()
    else if (isNew || reply.outcome === 'lost') showToast({ title: '登录失败' })
    else tellWhy(reply)
  }

  const accept = async ({ token, is_register }: LoginReply) => {
    if (!await session.beginLogin(token)) return
    closePanel()
    if (is_register) welcome()
  }

  const forceBindMobile = () => once(async () => {
    const account = storedAccount()
    const asked = { ...smsRecord(), ...account, ...profileOf(account), ...session.inviter() }
    const reply = await captcha.attempt(() => ask('/api/tripartite/mobile', asked))
    if (reply.data) await accept(reply.data)
    else tellWhy(reply)
  })

  const bindMobile = () => once(async () => {
    const account = storedAccount()
    const reply = await ask('/api/tripartite/mobileAuth', { ...authMobileData, ...account, ...profileOf(account) })
    if (reply.data) await accept(reply.data)
    else if (reply.outcome === 'lost') showToast({ title: 'request:fail' })
    else tellWhy(reply)
  })

  async function getPhoneNumber({ detail }: PlatformEvent<{ errMsg: string } & Record<string, string>>): Promise<void> {
    const { errMsg, ...credentials } = detail
    if (errMsg !== 'getPhoneNumber:ok') return showToast({ title: '为了保证您账户的统一性，取消授权将无法为您提供服务' })
    authMobileData = { ...authMobileData, ...storedAccount(), ...credentials, ...session.inviter() }
    const reply = await ask('/api/tripartite/getPhoneNumber', authMobileData)
    if (reply.outcome === 'lost') return
    formData.mobile = reply.data?.mobile ?? ''
    if (reply.outcome === 'refused') tellWhy(reply)
  }

  async function sendMobileCode(): Promise<void> {
    if (dynacode.waiting) return
    const data = { mobile: formData.mobile, captcha_id: captcha.id, captcha_code: captcha.code }
    if (!checkAloud(data, isOpenCaptcha.value === 1 ? [...mobileRules, captchaRule] : mobileRules)) return
    const key = await dynacode.send(async () => {
      dynacode.start()
      const reply = await ask('/api/tripartite/mobileCode', data)
      if (reply.outcome === 'lost') showToast({ title: 'request:fail' })
      return reply
    })
    if (key) formData.key = key
  }

  const verify = (record: object) =>
    checkAloud(record, isOpenCaptcha.value === 1 && captcha.id ? [...mobileRules, captchaRule, codeRule] : [...mobileRules, codeRule])

  const smsRecord = () => ({
    mobile: formData.mobile, key: formData.key, code: formData.dynacode,
    ...captcha.id && { captcha_id: captcha.id, captcha_code: captcha.code },
  })

  /** Finishes with the typed mobile number. */
  async function saveH5(): Promise<void> {
    if (isWeiXin() && forceBindingMobileControl.value && !verify(smsRecord())) return
    await forceBindMobile()
  }

  /** Finishes with the platform's account. */
  async function saveMp(): Promise<void> {
    if (!formData.nickName) return showToast({ title: '请输入昵称' })
    const info = { ...storedAccount(), ...await getCode(), nickName: formData.nickName, avatarUrl: formData.headImg }
    if (!info.weapp_openid) return showToast({ title: '微信授权失败，请重试' })
    setStorage('authInfo', info)
    await (forceBindingMobileControl.value ? bindMobile() : authLogin(info))
  }

  const getCode = () => platformLogin().catch(() => ({}))

  /** Finishes from the panel. A typed number is proved by its code. Otherwise the platform's account is enough. */
  const finish = () => finishing.once(async () => {
    if (!formData.mobile || authMobileData.encryptedData) return saveMp()
    if (!formData.nickName) return showToast({ title: '请输入昵称' })
    if (!verify(smsRecord())) return
    setStorage('authInfo', { ...storedAccount(), nickName: formData.nickName, avatarUrl: formData.headImg })
    await saveH5()
  })

  function blurNickName({ detail }: PlatformEvent<{ value?: string }>): void {
    if (detail.value) formData.nickName = detail.value
  }

  async function onChooseAvatar({ detail: { avatarUrl } }: PlatformEvent<{ avatarUrl?: string }>): Promise<void> {
    if (avatarUrl) formData.avatarUrl = avatarUrl
    const path = await uploadAvatar(avatarUrl)
    if (path && formData.avatarUrl === avatarUrl) formData.headImg = path
  }

  return {
    formData, captcha, dynacode, isOpenCaptcha, forceBindingMobileControl, isDisabled,
    finish, isFinishing: finishing.busy,
    operations: {
      getRegisterConfig, blurNickName, onChooseAvatar, openCompleteInfoPop, getCaptchaConfig, getCaptcha: captcha.refresh, sendMobileCode,
      refreshDynacodeData: dynacode.reset, verify, forceBindMobile, getPhoneNumber, bindMobile, authLogin, saveH5, saveMp,
      getMemberInfo: session.getMemberInfo,
    },
  }
}

export type PlatformOperations = ReturnType<typeof usePlatformLogin>['operations']
