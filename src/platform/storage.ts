// Storage is read synchronously everywhere: it is loaded into memory once, while the login form is already being drawn,
// and written through to IndexedDB in the order of the calls.
import { createStore, del, entries, get, set } from 'idb-keyval'

type Sealed = { iv: Uint8Array<ArrayBuffer>; data: ArrayBuffer }

const database = (name: string) => {
  let opened: ReturnType<typeof createStore> | undefined
  return () => (opened ??= createStore(name, 'values'))
}
const plainDb = database('qozerp-plain')
const secureDb = database('qozerp-secure')
const keyDb = database('qozerp-key')

/** Removed values stay here as undefined, so that loading doesn't bring them back. */
type Texts = Map<string, string | undefined>
const plainTexts: Texts = new Map()
const secureTexts: Texts = new Map()
let sealKey: CryptoKey | undefined

function shelf(texts: Texts, write: (key: string, text?: string) => Promise<unknown>) {
  const queue = (key: string, text?: string) => {
    writes = writes.then(() => write(key, text)).catch(() => undefined)
  }
  return {
    // Values are kept as text, so a caller that changes what it got never changes what is stored.
    get<T = any>(key: string): T | undefined {
      const text = texts.get(key)
      return text === undefined ? undefined : JSON.parse(text)
    },
    set(key: string, value: unknown) {
      const text = JSON.stringify(value ?? '')
      texts.set(key, text)
      queue(key, text)
    },
    remove(key: string) {
      const known = texts.get(key) !== undefined
      texts.set(key, undefined)
      if (known) queue(key)
    },
  }
}

export const storage = shelf(plainTexts, (key, text) =>
  text === undefined ? del(key, plainDb()) : set(key, text, plainDb()),
)

/** Encrypted with a key that can't be exported; where the browser offers no encryption it lives in memory only. */
export const secure = shelf(secureTexts, async (key, text) => {
  if (!sealKey) return
  if (text === undefined) return del(key, secureDb())
  const iv = crypto.getRandomValues(new Uint8Array(12))
  const data = await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, sealKey, new TextEncoder().encode(text))
  await set(key, { iv, data } satisfies Sealed, secureDb())
})

/** What was written or removed meanwhile is newer than what lies on the device. */
async function take(texts: Texts, db: ReturnType<typeof database>, key: string, text: string) {
  if (!texts.has(key)) texts.set(key, text)
  else if (texts.get(key) === undefined) await del(key, db())
}

async function loadPlain() {
  for (const [key, text] of await entries<string, string>(plainDb())) await take(plainTexts, plainDb, key, text)
}

async function loadSecure() {
  if (!globalThis.crypto?.subtle) return
  const [kept, values] = await Promise.all([get<CryptoKey>('seal', keyDb()), entries<string, Sealed>(secureDb())])
  const key = kept ?? (await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']))
  if (!kept) await set('seal', key, keyDb())
  sealKey = key
  for (const [name, { iv, data }] of values) {
    try {
      const text = await crypto.subtle.decrypt({ name: 'AES-GCM', iv }, key, data)
      await take(secureTexts, secureDb, name, new TextDecoder().decode(text))
    } catch {
      await del(name, secureDb())
    }
  }
}

/** A browser that keeps nothing (a private window) still gets a working app until it is closed. */
export const storageLoaded = Promise.allSettled([loadPlain(), loadSecure()])
let writes: Promise<unknown> = storageLoaded

/** Resolves when everything written so far lies on the device. */
export const storageSettled = () => writes
