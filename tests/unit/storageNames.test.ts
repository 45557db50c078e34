import fs from 'node:fs'
import { expect, test } from 'vitest'

/** Finds the functions and options that store data on the phone, with the name under which they store it. */
const STORED_NAME =
  /(?:\b(?:getUserStorageKey|create(?:Handover|PendingActionStore|LongJob)|keep(?:Text)?Draft|sendOnce|addEntryOnce|spend)(?:<[^(]*>)?\((?:\{\s*name:)?\s*|\bdraft: [^'`\n]*)(?:'([^']*)'|`([^`]*)`)/g

test('no two files store data under the same name, because each would overwrite the data of the other', () => {
  const files = fs.readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(file => /\.(ts|vue)$/.test(file))
  const names = files.flatMap(file => {
    const found = [...fs.readFileSync(`src/${file}`, 'utf8').matchAll(STORED_NAME)]
    return [...new Set(found.map(([, text, template]) => text ?? template!.replace(/\$\{.*?\}/g, '*')))]
  })
  expect(names.length).toBeGreaterThan(100)
  expect(names.filter((name, at) => names.indexOf(name) !== at)).toEqual([])
})
