/** The kind of phone that the client runs on. */
import { userAgent } from '@/shell/phone/system'
import { systemInfo } from './systemInfo'

/** The platform by which recharge and payment channels are chosen. */
export function getRechargePlatform(): 'ios' | 'android' {
  try {
    const { platform, system, osName, model } = systemInfo()
    const known = platform.toLowerCase()
    if (known === 'ios' || known === 'android') return known
    return /ios/i.test(system) || osName.toLowerCase() === 'ios' || /iphone|ipad/i.test(model) ? 'ios' : 'android'
  } catch {
    return 'android'
  }
}

/** @public */
export const isAndroid = () => getRechargePlatform() === 'android'
/** @public */
export const isIPhoneX = () => systemInfo().model.includes('iPhone X')
/** @public */
export const appIsIPhoneX = () => false
/** @public */
export const appIsIPhone11 = () => false
/** The client never runs inside the platform's own web browser. */
export const isWeiXin = () => false
export const isAlipay = () => userAgent().includes('AlipayClient')
