/** The fields of the forms that buyers fill in, by the form's number. */
import type { FormFieldDefinition } from '@/types/form'

export const forms: Record<number, FormFieldDefinition[]> = {
  1: [
    { id: 1, controller: 'Text', name: 'ENGRAVING', value: { title: '刻字内容', required: 1 } },
    { id: 2, controller: 'Radio', name: 'TYPEFACE', value: { title: '字体', required: 1, options: ['楷体', '手写体', '像素体'], default: '楷体' } },
    { id: 3, controller: 'Img', name: 'SKETCH', value: { title: '参考图', max_count: 2 } },
  ],
  2: [
    { id: 11, controller: 'Radio', name: 'LIFT', value: { title: '有无电梯', required: 1, options: ['有电梯', '无电梯'], default: '有电梯' } },
    { id: 12, controller: 'Text', name: 'FLOOR', value: { title: '所在楼层', required: 1 } },
  ],
}
