// Files that are no pictures, made here: a ringtone, a font without letters, documents that are called by their subject.
import { once } from 'es-toolkit'
import { textAbout } from '../library/texts'
import { documentOf } from './documents'

const u16 = (...values: number[]) => Buffer.from(Uint16Array.from(values).buffer)
const u32 = (...values: number[]) => Buffer.from(Uint32Array.from(values).buffer)

/** Eight soft notes and a pause, three seconds, to be looped. */
function ringtone() {
  const rate = 11025
  const notes = [659, 784, 988, 784, 659, 784, 988, 1175]
  const samples = Buffer.alloc(rate * 3, 128)
  notes.forEach((pitch, note) => {
    for (let i = 0; i < rate / 2; i++) {
      const at = Math.floor((note * rate) / 4) + i
      samples[at]! += Math.round(50 * Math.exp((-9 * i) / rate) * Math.sin((2 * Math.PI * pitch * i) / rate))
    }
  })
  return Buffer.concat([
    Buffer.from('RIFF'),
    u32(36 + samples.length),
    Buffer.from('WAVEfmt '),
    u32(16),
    u16(1, 1),
    u32(rate, rate),
    u16(1, 8),
    Buffer.from('data'),
    u32(samples.length),
    samples,
  ])
}

/** It loads, and every text falls through to the next font, whose height it has. All is in words of two bytes, the high one first. */
function font() {
  const zeros = (count: number) => Array<number>(count).fill(0)
  const tables = {
    'OS/2': [0, 500, 400, 5, ...zeros(36)],
    cmap: [0, 1, 3, 1, 0, 12, 4, 24, 0, 2, 2, 0, 0, 0xffff, 0, 0xffff, 1, 0],
    glyf: zeros(2),
    head: [1, 0, 1, 0, 0, 0, 0x5f0f, 0x3cf5, 0, 1000, ...zeros(13), 8, 2, 0, 0, 0],
    hhea: [1, 0, 1160, -288, ...zeros(13), 1],
    hmtx: [500, 0],
    loca: [0, 0],
    maxp: [1, 0, 1, 0, 0, 0, 0, 2, ...zeros(8)],
    name: [0, 0, 6, 0],
    post: [3, 0, ...zeros(14)],
  }
  let offset = 12 + 16 * 10
  const entries = Object.entries(tables).map(([tag, { length }]) => {
    offset += length * 2
    return Buffer.concat([Buffer.from(tag), u16(0, 0, 0, offset - length * 2, 0, length * 2).swap16()])
  })
  const bodies = u16(...Object.values(tables).flat()).swap16()
  return Buffer.concat([u16(1, 0, 10, 128, 3, 32).swap16(), ...entries, bodies])
}

const makers: Record<string, [type: string, make: () => string | Buffer]> = {
  mp3: ['audio/wav', once(ringtone)], // each recording has it, in each new world
  ttf: ['font/ttf', font],
}

/** The file for an address that ends in one of these, or nothing. A document is about what it is called. */
export function sample(path: string) {
  const [, name = '', ending = ''] = /([^/]*)\.(\w+)$/.exec(path) ?? []
  const [type, make] = makers[ending] ?? []
  const title = decodeURIComponent(name)
  return type && make ? { type, bytes: make() } : documentOf(ending, [title, ...textAbout(title)])
}
