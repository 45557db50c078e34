import { beforeEach, expect, test } from 'vitest'
import { effectScope, ref } from 'vue'
import { selectCollectStatusById } from '@/api/shopping/shopping'
import { addCollect } from '@/api/works/works'
import { getCollectList } from '@/api/library/saved'
import { usePagedList } from '@/components/pages/usePagedList'
import { clearUserState } from '@/services/session/session'
import { useFavouriteButtons } from '@/services/shops/useFavouriteButtons'
import { phone, type Answer } from './uni'

const service = (bookmarked: boolean) => ({ productId: 7, bookmarked })
beforeEach(() => phone.storage.set('token', 'buyer'))

test.each<[string, Answer, boolean]>([
  ['accepted', { data: { code: 200, data: null } }, true],
  ['refused', { data: { code: 4001, data: null } }, false],
  ['carried out, but its answer was lost', { errMsg: 'fail' }, true],
])('a star appears at once in all lists, and stays when its request was %s', async (_, answer, isStarred) => {
  phone.answer = ({ url }) =>
    url.includes(selectCollectStatusById.path) ? { data: { code: 200, data: true } } : answer
  const [open, loading] = [ref([service(false)]), ref([service(false)])]
  const tapStar = useFavouriteButtons(open)
  useFavouriteButtons(loading)
  const stars = () => [...open.value, ...loading.value].map(({ bookmarked }) => bookmarked)

  const tap = tapStar(open.value[0]!)
  loading.value = [service(false)] // the platform has sent this answer before it knew of the star
  expect(stars()).toEqual([true, true])
  await tap
  await expect.poll(stars).toEqual([isStarred, isStarred])

  clearUserState() // the next user has other stars
  loading.value = [service(!isStarred)]
  expect(stars()[1]).toBe(!isStarred)
})

test('a row that loads after a refused star shows what the platform says', async () => {
  phone.answer = () => ({ data: { code: 4001, data: null } })
  const rows = ref([service(false)])
  await useFavouriteButtons(rows)(rows.value[0]!)
  rows.value = [service(true)]
  expect(rows.value[0]!.bookmarked).toBe(true)
})

test('the collection loads again after a change on another page, but keeps an item that the user has removed in it', async () => {
  let items = [1, 2]
  phone.answer = () => ({ data: { code: 200, data: { data: items.map(bizId => ({ bizId })), total: items.length } } })
  const page = effectScope()
  const list = page.run(() => usePagedList({ load: (page, limit) => getCollectList({ page, limit, bizType: '' }) }))!
  await list.reload()
  items = [2]
  await addCollect({ target: 1, type: 21 })
  list.keepRows()
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(list.rows.value).toHaveLength(2)
  await addCollect({ target: 3, type: 21 })
  await expect.poll(() => list.rows.value).toEqual([{ bizId: 2 }])
  page.stop()
})
