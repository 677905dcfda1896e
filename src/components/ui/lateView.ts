import { defineAsyncComponent, h, ref, type AsyncComponentLoader, type Component, type CSSProperties } from 'vue'
import LoadLine from './LoadLine.vue'

/** A part of a page whose code loads when it is first drawn. `attempt` has to be the part's key: a new one loads failed code again. */
export function lateView<View extends Component>(loader: AsyncComponentLoader<View>, style: CSSProperties) {
  const attempt = ref(0)
  const view = defineAsyncComponent({
    loader,
    loadingComponent: () => h(LoadLine, { loading: true, style }),
    errorComponent: () => h(LoadLine, { failed: true, style, onRetry: () => attempt.value++ }),
  })
  return { view, attempt }
}
