import { videoCommentByCommentPIdForPage, videoCommentByIdForPage, videoCommentSubmit } from '@/api/studio/aiVideo'
import {
  paintingCommentByCommentPIdForPage,
  paintingCommentByIdForPage,
  paintingCommentSubmit,
} from '@/api/studio/painting'
import { createWorkComment as createPlazaComment, getWorkCommentById, getWorkCommentSon } from '@/api/studio/wordArt'
import {
  TargetKind,
  type WorkComment,
  createWorkComment,
  getWorkCommentByTargetId,
  getWorkCommentSonByRootId,
} from '@/api/works/works'
import { pageAs } from '@/utils/text/records'
import type { ApiResponse, PageResult } from '@/utils/calls/request'
import { plainText } from '@/utils/text/text'
import { storedUser } from '@/utils/calls/token'
import { $addRecordFunction } from '@/services/session/behaviour'
import type { Id } from '@/utils/text/id'

type Page = Promise<ApiResponse<PageResult<WorkComment>>>
interface SentComment {
  target: Id
  content: string
  /** The address of its one picture, or nothing. */
  files: string
  /** The answered comment and its thread; empty for a new one. */
  parentId: Id
  rootId: Id
}

/** Where the comments of a kind of works come from and go to. They are plain text, some with pictures in it, the oldest first. */
export interface CommentSource {
  name: string
  page: (target: Id, page: number, limit: number) => Page
  replies: (target: Id, rootId: Id, page: number, limit: number) => Page
  send: (comment: SentComment) => Promise<ApiResponse>
  /** How many replies are asked for at once. */
  thread: number
  /** All comments of the work, where the first page tells it. */
  count?: (page: PageResult<WorkComment>) => number
  placeholder: string
  end: string
}

/** Works of the discover feed and study videos. */
const written = (type: number): CommentSource => ({
  name: String(type),
  page: (target, page, limit) => getWorkCommentByTargetId({ target, type, page, limit }),
  replies: (target, rootId, page, limit) => getWorkCommentSonByRootId({ target, type, rootId, page, limit }),
  async send(comment) {
    const answer = await createWorkComment({ ...comment, type })
    if (answer.code === 200 && type === TargetKind.work)
      $addRecordFunction({ actionName: '作品集评论', actionKey: 'FindDetail-007', targetId: comment.target })
    return answer
  },
  thread: 3,
  placeholder: '评论一下吧',
  end: '暂无更多评论了',
})

const escaped: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;' }
/** The services of AI works keep markup: a paragraph a line. */
const toMarkup = (text: string) =>
  text
    .replace(/[&<>]/g, mark => escaped[mark]!)
    .split('\n')
    .map(line => `<p>${line}</p>`)
    .join('')
const fromMarkup = (html?: string) => plainText((html ?? '').replace(/<\/p>\s*(?=<p)|<br\s*\/?>(?!\s*<\/p>)/g, '\n'))

const plain = (row: WorkComment): WorkComment => ({
  ...row,
  nickName: row.nickName || row.recoverName || '',
  content: fromMarkup(row.content),
  ...(/<img\b/i.test(row.content ?? '') && { html: row.content }),
  files: row.imgUrl,
  parentId: row.pid,
  childList: (row.childList ?? []).map(plain),
})
const plainPage = (asked: Page) => pageAs(asked, plain)
const drawn = { thread: 10, placeholder: '发条有爱评论~', end: '暂时没有更多了' }
const marked = ({ content, files, parentId, rootId }: SentComment) => ({
  content: content && toMarkup(content),
  imgUrl: files,
  pid: parentId || 0,
  rootId: rootId || 0,
})

const sources = {
  discover: written(TargetKind.work),
  study: written(TargetKind.content),
  painting: {
    ...drawn,
    name: 'painting',
    page: (workId, page, limit) =>
      plainPage(getWorkCommentById({ workId, page, limit, childPage: 0, childLimit: drawn.thread })),
    replies: (workId, rootId, page, limit) => plainPage(getWorkCommentSon({ workId, rootId, page, limit })),
    send: comment =>
      createPlazaComment({ ...marked(comment), workId: comment.target, userId: storedUser().userId ?? '' }),
    count: ({ data }) => Number(data?.[0]?.comment) || 0,
  },
  square: {
    ...drawn,
    name: 'square',
    page: (paintingId, page, limit) => plainPage(paintingCommentByIdForPage({ paintingId, page, limit })),
    replies: (paintingId, rootId, page, pageSize) =>
      plainPage(paintingCommentByCommentPIdForPage({ paintingId, rootId, page, pageSize })),
    send: comment => paintingCommentSubmit({ ...marked(comment), paintingId: comment.target }),
    count: ({ total }) => total || 0,
  },
  video: {
    ...drawn,
    name: 'video',
    page: (videoId, page, limit) => plainPage(videoCommentByIdForPage({ videoId, page, limit })),
    replies: (videoId, rootId, page, pageSize) =>
      plainPage(videoCommentByCommentPIdForPage({ videoId, rootId, page, pageSize })),
    send: comment => videoCommentSubmit({ ...marked(comment), videoId: comment.target }),
    count: ({ total }) => total || 0,
  },
} satisfies Record<string, CommentSource>

/** Works of the discover feed, the AI works plaza, pictures and videos of the square, study videos. */
export const commentSource = (kind: keyof typeof sources): CommentSource => sources[kind]
