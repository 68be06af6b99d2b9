/// <reference types="vitest/config" />
import { readdir, readFile, writeFile } from 'node:fs/promises'
import { join, resolve } from 'node:path'
import { fileURLToPath } from 'node:url'
import { promisify } from 'node:util'
import { brotliCompress, gzip } from 'node:zlib'
import vue from '@vitejs/plugin-vue'
import { createServer, defineConfig, type Plugin } from 'vite'
import { createSSRApp } from 'vue'
import { renderToString } from 'vue/server-renderer'

/** Compresses once at build, as well as possible, what the server would otherwise compress at every request. */
function precompress(): Plugin {
  let folder = ''
  return {
    name: 'precompress',
    apply: 'build',
    configResolved: config => void (folder = resolve(config.root, config.build.outDir)),
    async closeBundle() {
      const files = await readdir(folder, { recursive: true }).catch(() => [])
      const texts = files.filter(file => /\.(m?js|css|svg|json|wasm|txt)$/.test(file))
      await Promise.all(
        texts.map(async file => {
          const path = join(folder, file)
          const bytes = await readFile(path)
          if (bytes.length < 512) return
          await writeFile(path + '.br', await promisify(brotliCompress)(bytes))
          await writeFile(path + '.gz', await promisify(gzip)(bytes))
        }),
      )
    },
  }
}

/** The controls' icon font is inlined; its fallback would be fetched from an outside address. */
function ownFontsOnly(): Plugin {
  return {
    name: 'own-fonts-only',
    enforce: 'pre',
    transform: (code, id) =>
      /[\\/]vant[\\/].*\.css/.test(id)
        ? code.replace(/,\s*url\(["']?(?:https?:)?\/\/[^)]*\)\s*format\([^)]*\)/g, '')
        : undefined,
  }
}

/** What the PDF reader fetches when a document needs it: character maps, standard fonts, picture decoders. */
function pdfData(): Plugin {
  return {
    name: 'pdf-data',
    apply: 'build',
    async generateBundle() {
      for (const folder of ['cmaps', 'standard_fonts', 'wasm', 'iccs'])
        for (const name of await readdir(join('node_modules/pdfjs-dist', folder)))
          this.emitFile({
            type: 'asset',
            fileName: `pdf/${folder}/${name}`,
            source: await readFile(join('node_modules/pdfjs-dist', folder, name)),
          })
    },
  }
}

const alias = { '@': fileURLToPath(new URL('./src', import.meta.url)) }

/** The login page stands in index.html, so that a slow phone shows it before the script runs; until then it is locked. */
function drawnLogin(): Plugin {
  return {
    name: 'drawn-login',
    apply: 'build',
    transformIndexHtml: {
      order: 'pre',
      async handler(html) {
        const drawer = await createServer({
          configFile: false,
          logLevel: 'error',
          appType: 'custom',
          server: { middlewareMode: true, watch: null, ws: false },
          optimizeDeps: { noDiscovery: true },
          plugins: [vue()],
          resolve: { alias },
        })
        try {
          const { start } = await drawer.ssrLoadModule('/src/start.ts')
          const page = await renderToString(start(createSSRApp))
          if (!page.includes('<input')) throw new Error('The login page needs a browser to be drawn')
          const locked = page
            .replace('class="page"', 'class="page page--top"')
            .replace(/<(input|select)/g, '<$1 disabled')
            .replace(/<!--.*?-->/g, '')
          return html.replace('<div id="app">', found => found + locked)
        } finally {
          await drawer.close()
        }
      },
    },
  }
}

/**
 * WebKit and Firefox never ask again for a file that `import()` or a preload failed to load once, and no browser gives up on a
 * line that went silent. So each is fetched first, for a minute, as often as it takes; `import()` finds it in the browser's cache.
 */
function fetchedFirst(): Plugin {
  const changes = [
    // A file that imports nothing comes without a list.
    [
      'let promise = Promise.resolve();',
      'if (!deps?.length) deps = [`assets/${/[^/]+\\.js/.exec(baseModule)[0]}`]; let promise = Promise.resolve();',
    ],
    [
      'const link = document.createElement("link");',
      `if (!isCss) return fetch(dep, { signal: AbortSignal.timeout(60000) })
        .then(file => file.ok ? file.blob() : Promise.reject(Error(file.status + " " + dep)));
      const link = document.createElement("link");`,
    ],
    [
      'link.addEventListener("error", handleSettle);',
      'link.addEventListener("error", handleSettle); setTimeout(() => link.dispatchEvent(new Event("error")), 60000);',
    ],
  ]
  return {
    name: 'fetched-first',
    apply: 'build',
    transform(code, id) {
      if (!id.includes('vite/preload-helper')) return
      return changes.reduce((text, [before, after]) => {
        if (!text.includes(before)) throw new Error('vite loads its files in another way now')
        return text.replace(before, () => after)
      }, code)
    },
  }
}

/**
 * The first style stands in the page, which is painted then before anything else has come. Its link loads nothing: it tells
 * later files that the style is there, so that they don't bring it after their own.
 */
function styleInPage(): Plugin {
  return {
    name: 'style-in-page',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler: (html, { bundle }) =>
        html.replace(/<link rel="stylesheet"([^>]*href="\/([^"]+)")>/, (_, rest, file) => {
          const style = bundle![file]
          return `<style>${style.type === 'asset' ? style.source : ''}</style><link rel="stylesheet" disabled${rest}>`
        }),
    },
  }
}

interface Modules {
  getModuleInfo(id: string): { importers: string[]; dynamicImporters: string[]; isEntry: boolean } | null
}
const needed = new Map<string, boolean>()
/** Whether the first screen needs a module: on a bad connection one file comes sooner than thirty. */
function firstScreen(id: string, modules: Modules): boolean {
  if (!needed.has(id)) {
    needed.set(id, false)
    const info = modules.getModuleInfo(id)
    needed.set(id, !!info && (info.isEntry || info.importers.some(importer => firstScreen(importer, modules))))
  }
  return needed.get(id)!
}

/** What several screens share comes in one file, not in a dozen small ones; heavy things are fetched when they are used. */
const shared = (folder: RegExp) => (id: string, modules: Modules) =>
  (!modules.getModuleInfo(id.split('?')[0])?.dynamicImporters.length && folder.exec(id)?.[1]) || null

export default defineConfig({
  plugins: [vue(), drawnLogin(), styleInPage(), fetchedFirst(), ownFontsOnly(), pdfData(), precompress()],
  resolve: { alias },
  build: {
    target: 'es2022',
    // For older browsers than those that the app serves, rules with :has() would be left out.
    cssTarget: ['chrome111', 'safari16.4'],
    modulePreload: { polyfill: false },
    assetsInlineLimit: 2048,
    chunkSizeWarningLimit: 2000,
    reportCompressedSize: false,
    rolldownOptions: {
      output: {
        codeSplitting: {
          groups: [
            { name: (id, modules) => (firstScreen(id, modules) ? 'first' : null), priority: 3 },
            { name: shared(/src\/(components)\//), minShareCount: 2, priority: 2 },
            { name: shared(/src\/areas\/(\w+)\//), minShareCount: 2, priority: 1 },
          ],
        },
      },
    },
  },
  test: {
    include: ['src/**/*.test.ts', 'server/**/*.test.ts', 'demo/**/*.test.ts'],
    environment: 'node',
    testTimeout: 30_000,
    // Its controls bring their stylesheets, which Node.js can't load.
    server: { deps: { inline: ['vant'] } },
  },
})
