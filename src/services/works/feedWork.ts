import { type PlazaWork, type WorkFeedItem, WorkFile } from '@/api/works/works'
import { splitUrls } from '@/utils/text/text'
import type { Id } from '@/utils/text/id'
import { workPictures } from './workPictures'

/** A work as feeds, grids and viewers show it, whichever service it comes from. The flags tell what the signed-in user has done. */
export interface FeedWork {
  id: Id
  text: string
  /** Without their "#". */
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
  /** The user follows the author. */
  isAttention: boolean
  commentNum: number
  shareNum: number
  product?: { id: Id; name: string; image: string; price: number | string }
  /** Of AI works: 0 a picture, else word art or a video. */
  type?: number
  /** Of AI works: the author alone sees it. */
  isPrivate?: boolean
}

const topicsOf = (text?: string | null) =>
  (text ?? '')
    .split('#')
    .map(topic => topic.trim())
    .filter(Boolean)
const count = (value: unknown) => Number(value) || 0

/** A work of the discover feed, also out of a user's own list. */
export const fromOriginal = (row: WorkFeedItem): FeedWork => ({
  id: row.id,
  text: row.content ?? '',
  topics: topicsOf(row.label),
  pictures: Number(row.fileType) === WorkFile.pictures ? splitUrls(row.img) : [],
  video: Number(row.fileType) === WorkFile.video ? (row.fileUrl ?? '') : '',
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
})

/** Flags of AI works are 0 when the thing is done. */
const done = (flag: unknown) => String(flag) === '0'

/** An AI work. */
export function fromPainting(row: PlazaWork): FeedWork {
  const pictures = workPictures(row.img)
  return {
    id: row.id,
    text: row.title ?? '',
    topics: topicsOf(row.topic),
    pictures: row.videoUrl ? [] : pictures,
    video: row.videoUrl ?? '',
    music: row.musicUrl ?? '',
    cover: workPictures(row.coverImg)[0] ?? pictures[0] ?? '',
    author: { id: row.userId ?? '', name: row.nickName ?? '', avatar: row.headImg ?? '' },
    isPraise: done(row.giveLike),
    praiseNum: count(row.upvote),
    isCollection: done(row.isCollect),
    collectNum: count(row.collect),
    isAttention: done(row.follow),
    commentNum: count(row.comment),
    shareNum: count(row.transpond),
    type: count(row.type),
    isPrivate: done(row.privilege),
  }
}
