import { spawn } from 'node:child_process'
import { connect } from 'node:net'
import { text } from 'node:stream/consumers'
import { expect, test } from 'vitest'

test('told twice to end, as by a terminal and by npm, it answers what is under way', async () => {
  const app = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], { env: { ...process.env, PORT: '0' } })
  const ended = new Promise(done => app.on('exit', done))
  const port = await new Promise<string>(done =>
    app.stdout.on('data', said => /:(\d+)\n/.exec(said) && done(/:(\d+)\n/.exec(said)![1])),
  )
  const phone = connect(Number(port), '127.0.0.1')
  phone.write('GET /phone-address HTTP/1.1\r\nhost: app\r\n')
  await new Promise(done => setTimeout(done, 100))
  for (let times = 0; times < 2; times++) {
    app.kill('SIGTERM')
    await new Promise(done => setTimeout(done, 200))
  }
  phone.end('\r\n')
  expect(await text(phone)).toContain('127.0.0.1')
  expect(await ended).toBe(0)
})
