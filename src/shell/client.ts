/** Puts the client on the screen and lets it live with the browser. */
import { createApp, h, ref, watchEffect, type Ref } from 'vue'
import ClientRoot from './ClientRoot.vue'
import { markMissingPictures } from './screen/images'
import { installLastHandler, reportFailure } from './lastHandler'
import { showPresses } from './screen/press'
import { startStack, tellTopPage, topPage, type PageSource } from './stack'
import { inForeground, onForegroundChange, onNetworkStatusChange } from './phone/system'

export interface Client {
  pages: PageSource
  entryPage: string
  /** The route that a link from outside means. */
  linkedRoute(url: string): string
  /** Style variables of everything on the screen. */
  rootStyle: Readonly<Ref<string>>
  /** Once, before the first page; settles when a link may open its own page. */
  launch(): Promise<unknown>
  show(): void
  hide(): void
}

export function startClient(client: Client, basePath: string): void {
  const stuck = ref(false)
  const app = createApp(() => h(ClientRoot, { stuck: stuck.value }))
  installLastHandler(app)
  markMissingPictures()
  // What the page had asked for may not have come, or have changed. First of all who hears of it: nobody else need ask again.
  onNetworkStatusChange(({ isConnected }) => isConnected && inForeground() && tellTopPage('show'))
  const ready = client.launch().catch(() => {})
  client.show()
  startStack(client.pages, client.entryPage, ready, basePath, client.linkedRoute).catch(failure => {
    reportFailure(failure)
    stuck.value = true
  })
  // By now the first page's data is on its way.
  const name = document.title
  watchEffect(() => (document.title = topPage()?.title || name))
  watchEffect(() => (document.documentElement.style.cssText = client.rootStyle.value))
  app.mount('#app')
  onForegroundChange(inFront => {
    if (inFront) client.show()
    else client.hide()
    tellTopPage(inFront ? 'show' : 'hide')
  })
  if (!inForeground()) client.hide()
  showPresses()
}
