// Files that are not pictures: a ringtone and documents.
import fs from 'node:fs'
import { writeLinesAbout } from '../library/texts'
import { makeDocument } from './documents'

const files: Record<string, { type: string; bytes: Buffer }> = {
  mp3: { type: 'audio/wav', bytes: fs.readFileSync(new URL('ringtone.wav', import.meta.url)) },
}
/** The titles of documents whose file names don't contain them. */
const titles: Record<string, string> = { shenluntemplate: '申论题目模板' }

/**
 * Returns a sample file of the type that the path's extension names; `undefined` if there is none. The text of a document is about its file
 * name.
 */
export function getSampleFile(path: string) {
  const [, name = '', ending = ''] = /([^/]*)\.(\w+)$/.exec(path) ?? []
  const title = titles[name] ?? decodeURIComponent(name)
  return files[ending] ?? makeDocument(ending, [title, ...writeLinesAbout(title)])
}
