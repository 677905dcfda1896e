// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { keepFocus } from './focus'

test('who presses a button that then goes away goes on beside it; where all has gone, nowhere', async () => {
  const view = mount({ template: '<main><section><footer><button>确认收货</button><button>查看物流</button></footer></section></main>' }, { attachTo: document.body })
  const [main, footer, button] = ['main', 'footer', 'button'].map(name => view.get<HTMLElement>(name).element)
  keepFocus(main!)
  button!.focus()
  button!.remove()
  await new Promise(resolve => setTimeout(resolve))
  expect(document.activeElement).toBe(footer)

  main!.replaceChildren()
  await new Promise(resolve => setTimeout(resolve))
  expect(document.activeElement).toBe(document.body)
})
