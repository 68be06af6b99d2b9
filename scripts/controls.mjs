// `npm run controls` prints what the house controls are for; `npm run controls photo` those of the areas too that speak of
// it. A control says it at the top of its script, a function right above itself.
import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

const word = process.argv[2]?.toLowerCase()
const filesOf = folder => readdirSync(join('src', folder), { recursive: true }).map(file => join(folder, file))
const files = ['components', ...(word ? ['areas'] : [])].flatMap(filesOf).sort()

const control = /^<script[^>]*>\n(?<said>(?:\/\/.*\n)+)/m
const made =
  /\/\*\*(?<said>(?:(?!\*\/)[^])*)\*\/\s*export (?:const|(?:async )?function) (?<name>use[A-Z]\w*|openFile)\b/g

for (const path of files.filter(file => /\.(vue|ts)$/.test(file))) {
  const text = readFileSync(join('src', path), 'utf8')
  const found = path.endsWith('.vue') ? [control.exec(text)].filter(Boolean) : text.matchAll(made)
  for (const { groups } of found) {
    const said = groups.said
      .replace(/^\s*(\/\/|\*)/gm, '')
      .replace(/\s+/g, ' ')
      .trim()
    const entry = `${groups.name ? `${groups.name}, ` : ''}${path}\n    ${said}`
    if (!word || entry.toLowerCase().includes(word)) console.log(entry)
  }
}
