import { expect, test } from 'vitest'
import { openPublishPage } from '@/components/pages/publishFromTabBar'
import { useStore } from '@/store'
import { phone } from './uni'

const works = '/pages_first_one/publishingWorks/publishingWorks'
const both = { hasBusinessCard: true, hasStore: true }
const noShop = { hasBusinessCard: true, hasStore: false, businessCardName: 'A&B "50%"' }

test.each([
  ['a signed-out user', false, true, both, []],
  ['a user on the discover tab', true, true, noShop, [works, undefined]],
  ['a user with a card and a shop', true, false, both, ['/pages_invoice/releasePage/middle', undefined]],
  ['a user with a card but no shop', true, false, noShop, ['/pages_invoice/releasePage/releasePage', noShop]],
])(
  'the publish button opens the right page, or the question about a login, for %s',
  async (_case, isLogin, onDiscover, status, expected) => {
    const opened: string[] = []
    uni.navigateTo = (({ url, complete }: { url: string; complete: () => void }) => {
      opened.push(url)
      complete()
    }) as never
    phone.answer = () => ({ data: { code: 200, data: status } })
    useStore().setIsLogin(isLogin)
    await openPublishPage(onDiscover).catch(() => {})
    expect(phone.modals).toHaveLength(isLogin ? 0 : 1)
    expect(
      opened.flatMap(url => {
        const [path, query] = url.split('?')
        const release = new URLSearchParams(query).get('release')
        return [path, release ? JSON.parse(release) : undefined]
      }),
    ).toEqual(expected)
  },
)
