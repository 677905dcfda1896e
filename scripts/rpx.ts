/** Style sheets may use "rpx": 750 of them are the width of the phone column. */
import type { Plugin } from 'postcss'

const LENGTH = /(?<![\w.#-])(-?(?:\d+\.?\d*|\.\d+))rpx\b/g

export function rpxToColumnWidth(): Plugin {
  return {
    postcssPlugin: 'rpx',
    Declaration(declaration) {
      if (declaration.value.includes('rpx')) {
        declaration.value = declaration.value.replace(LENGTH, (_, n: string) =>
          Number(n) === 0 ? '0px' : `calc(${n} * var(--rpx))`)
      }
    },
  }
}
