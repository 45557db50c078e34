/**
 * The data of the platform. There are two versions: `full` is the platform after months of use, `empty` is what a new user sees. Each part
 * of the data is an object. Don't keep a field of this object in a variable, because a reset replaces all fields.
 */
import { isPlainObject } from 'es-toolkit'

process.env.TZ = 'Asia/Shanghai' // the platform's time zone

export type SandboxDataVersion = 'full' | 'empty'

const resets: ((name: SandboxDataVersion) => void)[] = []
const allParts: object[] = []

const emptied = (value: unknown) =>
  value instanceof Set ? new Set() : value instanceof Map ? new Map() : Array.isArray(value) ? [] : {}

/**
 * Declares a part of the platform's data, such as all orders. `reset` creates the data again; tests do that before each test. `makers` has
 * one function for each version of the data. With a single function, the version `empty` has the same fields with empty lists.
 */
export function createSandboxData<Part extends object>(
  makers: (() => Part) | Record<SandboxDataVersion, () => Part>,
): Part {
  const full = typeof makers === 'function' ? makers : makers.full
  const part = full()
  const first = Object.entries(part)
  const empty = () =>
    Object.fromEntries(first.map(([name, value]) => [name, typeof value === 'object' ? emptied(value) : value])) as Part
  const versions = { full, empty: typeof makers === 'function' ? empty : makers.empty }
  resets.push(name => Object.assign(part, versions[name]()))
  allParts.push(part)
  return part
}

/** Returns all data as one text, to find out whether a request has changed them. Timers and sockets are left out. */
export const snapshot = () =>
  JSON.stringify(allParts, (_, value: unknown) => {
    if (value instanceof Map || value instanceof Set) return [...value]
    return typeof value !== 'object' || Array.isArray(value) || isPlainObject(value) ? value : null
  })

export const reset = (name: SandboxDataVersion = 'full') => resets.forEach(run => run(name))

/** Reads samples that are written as a table: one row a line, with "|" between the cells. */
export const parseTable = <Cells extends string[]>(text: string) =>
  text
    .trim()
    .split('\n')
    .map(line => line.split('|') as Cells)
