import { readdirSync } from 'node:fs'
import { serverSettings, type ServerSettings } from '../server/settings'
import { Demo } from './kit'
import { anyOutsidePage } from './outside'

// An area is any file below this folder whose default export is a function: it mounts itself by being there.
const files = readdirSync(import.meta.dirname, { recursive: true, encoding: 'utf8' })
  .filter(name => name.endsWith('.ts') && !name.endsWith('.test.ts') && name !== 'index.ts')
  .sort()
const modules = await Promise.all(files.map(name => import(new URL(name.replaceAll('\\', '/'), import.meta.url).href)))
const areas: ((demo: Demo) => void)[] = modules.flatMap(area => area.default ?? [])

/** The companies' servers with fresh data; `say` takes what they tell a person, such as the SMS texts. */
export function makeDemo(settings: Partial<ServerSettings> = {}, say: (text: string) => void = () => {}): Demo {
  const demo = new Demo({ ...serverSettings, ...settings }, say)
  for (const mount of areas) mount(demo)
  demo.page('/*', anyOutsidePage)
  return demo
}
