/*
 * Checks decisions made around the home page: how a salary reads, where "my shop" leads, which
 * screen a live room opens, and when the red packets may appear. The native side is replaced by a
 * recorder, so a test compares the names of the opened screens and the messages shown. Answers of
 * the platform are set for each case or held back to control their order.
 */
import { effectScope } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { formatSalary } from '@/components/cards/salary'
import { openLiveRoom } from '@/areas/home/live/openRoom'
import { useNewUserRedPackets } from '@/areas/home/services/useNewUserRedPackets'
import { useStore } from '@/store'
import { myShopUrl } from '@/services/shops/routeToShop'
import { phone } from './uni'

// The negotiable mark goes before any figures, and an empty string counts as no minimum.
test.each([
  [{ salaryNegotiable: true, minSalaryK: 8, maxSalaryK: 15 }, '面议'],
  [{}, '面议'],
  [{ minSalaryK: 8 }, '8起'],
  [{ minSalaryK: '', maxSalaryK: 15 }, '最高15'],
  [{ minSalaryK: 8, maxSalaryK: 15 }, '8 - 15'],
])('the salary %j is shown as "%s"', (job, text) => expect(formatSalary(job)).toBe(text))

// A storeStatus of -1 is treated like a missing record. The numbers are not passed through:
// subStatus 2 opens status=1, and subStatus 0 opens status=2 together with the order.
test.each([
  [true, null, '/pages_potential_stores/smallpage/smallpage'],
  [false, null, '/pages_invoice/releasePage/openingastore'],
  [false, { storeStatus: -1 }, '/pages_invoice/releasePage/openingastore'],
  [
    false,
    { storeStatus: 0, subStatus: 2, storeId: 7, orderId: 9 },
    '/pages_shop/openShop/shopStatus?status=1&storeId=7',
  ],
  [
    false,
    { storeStatus: 0, subStatus: 0, storeId: 7, orderId: 9 },
    '/pages_shop/openShop/shopStatus?status=2&storeId=7&orderId=9',
  ],
])('for a user with a shop (%s) and the shop record %j, the entry "my shop" opens %s', (has, shop, route) =>
  expect(myShopUrl(has, shop)).toBe(route),
)

/**
 * vi.mock is moved above the imports, so the object its factories use must be hoisted too; an
 * ordinary constant would not exist yet.
 */
const native = vi.hoisted(() => ({ ios: false, opened: [] as string[] }))
// Reads the flag at the time of the call, which lets each row choose its platform.
vi.mock('@/platform/system', () => ({ isIos: () => native.ios }))
vi.mock('@/platform/plugins', () => ({
  callIosPlugin: async (operation: string) => {
    native.opened.push(operation)
  },
  openBroadcastScreen: () => {
    native.opened.push('anchor')
  },
}))
beforeEach(() => {
  native.opened = []
  Object.assign(uni, {
    // Records the last part of the path and the still encoded liveName, which shows whether
    // "A&B=1" was escaped exactly once.
    navigateTo: ({ url }: { url: string }) =>
      native.opened.push([/(\w+)\?/.exec(url)![1], ...(url.match(/liveName=[^&]*/) ?? [])].join(' ')),
  })
})

const [anchor, audience] = [{ roleType: 'ROLE_ANCHOR' }, { roleType: 'ROLE_AUDIENCE' }]
// After the title come iOS, opened from the replays, the fields of the room, and what must open.
// Status and type occur as numbers and as strings and must work either way.
test.each<[string, boolean, boolean, object, string[]]>([
  [
    'on Android, after the broadcast',
    false,
    false,
    { ...anchor, liveStatus: '2' },
    ['liveVodPlayer liveName=A%26B%3D1'],
  ],
  ['on Android, for its host', false, false, { ...anchor, liveStatus: 1 }, ['anchor']],
  [
    'on Android, from the list of replays, while the room is live again',
    false,
    true,
    { ...audience, liveStatus: 1, liveType: 0 },
    ['livePlayer liveName=A%26B%3D1'],
  ],
  ['on iOS, from the list of replays', true, true, audience, ['openPVZBDemanWith']],
  ['on iOS, for its host', true, false, { ...anchor, liveStatus: '4' }, ['openPVZBZhuBoWith']],
  ['on iOS, for its host, after it has expired', true, false, { ...anchor, liveStatus: 3 }, ['直播过期关闭!']],
  ['on iOS, with a recorded video', true, false, { ...audience, liveType: '1' }, ['RecordAudienceComponentView']],
  ['on iOS, during the broadcast', true, false, { ...audience, liveType: 0 }, ['iOSCompment']],
  ['on iOS, for an unknown role', true, false, {}, ['未知主播身份类型!']],
])('a live room opens the right screen or says why it cannot open: %s', async (_, ios, replay, room, opened) => {
  native.ios = ios
  phone.answer = () => ({ data: { code: 200, data: { id: 1, liveName: 'A&B=1', ...room } } })
  await openLiveRoom(1, replay)
  // Screens and messages are joined, so a case also fails if a room both opens and complains.
  expect([...native.opened, ...phone.toasts]).toEqual(opened)
  expect(phone.covers).toBe(0)
})

test('after the user has closed the red packets, a late answer does not open them again', async () => {
  // Keeps the resolvers, so that the test decides when each answer arrives.
  const answers: (() => void)[] = []
  phone.answer = () =>
    new Promise(resolve =>
      answers.push(() => resolve({ data: { code: 200, data: { newUser: true, usableAmount: 0 } } })),
    )
  useStore().setIsLogin(true)
  // The scope gives the composable an owner for its effects outside of a component.
  await effectScope().run(async () => {
    const { open, load } = useNewUserRedPackets()
    const later = load()
    answers[0]!()
    await expect.poll(() => open.value).toBe(true)
    open.value = false
    // Says newUser: true like the first answer, which did open the packets; the user's closing
    // must weigh more.
    answers[1]!()
    await later
    expect(open.value).toBe(false)
  })
})
