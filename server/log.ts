const MINUTE = 60_000

/** The time as the clocks show it here. */
const now = () => new Date().toLocaleString('sv')
export const log = (line: string) => console.log(now(), line)

/** Since when a trouble is known. */
const told = new Map<string, number>()

/** Names a trouble once a minute, however many phones have it; what is peculiar to one of them stands in the details. */
export function tell(trouble: string, details = '') {
  for (const [known, since] of told) if (Math.abs(Date.now() - since) >= MINUTE) told.delete(known)
  // Whoever makes up addresses makes up no more than this.
  if (told.has(trouble) || told.size === 100) return
  told.set(trouble, Date.now())
  console.error(now(), trouble + details)
}

/** The folder and the last step of an address, without what may be a session id. */
export function stepsOf(path: string): [folder: string, last: string] {
  const [plain] = path.split(/;|%3b|\?/i)
  const end = plain.lastIndexOf('/') + 1
  return [plain.slice(0, end).slice(0, 100), plain.slice(end).slice(0, 100)]
}
