// `npm run browsers`: the roads on which browsers differ, in WebKit, Firefox and Chromium. They get the app through a small
// server that cuts their line when told; a script that it puts into the page taps and reports by itself, so nothing drives the
// browser. `npm run browsers firefox` tries one of them, `npm run browsers none` waits for a browser of your own.
import { spawn } from 'node:child_process'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { createServer, request } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { encode } from 'uqr'
import { findChromium } from './chromium.mjs'
import { fail, install, startApp } from './setup.mjs'

await install()

const browsers = {
  webkit: ['sh', '-c', 'exec xvfb-run -a /usr/lib/*/webkit2gtk-4*/MiniBrowser --geometry=390x844 --private "$0"'],
  firefox: ['firefox-esr', '--headless', '--width=390', '--height=844', '--no-remote', '--profile', 'FOLDER'],
  chromium: [findChromium(), '--headless', '--no-sandbox', '--window-size=390,844', '--user-data-dir=FOLDER'],
}

const app = await startApp()
const roads = readFileSync(new URL('browserRoads.js', import.meta.url))

/** What doesn't get through at present. */
let cut
let told = () => {}

const line = createServer(async (asked, answer) => {
  const [, order, text] = /^\/line\/(\w+)\??(.*)/.exec(asked.url) ?? []
  const say = (type, body) => answer.writeHead(200, { 'content-type': type, 'cache-control': 'no-store' }).end(body)
  if (order === 'roads') return say('text/javascript', roads)
  if (order === 'code')
    return say('application/json', JSON.stringify(encode('https://example.com/', { border: 2 }).data))
  if (order === 'page')
    return say('text/html', '<!doctype html><script>onmessage=()=>location="/line/page?"+Math.random()</script>')
  if (order === 'cut') cut = text ? RegExp(decodeURIComponent(text)) : undefined
  if (order === 'tell') told(JSON.parse(decodeURIComponent(text)))
  if (order) return say('text/plain', '')
  if (cut?.test(asked.url)) return asked.socket.destroy()

  if (asked.url === '/') {
    const page = await fetch(app.url)
    const html = (await page.text()).replace('<head>', '<head><script src="/line/roads"></script>')
    const policy = page.headers.get('content-security-policy')
    return answer.writeHead(200, { 'content-type': 'text/html', 'content-security-policy': policy }).end(html)
  }
  const { method, headers } = asked
  const passed = request(app.url + asked.url, { method, headers, agent: false }, reply =>
    reply.pipe(answer.writeHead(reply.statusCode, reply.headers)),
  )
  passed.on('error', () => answer.destroy())
  asked.pipe(passed)
})
await new Promise(done => line.listen(0, '127.0.0.1', done))
const address = `http://localhost:${line.address().port}/`

async function tryOut(name) {
  cut = undefined
  const folder = mkdtempSync(join(tmpdir(), 'browser-'))
  const [command, ...options] = (browsers[name] ?? []).map(part => part.replace('FOLDER', folder))
  const child = command && spawn(command, [...options, address], { stdio: 'ignore', detached: true })
  if (!child) console.log(`Open ${address}`)
  child?.on('error', () => told({ end: `${command} is missing` }))
  const limit = child && setTimeout(() => told({ end: 'no answer for five minutes' }), 300_000)
  let bad = 0
  await new Promise(done => {
    told = ({ road, fault, end }) => {
      if (road) console.log(`${name.padEnd(9)} ${fault ? 'FAILS' : 'ok   '} ${road}${fault ? `: ${fault}` : ''}`)
      if (fault) bad++
      if (end === undefined) return
      if (end) console.log(`${name.padEnd(9)} FAILS ${end}`)
      bad += end ? 1 : 0
      done()
    }
  })
  clearTimeout(limit)
  if (child?.pid) {
    process.kill(-child.pid, 'SIGKILL')
    await new Promise(done => child.once('exit', done))
  }
  rmSync(folder, { recursive: true, force: true, maxRetries: 5, retryDelay: 200 })
  return bad
}

let bad = 0
const wanted = process.argv.slice(2)
for (const name of wanted.length ? wanted : Object.keys(browsers)) bad += await tryOut(name)
line.close()
line.closeAllConnections()
app.stop()
if (bad) fail(`${bad} of them fail.`)
