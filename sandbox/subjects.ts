// every file with answers, found by itself
import fs from 'node:fs'

const programs = ['start.ts', 'server.ts', 'subjects.ts']
for (const file of fs.readdirSync(new URL('.', import.meta.url)).sort())
  if (file.endsWith('.ts') && !programs.includes(file)) await import(`./${file}`)
