import type { Page } from '@playwright/test'
import { people } from '../../sandbox/accounts'

/** Starts the app past the agreement gate, as one of the demo accounts or as nobody. */
export const prepare = (page: Page, role = '') =>
  page.addInitScript(
    ({ role, user }) => {
      if (self !== top) return // a frame belongs to what has started
      localStorage.setItem('appShow', JSON.stringify({ type: 'boolean', data: true }))
      if (!role || localStorage.getItem('token') !== null) return
      localStorage.setItem('token', role)
      localStorage.setItem('userinfo', user)
    },
    { role, user: JSON.stringify(people.users.find(user => user.role === role) ?? {}) },
  )

/** What the page before would have handed over. */
export const store = (page: Page, stored: object) =>
  page.evaluate(
    entries => entries.forEach(([key, value]) => localStorage.setItem(key, value)),
    Object.entries(stored).map(([key, value]) => [key, JSON.stringify(value)] as const),
  )
