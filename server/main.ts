import './zone'
import { existsSync } from 'node:fs'
import { makeDemo } from '../demo/index'
import { startServer } from './app'
import { readSettings } from './settings'

// Settings may stand in a file of NAME=value lines beside the app; the environment wins.
if (existsSync('.env')) process.loadEnvFile('.env')

// A full disk below the log isn't the phones' trouble.
for (const stream of [process.stdout, process.stderr]) stream.on('error', () => {})

const port = Number(process.env.PORT || 8080)
const dev = process.argv.includes('--dev')

async function start() {
  const { settings, upstreams, others, behindHttps } = readSettings(process.env)
  const real = [...Object.keys(upstreams), ...others]
  const server = await startServer({
    port,
    host: process.env.HOST || '127.0.0.1',
    settings,
    upstreams,
    others,
    behindHttps,
    demo: real.length ? undefined : makeDemo(settings, console.log),
    dist: process.env.DIST_DIR,
    dev,
  })
  console.log(`\n  ${server.url}\n`)
  console.log(
    real.length
      ? `Forwarding to the real servers: ${real.join(', ')}.`
      : 'Demo servers: log in as 100001 (administrator) or 100002, password demo1234. SMS texts appear here.',
  )
  return server
}

const server = await start().catch(error => {
  const taken = error.code === 'EADDRINUSE'
  console.error(taken ? `Port ${port} is taken. Name another one: PORT=${port + 1} npm start` : error.message)
  process.exit(1)
})

// Who started this process often hands on a signal that it has got already.
let ending: Promise<void> | undefined
for (const signal of ['SIGINT', 'SIGTERM'] as const)
  process.on(signal, () => (ending ??= (dev ? server.close() : server.finish()).finally(() => process.exit(0))))
