import { expect, test } from 'vitest'
import { getRecordList } from '@/api/calls/media'
import { useDialogue } from '@/areas/messages/services/useDialogue'
import { useOwnWork } from '@/areas/studio/services/useOwnWork'
import { useCertification } from '@/services/shops/certification'
import { useBusy } from '@/utils/state/useBusy'
import { sleep } from '@/utils/state/timing'
import { phone } from './uni'
import '@/services/session/session'

test.each<[string, () => unknown]>([
  ['buying a shop', () => useCertification('open').mayBuy(4)],
  ['opening a work', () => useOwnWork('1')],
  [
    'sending a message again',
    async () => {
      const chat = useDialogue<{ id?: number }>({
        load: (page, flags) => getRecordList({ page, limit: 10 }, flags) as never,
        send: () => Promise.reject({ errMsg: 'cancel' }),
        same: () => false,
        limit: 10,
      })
      await chat.send({})
      await chat.retry(chat.rows.value[0]!)
    },
  ],
])('when the login has ended, the user is asked to log in and reads no other message: %s', async (_, action) => {
  phone.storage.set('token', 't')
  phone.answer = () => ({ statusCode: 401 })
  await useBusy().run(async () => action())
  await sleep(250) // shortly after his answer, the user isn't asked again, also not by the next test
  expect([phone.modals, phone.toasts]).toEqual([['当前功能需要登录才能使用'], []])
})
