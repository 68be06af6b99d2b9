// `npm test`: installs what is missing, checks style and types, builds, and runs every test.
import { spawn } from 'node:child_process'
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { install, installChromium, run, tool } from './setup.mjs'

await install()
installChromium()

const results = mkdtempSync(join(tmpdir(), 'qoz-test-'))
const total = { passed: 0, failed: 0, skipped: 0 }

async function check(name, file, args) {
  const [node, script] = tool(file)
  const { code, output } = await run(node, [script, ...args])
  if (code) total.failed++
  return () => console.log(code ? `FAILED  ${name}\n${output}` : `ok  ${name}`)
}

/** They run beside the tests, and are told at the end. */
const checks = [check('build', 'vite/bin/vite.js', ['build'])]

/** Runs a test runner in the open and adds up the results it wrote; one that fails without a result counts as failed. */
async function runner(file, args, env, read) {
  const output = join(results, 'result.json')
  rmSync(output, { force: true })
  const [node, script] = tool(file)
  const child = spawn(node, [script, ...args(output)], { stdio: 'inherit', env: { ...process.env, ...env(output) } })
  const code = await new Promise(done => child.on('close', done))
  let failed = 0
  try {
    const counted = read(JSON.parse(readFileSync(output, 'utf8')))
    for (const name of Object.keys(total)) total[name] += counted[name]
    failed = counted.failed
  } catch {
    console.log(`${file} left no result.`)
  }
  if (code !== 0 && !failed) total.failed++
}

await runner(
  'vitest/vitest.mjs',
  output => ['run', '--reporter=default', '--reporter=json', `--outputFile.json=${output}`],
  () => ({}),
  ({ numPassedTests, numFailedTests, numPendingTests, numTodoTests }) => ({
    passed: numPassedTests,
    failed: numFailedTests,
    skipped: numPendingTests + numTodoTests,
  }),
)
checks.push(
  check('format', 'prettier/bin/prettier.cjs', ['--check', '--log-level', 'warn', '.']),
  check('lint', 'eslint/bin/eslint.js', ['--max-warnings', '0', '.']),
  check('types', 'vue-tsc/bin/vue-tsc.js', ['--noEmit', '-p', 'tsconfig.json']),
)
// The journeys drive what was built.
await checks[0]
await runner(
  '@playwright/test/cli.js',
  () => ['test', '--reporter=list,json'],
  output => ({ PLAYWRIGHT_JSON_OUTPUT_NAME: output }),
  // Only CI repeats a failed journey, because its machine may be busy; the list above names those as flaky.
  ({ stats }) => ({ passed: stats.expected + stats.flaky, failed: stats.unexpected, skipped: stats.skipped }),
)

rmSync(results, { recursive: true, force: true })
console.log()
for (const tell of await Promise.all(checks)) tell()
console.log(`${total.passed} passed, ${total.failed} failed${total.skipped ? `, ${total.skipped} skipped` : ''}`)
process.exit(total.failed || !total.passed ? 1 : 0)
