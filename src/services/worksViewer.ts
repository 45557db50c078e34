import type { PlazaWork } from '@/api/works'
import { openPage, pageUrl } from '@/utils/page'
import { workPictures } from './workPictures'

/** Opens the full-screen viewer of works on one of a list. It goes on where the list ends. */
export function viewWorks(works: PlazaWork[], index: number, page: number, plaza?: boolean) {
  const keep = (key: string, value: unknown) => uni.setStorageSync(key, JSON.stringify(value))
  keep(
    'searchData',
    works.map(work => ({ ...work, img: workPictures(work.img) })),
  )
  keep('searchDataIndex', index)
  keep('searchPage', page)
  keep('pageInfo', { page })
  for (const key of ['searchList', 'numImg', 'addImg']) uni.removeStorageSync(key)
  return openPage(pageUrl('/pages_draw/searchList/searchList', plaza ? { plaza } : {}))
}
