/** Has the phone check a person's face. */
import { phoneFaceCheck } from '@/shell/phone/faceCheck'

interface Person { realName: string, idCard: string }

const UNCLEAR = '认证异常，请稍后重试'

/** The longest waits in milliseconds: for an answer of the phone or the service, and for the face check itself. */
const ANSWER = 30_000
const FACE = 120_000

class Silence extends Error {}

function within<Result>(milliseconds: number, answer: Promise<Result>): Promise<Result> {
  let timer: ReturnType<typeof setTimeout>
  const silence = new Promise<never>((_, reject) => (timer = setTimeout(() => reject(new Silence()), milliseconds)))
  return Promise.race([answer, silence]).finally(() => clearTimeout(timer))
}

/** Checks the face. `isAwaited` is asked before the phone films, since the escort may have left the page meanwhile. */
export async function proveFace(person: Person, isAwaited: () => boolean): Promise<{ passed: boolean, complaint?: string }> {
  const fail = (complaint?: string) => ({ passed: false, complaint })
  const service = phoneFaceCheck()
  let certifyId: string | undefined
  try {
    const metaInfo = service && await within(ANSWER, service.getMetaInfo())
    if (!metaInfo) return fail('当前设备不支持实人认证')
    certifyId = (await within(ANSWER, service.getCertifyId({ ...person, metaInfo }))).certifyId
  } catch (failure) {
    return fail(reasonOf(failure) || UNCLEAR)
  }
  if (!certifyId) return fail(UNCLEAR)
  if (!isAwaited()) return fail()

  try {
    await within(FACE, service.verify({ certifyId, progressBarColor: '#D4AF37' }))
  } catch (failure) {
    // If the phone only didn't answer in time, the service knows how the check ended.
    if (!(failure instanceof Silence)) return fail(`认证失败：${reasonOf(failure)}`)
  }
  try {
    const { authState } = await within(ANSWER, service.getAuthResult(certifyId))
    return authState === 'SUCCESS' ? { passed: true } : fail('实人认证失败，请重试')
  } catch {
    return fail(UNCLEAR)
  }
}

function reasonOf(failure: unknown): string {
  const { errMsg, message } = Object(failure) as { errMsg?: unknown, message?: unknown }
  return String(errMsg ?? message ?? '')
}
