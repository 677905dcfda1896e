// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { defineComponent, nextTick, useTemplateRef } from 'vue'
import { keepFocus } from './focus'
import { useLayer } from './layers'

const Panel = defineComponent({
  setup: () => void useLayer(useTemplateRef<HTMLElement>('panel'), () => {}),
  template: '<section ref="panel" role="dialog" tabindex="-1"><slot /></section>',
})

test('when a panel closes that another one has opened, the focus returns to the button that opened the first', async () => {
  keepFocus(document.body)
  const page = mount({ components: { Panel }, data: () => ({ open: [] as number[] }), template: `
    <button id="start" @click="open = [1]" />
    <Panel v-if="open.includes(1)"><button id="on" @click="open = [1, 2]" /></Panel>
    <Panel v-if="open.includes(2)"><button id="end" @click="open = []" /></Panel>` }, { attachTo: document.body })
  for (const id of ['start', 'on', 'end']) {
    const button = page.get<HTMLElement>(`#${id}`)
    button.element.focus()
    // The first panel has closed by now.
    if (id === 'end') await page.setData({ open: [2] })
    await button.trigger('click')
  }
  await nextTick()
  expect(document.activeElement?.id).toBe('start')
})
