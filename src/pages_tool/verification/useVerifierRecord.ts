import { ref } from 'vue'
import { redirectTo } from '@/common/page/navigation'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { sendRequest, UNREADABLE } from '@/common/request'
import { showToast } from '@/common/toast'
import { useRecord } from '@/common/useRecord'
import type { ApiResponse } from '@/types/api'

/** What verifiers alone may see. It is asked for once the shop has said that the member is one; anybody else is led away. */
export function useVerifierRecord<Data>(request: () => Promise<ApiResponse<Data>>) {
  const jump = useDelayedJump()
  return useRecord(async () => {
    const right = await sendRequest({ url: '/api/verify/checkisverifier', async: false })
    if (right.code === UNREADABLE) return { ...right, data: null! }
    return Number(right.data) ? request() : { code: -1, message: '非核销员无此权限', data: null! }
  }, ({ message }) => {
    showToast({ title: message })
    return jump(() => redirectTo('/pages_tool/member/index'), 1000)
  })
}

/** The code that turned out to be used last, which the desk needn't hold any longer. */
export const writtenOff = ref('')
