declare global {
  // A native shell (or a journey) sets this before start-up to take over single abilities of the phone.
  var qozPhone: Record<string, any> | undefined
}

/** The browser's implementation of an ability, each member replaced by the shell's own where it brings one. */
export function ability<T extends object>(name: string, browser: T): T {
  const given = globalThis.qozPhone?.[name]
  if (!given) return browser
  const merged = { ...browser }
  for (const key of Object.keys(browser) as (keyof T)[]) {
    const member = given[key]
    if (member !== undefined) merged[key] = typeof member === 'function' ? member.bind(given) : member
  }
  return merged
}
