import { timeTurnTimeStamp } from '@/common/values/time'
import { verifyMobile } from '@/common/values/values'
import type { FormController, FormField } from '@/types/form'

/** The words that ask a member to fill in an empty field. */
const REQUESTS: Partial<Record<FormController, string>> = {
  Text: '请输入',
  Textarea: '请输入',
  Select: '请选择',
  Checkbox: '请至少选择一个',
  Img: '请至少上传一张',
  Date: '请选择',
  Datelimit: '请选择',
  Time: '请选择',
  Timelimit: '请选择',
  City: '请选择',
}

/** Returns the fault of a field, in words for the member, or undefined if there is none. */
export function faultOf(field: FormField): string | undefined {
  const { controller, value: { title, required } } = field
  if (required && controller in REQUESTS && !isFilled(field)) return REQUESTS[controller] + title
  return wrongContent(field)
}

function isFilled({ controller, val, ...field }: FormField): boolean {
  if (controller === 'Datelimit') return Boolean(field.start_date && field.end_date)
  if (controller === 'Timelimit') return Boolean(field.start_time && field.end_time)
  return val !== ''
}

function wrongContent({ controller, name, val, ...field }: FormField): string | undefined {
  if (controller === 'Text' && val) {
    if (name === 'ID_CARD' && !/^(\d{15}|\d{17}[\dXx])$/.test(val)) return '身份证输入不合法'
    if (name === 'MOBILE' && !verifyMobile(val)) return '手机号输入不合法'
  }
  if (controller === 'Datelimit') {
    const { start_date = '', end_date = '' } = field
    if (timeTurnTimeStamp(start_date) > timeTurnTimeStamp(end_date)) return '结束日期不能小于开始日期'
  }
  if (controller === 'Timelimit') {
    const { start_time = '', end_time = '' } = field
    if ((start_time || end_time) && start_time >= end_time) return '结束时间必须大于开始时间'
  }
  return undefined
}
