import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { createRenderer, ref } from 'vue'
import { useQuestionSetForm } from '@/areas/essays/ownQuestion/useQuestionSetForm'
import { useAppComments } from '@/areas/home/appDetails/useAppComments'
import { usePositionForm } from '@/areas/jobs/publishJob/usePositionForm'
import { useReviewForm } from '@/areas/orders/reviewForm/useReviewForm'
import { useWorkComments } from '@/components/works/WorkComments/useWorkComments'
import { keepTextDraft } from '@/services/pages/keepDraft'
import { getCommentSource } from '@/services/works/getCommentSource'
import { sleep } from '@/utils/state/timing'
import { phone } from './uni'

vi.mock('@dcloudio/uni-app', () => ({ onShow() {}, onHide() {} }))
const { createApp } = createRenderer<object, object>({ createComment: () => ({}), insert() {}, remove() {} } as never)

interface TextPage {
  write: (text: string) => unknown
  read: () => string
  send: () => Promise<unknown>
}
/** Opens a page that uses `begin`, and waits until it has loaded. */
async function open(begin: () => TextPage) {
  let page!: TextPage
  const app = createApp({
    setup() {
      page = begin()
      return () => null
    },
  })
  app.mount({})
  await sleep(0)
  return { ...page, leave: () => app.unmount() }
}

test.each<[string, () => TextPage]>([
  [
    'position',
    () => {
      const { form, reload, send } = usePositionForm({})
      reload()
      return { write: text => (form.value.jobName = text), read: () => form.value.jobName, send: () => send(true) }
    },
  ],
  [
    'review',
    () => {
      const { content, open, submit } = useReviewForm()
      open({ orderId: 1, productId: 2 })
      return { write: text => (content.value = text), read: () => content.value, send: submit }
    },
  ],
  [
    'question set',
    () => {
      const { title, keepAsDraft, save } = useQuestionSetForm()
      keepAsDraft()
      return { write: text => (title.value = text), read: () => title.value, send: save }
    },
  ],
  [
    'comment on an application',
    () => {
      const { form, publish } = useAppComments(1, ref({ id: 1 } as never))
      return { write: text => (form.value.content = text), read: () => form.value.content, send: publish }
    },
  ],
  [
    'comment on a work',
    () => {
      const { text, send } = useWorkComments({ source: getCommentSource('square'), counted() {} })
      return { write: typed => (text.value = typed), read: () => text.value, send }
    },
  ],
])(
  'a %s disappears when it was sent, if the user has left the page and opened it again meanwhile',
  async (_, begin) => {
    setActivePinia(createPinia())
    const left = await open(begin)
    left.write('泡茶')
    await sleep(0)
    let answer = () => {}
    const answered = new Promise<void>(resolve => (answer = resolve))
    phone.answer = () => answered.then(() => ({ data: { code: 200, data: 1 } }))
    const sent = left.send()
    left.leave()
    vi.stubGlobal('getCurrentPages', () => [{ route: 'another page' }])
    const reopened = await open(begin)
    expect(reopened.read()).toBe('泡茶')
    answer()
    await sent
    await sleep(0)
    expect(reopened.read()).toBe('')
    expect((await open(begin)).read()).toBe('')
  },
)

test('a text field stays empty when the phone has stored other data than a text under its name', () => {
  phone.storage.set('draft:expansion:', JSON.stringify({ text: '山村', found: ['雪后的山村'] }))
  expect(keepTextDraft('expansion').text.value).toBe('')
})
