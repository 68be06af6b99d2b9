// Starts the app as `npm start` does and fetches its page and the script that the page names.
import { spawn } from 'node:child_process'
import { root } from './setup.mjs'

const app = spawn(process.execPath, ['scripts/start.mjs'], {
  cwd: root,
  env: { ...process.env, PORT: '0' },
  stdio: ['ignore', 'pipe', 'inherit'],
})

async function address() {
  let said = ''
  for await (const data of app.stdout) {
    said += data
    const url = said.match(/http:\/\/\S+/)?.[0]
    if (url) return url
  }
  throw new Error('The app ended before it named its address.')
}

async function fetched(url, type) {
  const reply = await fetch(url)
  const text = await reply.text()
  if (!reply.ok || !text || !reply.headers.get('content-type')?.includes(type))
    throw new Error(`${url} answered ${reply.status} ${reply.headers.get('content-type')}`)
  return text
}

const limit = setTimeout(() => {
  console.error('The app did not answer in two minutes.')
  app.kill()
  process.exit(1)
}, 120_000)
try {
  const url = await address()
  const page = await fetched(url + '/', 'text/html')
  const script = page.match(/<script[^>]+src="([^"]+)"/)?.[1]
  if (!script) throw new Error('The page names no script.')
  await fetched(new URL(script, url), 'javascript')
  console.log('The built app starts and answers.')
} catch (error) {
  console.error(error.message)
  process.exitCode = 1
} finally {
  clearTimeout(limit)
  app.kill()
}
