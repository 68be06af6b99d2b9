// Starts the app as `npm start` does and fetches its page and the script that the page names.
import { startApp } from './setup.mjs'

async function fetched(url, type) {
  const reply = await fetch(url)
  const text = await reply.text()
  if (!reply.ok || !text || !reply.headers.get('content-type')?.includes(type))
    throw new Error(`${url} answered ${reply.status} ${reply.headers.get('content-type')}`)
  return text
}

const app = await startApp()
try {
  const page = await fetched(app.url + '/', 'text/html')
  const script = page.match(/<script[^>]+src="([^"]+)"/)?.[1]
  if (!script) throw new Error('The page names no script.')
  await fetched(new URL(script, app.url), 'javascript')
  console.log('The built app starts and answers.')
} catch (error) {
  console.error(error.message)
  process.exitCode = 1
} finally {
  app.stop()
}
