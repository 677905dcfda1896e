/** Some platforms let a program use certain services only once the member has agreed to its privacy terms; a browser has no such terms. */
import { unavailable } from '../failure'
import { scriptable } from '../scriptable'

export interface PrivacyAnswer {
  event: 'agree' | 'disagree'
  buttonId?: string
}

export const getPrivacySetting = scriptable('getPrivacySetting', async (): Promise<{ needAuthorization: boolean, privacyContractName: string }> => {
  throw unavailable('getPrivacySetting')
})

/** Tells of each operation that waits for the member's answer. Returns a function that ends this. */
export const onNeedPrivacyAuthorization = scriptable('onNeedPrivacyAuthorization',
  (_listener: (answer: (answer: PrivacyAnswer) => void) => void): () => void => () => {})

export const openPrivacyContract = scriptable('openPrivacyContract', async (): Promise<void> => {
  throw unavailable('openPrivacyContract')
})
