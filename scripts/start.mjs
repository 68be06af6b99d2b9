// `npm start`: installs and builds what is missing, then runs the app.
import { spawn } from 'node:child_process'
import { build, install } from './setup.mjs'

const parent = process.ppid
await install()
if (!process.env.DIST_DIR) await build()

const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], { stdio: 'inherit' })
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => server.kill(signal))
// Told to end, npm just goes.
if (process.env.npm_lifecycle_event) setInterval(() => process.ppid === parent || server.kill(), 500)
server.on('exit', code => process.exit(code ?? 1))
