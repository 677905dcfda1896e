import type { Component } from 'vue'

/** A page is the file at its route; parts of pages begin with a capital. */
export const pageFiles = import.meta.glob<{ default: Component }>([
  './pages_tool/**/[a-z]*.vue',
  './pages_promotion/**/[a-z]*.vue',
  './pages_proxyPlaying/**/[a-z]*.vue',
])
