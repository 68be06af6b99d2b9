import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'

const whole = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome']
// Without a window it takes less than half the time, but it has neither a camera nor a screen that turns.
const light = ['chromium-headless-shell', ...whole]

/** The browser named by CHROMIUM_PATH, or the first one on PATH. */
export function findChromium({ camera = false } = {}) {
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH
  for (const name of camera ? whole : light)
    for (const folder of (process.env.PATH ?? '').split(delimiter)) {
      const file = join(folder, name)
      try {
        accessSync(file, constants.X_OK)
        return file
      } catch {
        // Not here.
      }
    }
  return undefined
}
