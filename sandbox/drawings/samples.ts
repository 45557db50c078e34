// Files that are no pictures: a ringtone, a font without letters, by which every text falls through to the next one, documents that are called by their subject.
import fs from 'node:fs'
import { textAbout } from '../library/texts'
import { documentOf } from './documents'

const files: Record<string, { type: string; bytes: Buffer }> = {
  mp3: { type: 'audio/wav', bytes: fs.readFileSync(new URL('ringtone.wav', import.meta.url)) },
  ttf: { type: 'font/ttf', bytes: fs.readFileSync(new URL('blank.ttf', import.meta.url)) },
}
/** Names that don't say their subject. */
const titles: Record<string, string> = { shenluntemplate: '申论题目模板' }

/** The file for an address that ends in one of these, or nothing. A document is about what it is called. */
export function sample(path: string) {
  const [, name = '', ending = ''] = /([^/]*)\.(\w+)$/.exec(path) ?? []
  const title = titles[name] ?? decodeURIComponent(name)
  return files[ending] ?? documentOf(ending, [title, ...textAbout(title)])
}
