import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { connect } from 'node:net'
import { text } from 'node:stream/consumers'
import { expect, test } from 'vitest'

test('told twice to end, as by a terminal and by npm, it answers what is under way', async () => {
  const app = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], { env: { ...process.env, PORT: '0' } })
  const ended = once(app, 'exit')
  let said = ''
  while (!/:\d+\n/.test(said)) said += (await once(app.stdout, 'data'))[0]
  const phone = connect(Number(/:(\d+)\n/.exec(said)![1]), '127.0.0.1')
  const headers = ['host: app', 'content-type: text/plain', 'content-length: 4', 'expect: 100-continue']
  phone.write(['POST /nowhere HTTP/1.1', ...headers, '', ''].join('\r\n'))
  await once(phone, 'data')

  app.kill('SIGTERM')
  await new Promise(done => setTimeout(done, 300))
  app.kill('SIGTERM')
  phone.end('body')
  expect(await text(phone)).toContain('404 Not Found')
  expect(await ended).toEqual([0, null])
}, 120_000)
