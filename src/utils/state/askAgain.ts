import { confirm } from '@/utils/pages/confirm'
import { digest, unsettled } from './unsettled'

const sent = unsettled<{ sentAt: number }>('unseen')

/**
 * For what no list shows afterwards: when its answer was lost, the same `wish` is sent again only if the user says so, also
 * after a reload. Gives nothing when he doesn't.
 */
export async function askAgain<Answer>(wish: object, question: string, send: () => Promise<Answer>) {
  const request = digest([question, wish]) // another kind of wish can look the same
  if (sent.find(request) && !(await confirm(question))) return
  return sent.during(request, { sentAt: Date.now() }, send)
}
