// What every command needs before it can start; plain Node, since nothing is installed yet.
import { spawn, spawnSync } from 'node:child_process'
import { existsSync, readdirSync, statSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { findChromium } from './chromium.mjs'

export const root = dirname(dirname(fileURLToPath(import.meta.url)))
process.chdir(root)

const [major, minor] = process.versions.node.split('.').map(Number)
if (major < 20 || (major === 20 && minor < 19)) fail(`Node.js 20.19 or newer is needed; this is ${process.version}.`)

export function fail(text) {
  console.error(text)
  process.exit(1)
}

/** Runs a command quietly; gives its exit code and what it said. */
export function run(command, args, options = {}) {
  return new Promise(done => {
    const child = spawn(command, args, { stdio: ['ignore', 'pipe', 'pipe'], ...options })
    let output = ''
    child.stdout?.on('data', data => (output += data))
    child.stderr?.on('data', data => (output += data))
    child.on('error', error => done({ code: 1, output: String(error) }))
    child.on('close', code => done({ code: code ?? 1, output }))
  })
}

/** A tool of the project, run by this very Node. */
export const tool = file => [process.execPath, join('node_modules', file)]

const changed = file => (existsSync(file) ? statSync(file).mtimeMs : 0)

function newest(path) {
  if (!existsSync(path)) return 0
  const own = statSync(path)
  if (!own.isDirectory()) return own.mtimeMs
  return readdirSync(path).reduce((latest, name) => Math.max(latest, newest(join(path, name))), own.mtimeMs)
}

export async function install() {
  const installed = changed('node_modules/.package-lock.json')
  if (installed >= changed('package-lock.json')) return
  console.log('Installing the packages ...')
  const npm = process.platform === 'win32' ? 'npm.cmd' : 'npm'
  // "ci" first deletes what is there, and without a registry nothing would be left to run.
  const how = installed ? ['install', '--no-save'] : ['ci']
  const { code, output } = await run(npm, [...how, '--no-audit', '--no-fund', '--loglevel=error'], {
    shell: process.platform === 'win32',
  })
  if (code) fail(output.replace(/https?:\/\/\S+/g, '(address)') + '\nThe packages could not be installed.')
}

/** Builds the app when a source is newer than the last build. */
export async function build() {
  const sources = ['src', 'public', 'index.html', 'vite.config.ts', 'package-lock.json'].map(newest)
  if (changed('dist/index.html') > Math.max(...sources)) return
  console.log('Building the app ...')
  const [node, vite] = tool('vite/bin/vite.js')
  const { code, output } = await run(node, [vite, 'build'])
  if (code) fail(output + '\nThe app could not be built.')
}

/** The journeys need a browser; Debian has one. */
export function installChromium() {
  if (findChromium({ camera: true })) return
  if (process.getuid?.() === 0 && spawnSync('apt-get', ['--version']).status === 0) {
    console.log('Installing Chromium ...')
    spawnSync('apt-get', ['update', '-qq'], { stdio: 'ignore' })
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
    for (const name of ['chromium', 'fonts-noto-cjk', 'chromium-headless-shell'])
      spawnSync('apt-get', ['install', '-y', '-qq', name], { stdio: 'ignore', env })
  }
  if (!findChromium()) fail('Please install Chromium, or name it in CHROMIUM_PATH: the tests drive the app in it.')
}

/** Starts the app as `npm start` does, on a free port, and waits until it names its address. */
export async function startApp() {
  const app = spawn(process.execPath, ['scripts/start.mjs'], {
    env: { ...process.env, PORT: '0' },
    stdio: ['ignore', 'pipe', 'inherit'],
  })
  const stop = () => app.kill()
  const limit = setTimeout(stop, 300_000)
  let said = ''
  const url = await new Promise(done => {
    app.stdout.on('data', data => {
      said += data
      const address = said.match(/http:\/\/\S+(?=\s)/)?.[0]
      if (address) done(address)
    })
    app.on('close', () => done(undefined))
  })
  clearTimeout(limit)
  if (!url) fail('The app did not start.')
  return { url, stop }
}
