/** Stops a build in which most pages would load the home page's code, and names the file there that they need. */
import type { Plugin } from 'vite'

export const homeAlone = (): Plugin => ({
  name: 'home-alone',
  apply: 'build',
  generateBundle(_, bundle) {
    const files = Object.values(bundle).filter(file => file.type === 'chunk')
    const importsOf = new Map(files.map(({ fileName, imports }) => [fileName, imports]))
    const pages = files.filter(({ isDynamicEntry }) => isDynamicEntry).map(({ fileName }) => {
      const loaded = new Set([fileName])
      // The loop also reaches what it adds.
      for (const file of loaded) importsOf.get(file)?.forEach(further => loaded.add(further))
      return loaded
    })
    const home = files.find(({ name }) => name === 'home')
    for (const module of home?.moduleIds ?? []) {
      const importers = this.getModuleInfo(module)?.importers ?? []
      const needing = files.filter(file => file !== home && file.moduleIds.some(id => importers.includes(id)))
      if (pages.filter(loaded => needing.some(({ fileName }) => loaded.has(fileName))).length > pages.length / 2) {
        this.error(`Most pages would load the home page's code, since they need ${module}: add it to "shared" in vite.config.ts.`)
      }
    }
  },
})
