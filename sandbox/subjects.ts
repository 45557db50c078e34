// Loads all files that declare answers to requests. A new file is found by itself and needs no entry here.
import fs from 'node:fs'

const programs = ['start.ts', 'server.ts', 'subjects.ts']
const files = fs.readdirSync(new URL('.', import.meta.url), { recursive: true, encoding: 'utf8' })
for (const file of files.sort()) if (file.endsWith('.ts') && !programs.includes(file)) await import(`./${file}`)
