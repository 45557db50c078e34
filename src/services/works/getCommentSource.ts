import { videoCommentByCommentPIdForPage, videoCommentByIdForPage, videoCommentSubmit } from '@/api/studio/aiVideo'
import {
  paintingCommentByCommentPIdForPage,
  paintingCommentByIdForPage,
  paintingCommentSubmit,
} from '@/api/studio/painting'
import { createWorkComment as createPlazaComment, getWorkCommentById, getWorkCommentSon } from '@/api/studio/wordArt'
import {
  ReactionTargetKind,
  type WorkComment,
  createWorkComment,
  getWorkCommentByTargetId,
  getWorkCommentSonByRootId,
} from '@/api/works/works'
import { convertPageRows } from '@/utils/text/records'
import type { ApiResponse, PageResult } from '@/utils/calls/request'
import { plainText } from '@/utils/text/text'
import { storedUser } from '@/utils/calls/token'
import { $addRecordFunction } from '@/services/session/behaviour'
import type { Id } from '@/utils/text/id'

type Page = Promise<ApiResponse<PageResult<WorkComment>>>
interface SentComment {
  target: Id
  content: string
  /** The address of the picture in the comment; empty when there is none. */
  files: string
  /**
   * `parentId` is the id of the comment that is answered, `rootId` that of the first comment in its thread. Both are empty for a new
   * comment.
   */
  parentId: Id
  rootId: Id
}

/** Loads and sends the comments for one kind of works. The comments are plain text, some with pictures, and the oldest comes first. */
export interface CommentSource {
  name: string
  page: (target: Id, page: number, limit: number) => Page
  replies: (target: Id, rootId: Id, page: number, limit: number) => Page
  send: (comment: SentComment) => Promise<ApiResponse>
  /** The number of replies to a comment that are loaded at once. */
  thread: number
  /** Returns the total number of comments, for services that send it with the first page. */
  count?: (page: PageResult<WorkComment>) => number
  placeholder: string
  end: string
}

/** The comments on works of the discover feed and on study videos. */
const discoverSource = (type: number): CommentSource => ({
  name: String(type),
  page: (target, page, limit) => getWorkCommentByTargetId({ target, type, page, limit }),
  replies: (target, rootId, page, limit) => getWorkCommentSonByRootId({ target, type, rootId, page, limit }),
  async send(comment) {
    const answer = await createWorkComment({ ...comment, type })
    if (answer.code === 200 && type === ReactionTargetKind.work)
      $addRecordFunction({ actionName: '作品集评论', actionKey: 'FindDetail-007', targetId: comment.target })
    return answer
  },
  thread: 3,
  placeholder: '评论一下吧',
  end: '暂无更多评论了',
})

const htmlEntities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;' }
/** Converts text to HTML with a paragraph for each line, because the services for AI works store HTML. */
const toHtml = (text: string) =>
  text
    .replace(/[&<>]/g, mark => htmlEntities[mark]!)
    .split('\n')
    .map(line => `<p>${line}</p>`)
    .join('')
const fromHtml = (html?: string) => plainText((html ?? '').replace(/<\/p>\s*(?=<p)|<br\s*\/?>(?!\s*<\/p>)/g, '\n'))

const toPlainComment = (row: WorkComment): WorkComment => ({
  ...row,
  nickName: row.nickName || row.recoverName || '',
  content: fromHtml(row.content),
  ...(/<img\b/i.test(row.content ?? '') && { html: row.content }),
  files: row.imgUrl,
  parentId: row.pid,
  childList: (row.childList ?? []).map(toPlainComment),
})
const toPlainPage = (loading: Page) => convertPageRows(loading, toPlainComment)
const aiWorkDefaults = { thread: 10, placeholder: '发条有爱评论~', end: '暂时没有更多了' }
const toHtmlComment = ({ content, files, parentId, rootId }: SentComment) => ({
  content: content && toHtml(content),
  imgUrl: files,
  pid: parentId || 0,
  rootId: rootId || 0,
})

const sources = {
  discover: discoverSource(ReactionTargetKind.work),
  study: discoverSource(ReactionTargetKind.content),
  painting: {
    ...aiWorkDefaults,
    name: 'painting',
    page: (workId, page, limit) =>
      toPlainPage(getWorkCommentById({ workId, page, limit, childPage: 0, childLimit: aiWorkDefaults.thread })),
    replies: (workId, rootId, page, limit) => toPlainPage(getWorkCommentSon({ workId, rootId, page, limit })),
    send: comment =>
      createPlazaComment({ ...toHtmlComment(comment), workId: comment.target, userId: storedUser().userId ?? '' }),
    count: ({ data }) => Number(data?.[0]?.comment) || 0,
  },
  square: {
    ...aiWorkDefaults,
    name: 'square',
    page: (paintingId, page, limit) => toPlainPage(paintingCommentByIdForPage({ paintingId, page, limit })),
    replies: (paintingId, rootId, page, pageSize) =>
      toPlainPage(paintingCommentByCommentPIdForPage({ paintingId, rootId, page, pageSize })),
    send: comment => paintingCommentSubmit({ ...toHtmlComment(comment), paintingId: comment.target }),
    count: ({ total }) => total || 0,
  },
  video: {
    ...aiWorkDefaults,
    name: 'video',
    page: (videoId, page, limit) => toPlainPage(videoCommentByIdForPage({ videoId, page, limit })),
    replies: (videoId, rootId, page, pageSize) =>
      toPlainPage(videoCommentByCommentPIdForPage({ videoId, rootId, page, pageSize })),
    send: comment => videoCommentSubmit({ ...toHtmlComment(comment), videoId: comment.target }),
    count: ({ total }) => total || 0,
  },
} satisfies Record<string, CommentSource>

/**
 * Returns the source of the comments on one kind of works.
 * - discover: works of the discover feed
 * - study: videos and sets of pictures for studying
 * - painting: AI works in the feed of AI works
 * - square, video: AI pictures and AI videos on the page `squareWork.vue`
 */
export const getCommentSource = (kind: keyof typeof sources): CommentSource => sources[kind]
