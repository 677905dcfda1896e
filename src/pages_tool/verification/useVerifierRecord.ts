import { ref } from 'vue'
import { redirectTo } from '@/common/page/navigation'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { ask, tellWhy, type Reply } from '@/common/ask'
import { useRecord } from '@/common/useRecord'

/** What verifiers alone may see. It is asked for once the shop has said that the member is one; anybody else is led away. */
export function useVerifierRecord<Data>(request: () => Promise<Reply<Data>>) {
  const jump = useDelayedJump()
  return useRecord(async (): Promise<Reply<Data>> => {
    const right = await ask('/api/verify/checkisverifier')
    // Some shops answer the verifier's own record.
    if (right.data) return request()
    if (right.outcome !== 'accepted' && right.told) return right
    return { outcome: 'refused', code: -1, message: '非核销员无此权限', detail: null, told: false }
  }, reply => {
    tellWhy(reply)
    return jump(() => redirectTo('/pages_tool/member/index'), 1000)
  })
}

/** The last code that turned out to be used up; the desk takes it out of its field. */
export const writtenOff = ref('')
