import { type StudyContentItem, StudyContentType, LIVE_BROADCAST_TYPE } from '@/api/essays/study'
import { showDocument } from '@/utils/files/openDocument'
import { openPage, pageUrl } from '@/utils/pages/page'
import { storedUser } from '@/utils/calls/token'
import type { Id } from '@/utils/text/id'

/** The query of the pages that show an article, a video or a set of pictures. */
export interface ContentPageQuery {
  id?: string | number
  commonTopicId?: string | number
  /** Whether the page shows videos ("video") or sets of pictures ("image"). Missing for an article. */
  type?: string
  /** For an article: "true" if it was opened from the app's home page. */
  isHome?: string
  isShare?: string | number
  inviteCode?: string
}

/** The title and the address with which an article is shared in a chat. */
export const getArticleShareLink = ({ id, isHome }: ContentPageQuery) => ({
  title: '服务美好生活',
  path: pageUrl('/pages_adhibition/textAndImgDetails/textAndImgDetails', {
    id,
    isHome,
    isShare: '1',
    inviteCode: storedUser().promotionCode,
  }),
})

export const isLiveBroadcast = ({ type }: StudyContentItem) => type === LIVE_BROADCAST_TYPE

/** Opens a document in the phone's viewer, pictures and videos in the feed, and an article on a page of its own. */
export function openContent(item: StudyContentItem, home = false) {
  const { id, url = '', title } = item
  const kindOfBroadcast = item.isPlayBack ? StudyContentType.video : StudyContentType.pictures
  const kind = isLiveBroadcast(item) ? kindOfBroadcast : item.contentType
  if (kind === StudyContentType.article) return showDocument(url, title)
  if (kind === StudyContentType.picturesWithText)
    return openPage(
      home
        ? pageUrl('/pages_invoice/textAndImgDetails/textAndImgDetails', { id, isHome: 'true', commonTopicId: 0 })
        : pageUrl('/pages_adhibition/textAndImgDetails/textAndImgDetails', { id }),
    )
  const query = kind === StudyContentType.video ? { id, type: 'video', commonTopicId: 0 } : { id, type: 'image' }
  return openPage(
    home
      ? pageUrl('/pages_invoice/videoList/videoList', query)
      : pageUrl('/pages_adhibition/videoList/videoList', query),
  )
}

export const openContentAuthorPage = (commonTopicId?: Id) =>
  openPage(pageUrl('/pages_secondary/userWorks/userWorks', { commonTopicId }))
