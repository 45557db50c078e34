import { type AiWorkEntry, type WorkFeedItem, WorkFileType } from '@/api/works/works'
import { showMarks } from '@/utils/state/marks'
import { splitUrls } from '@/utils/text/text'
import type { Id } from '@/utils/text/id'
import { marksOfWork } from './workMarks'
import { getWorkPictureUrls } from './workPictures'

/**
 * A work in the form that feeds, grids and viewers need, whichever service it comes from. `isPraise` and `isCollection` say whether the
 * signed-in user has liked or collected the work. Such fields are connected with the user's marks, see `showMarks`.
 */
export interface FeedWork {
  id: Id
  text: string
  /** The names of the work's topics, without "#". */
  topics: string[]
  pictures: string[]
  video: string
  music: string
  cover: string
  author: { id: Id; name: string; avatar: string }
  isPraise: boolean
  praiseNum: number
  isCollection: boolean
  collectNum: number
  /** Whether the user follows the work's author. */
  isAttention: boolean
  commentNum: number
  shareNum: number
  product?: { id: Id; name: string; image: string; price: number | string }
  /** The kind of an AI work: 0 is a picture, other values are word art or a video. */
  type?: number
  /** Whether only the author can see the AI work. */
  isPrivate?: boolean
}

const topicsOf = (text?: string | null) =>
  (text ?? '')
    .split('#')
    .map(topic => topic.trim())
    .filter(Boolean)
const count = (value: unknown) => Number(value) || 0

const withMarks = (work: FeedWork, isPublished = false) => showMarks(work, marksOfWork(work, isPublished))

/** Converts a work of the discover feed, or of a user's own list. The work also shows what the user changes later, such as his like. */
export const toFeedWork = (row: WorkFeedItem) =>
  withMarks(
    {
      id: row.id,
      text: row.content ?? '',
      topics: topicsOf(row.label),
      pictures: Number(row.fileType) === WorkFileType.pictures ? splitUrls(row.img) : [],
      video: Number(row.fileType) === WorkFileType.video ? (row.fileUrl ?? '') : '',
      music: '',
      cover: row.masterImgUrl ?? '',
      author: {
        id: row.userId ?? row.tyxTopicId ?? '',
        name: row.userName || row.tyxTopicName || '',
        avatar: row.headImg ?? '',
      },
      isPraise: !!row.isPraise,
      praiseNum: count(row.praiseNum),
      isCollection: !!row.isCollection,
      collectNum: count(row.collectNum),
      isAttention: !!row.isAttention,
      commentNum: count(row.commentNum),
      shareNum: count(row.shareNum),
      ...(Number(row.tsmProductId) > 0 && {
        product: {
          id: row.tsmProductId!,
          name: row.productName ?? '',
          image: row.productImage ?? '',
          price: row.price ?? '',
        },
      }),
    },
    true,
  )

/** In the platform's records of AI works, 0 means yes for fields such as "liked". */
const isDone = (flag: unknown) => String(flag) === '0'

/** Converts an AI work. The work also shows what the user changes later, such as his like. */
export function aiWorkToFeedWork(row: AiWorkEntry): FeedWork {
  const pictures = getWorkPictureUrls(row.img)
  return withMarks({
    id: row.id,
    text: row.title ?? '',
    topics: topicsOf(row.topic),
    pictures: row.videoUrl ? [] : pictures,
    video: row.videoUrl ?? '',
    music: row.musicUrl ?? '',
    cover: getWorkPictureUrls(row.coverImg)[0] ?? pictures[0] ?? '',
    author: { id: row.userId ?? '', name: row.nickName ?? '', avatar: row.headImg ?? '' },
    isPraise: isDone(row.giveLike),
    praiseNum: count(row.upvote),
    isCollection: isDone(row.isCollect),
    collectNum: count(row.collect),
    isAttention: isDone(row.follow),
    commentNum: count(row.comment),
    shareNum: count(row.transpond),
    type: count(row.type),
    isPrivate: isDone(row.privilege),
  })
}
