import { expect, test } from 'vitest'
import type { Endpoint } from '@/api/endpoint'

type Call = Endpoint<void, unknown>
const modules = Object.values(import.meta.glob<object>('@/api/**/*.ts', { eager: true }))
const calls = new Set(
  modules
    .flatMap(module => Object.values(module) as unknown[])
    .filter((value): value is Call => typeof value === 'function' && 'path' in value),
)
const addressOf = ({ method, path }: Call) => `${method} ${path.replace(/\/+/g, '/')}`

test('each endpoint of the platform is declared by one function', () => {
  expect(calls.size).toBeGreaterThan(1000)
  const addresses = [...calls].map(addressOf)
  expect(addresses.filter((address, at) => addresses.indexOf(address) !== at)).toEqual([
    'POST /yxvbapi/yxorder/tsm-consult-card/shareToFriend', // two functions declare this endpoint: one sends the key of a link as a form, the other sends JSON
  ])
})
