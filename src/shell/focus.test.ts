// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { focusAgain, keepFocus } from './focus'

test('when the focused button disappears, the focus goes to the nearest element left around it, if there is one', async () => {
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

test('a button that was disabled while it was busy gets the focus back', async () => {
  const button = mount({ template: '<button>提交</button>' }, { attachTo: document.body }).get<HTMLButtonElement>('button').element
  keepFocus(document.body)
  button.focus()
  button.blur()
  button.disabled = true
  await new Promise(resolve => setTimeout(resolve))
  expect(document.activeElement).toBe(document.body)
  button.disabled = false
  await new Promise(resolve => setTimeout(resolve))
  expect(document.activeElement).toBe(button)
})

test('after a question whose button is busy now, the focus goes to the element around that button', () => {
  const view = mount({ template: '<main><footer><button>立即抢单</button></footer></main>' }, { attachTo: document.body })
  const button = view.get('button').element
  keepFocus(document.body)
  button.focus()
  button.blur()
  button.disabled = true
  expect(focusAgain(button)).toBe(true)
  expect(document.activeElement).toBe(view.get('footer').element)
})
