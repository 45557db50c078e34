// works made by AI and published: the plaza, the viewer, the search and the square, with what users do to them
import dayjs from 'dayjs'
import {
  type SquareQuery,
  type SquareWork,
  addVideoReport,
  getVideoSceneSubjectClass,
  videoCommentByCommentPIdForPage,
  videoCommentByIdForPage,
  videoCommentSubmit,
  videoDetail,
  videoPageSlide,
  videoPiazza,
  videoTrample,
} from '@/api/studio/aiVideo'
import {
  getSceneSubjectWork,
  getWordArtSceneSubjectClass,
  getWorkByID,
  paintingCommentByCommentPIdForPage,
  paintingCommentByIdForPage,
  paintingCommentSubmit,
} from '@/api/studio/painting'
import {
  Behavior,
  commonBehaviorSave,
  commonWorkDataSave,
  createUserDislikeWorks,
  createWorkComment,
  getBrotherWork,
  getGuestRecommendData,
  getGuestRecommendDataPageList,
  getUserRecommendData,
  getUserRecommendDataList,
  getWorkCommentById,
  getWorkCommentSon,
  recommendationFollow,
  recordUserAttention,
  saveWorkReport,
} from '@/api/studio/wordArt'
import {
  addPaintingReport,
  deleteSearchRankByUserId,
  getGuestTodayRecommendData,
  getUserSearchHistory,
  getWorkInfoById,
  getWorkToday,
  paintingDetail,
  paintingPageSlide,
  paintingPiazza,
  paintingTrample,
  searchWork,
  topSearchLeaderboard,
  universalList,
  updateWorkStatus,
} from '@/api/works/plaza'
import { type PlazaWork, type WorkComment, clickContentPlay } from '@/api/works/works'
import { sameId, type Id } from '@/utils/text/id'
import { answer, done, open, pageOf, Refusal, Whole, type Caller } from '../answers'
import { figuresOf, follow, isFollowed } from '../home/userPages'
import { AI_WORK, countOf, isMarked, PERSON, setMark, type Act } from '../marks'
import { aiWorkPage, tellAuthor } from '../messages/notices'
import { catalogue, faceOf } from '../shopping/catalogue'
import { matching, squareWorks } from '../studio/themes'
import { world } from '../world'
import { now } from '../clock'

// --- works of the plaza ---
/** `asked`: how far a user's recommendations have come. */
export const aiWorks = world({
  full: () => ({
    works: squareWorks.map(work => ({ ...work })),
    asked: new Map<string, number>(),
  }),
  empty: () => ({ works: [] as PlazaWork[], asked: new Map<string, number>() }),
})
/** As the platform tells it: 0 when the user has done it. */
const flag = (act: Act, viewer: Id, target: Id, kind: string = AI_WORK): 0 | 1 =>
  isMarked(act, viewer, kind, target) ? 0 : 1
export const followFlag = (viewer: Id, userId: Id) => flag('follow', viewer, userId, PERSON)
const toggle = (act: Act, { user }: Caller, target: Id, kind: string = AI_WORK) => {
  setMark(act, user.userId, kind, target)
  return null
}
export const aiWorkOf = (id: unknown) => aiWorks.works.find(work => sameId(work.id, id))
export const row = (work: PlazaWork, viewer: Id): PlazaWork => {
  return {
    ...work,
    ...faceOf(work.userId),
    giveLike: flag('like', viewer, work.id),
    isCollect: flag('keep', viewer, work.id),
    follow: followFlag(viewer, work.userId),
    upvote: work.upvote + countOf('like', AI_WORK, work.id),
    collect: work.collect + countOf('keep', AI_WORK, work.id),
    comment: about('work', work.id).length,
  }
}
const seenBy = (viewer: Id) =>
  aiWorks.works
    .filter(({ privilege, userId }) => privilege !== 0 || sameId(userId, viewer))
    .map(work => row(work, viewer))

/** The next ten each time; after the last of them an empty answer, and then from the first again. */
const recommend =
  (list: string) =>
  (_: unknown, { user }: Caller) => {
    const key = `${list}/${user.userId}`
    const from = aiWorks.asked.get(key) ?? 0
    const works = seenBy(user.userId).filter(({ id }) => flag('dislike', user.userId, id))
    const batch = works.slice(from, from + 10)
    aiWorks.asked.set(key, batch.length ? from + 10 : 0)
    return batch.map((work, index) => ({ ...work, ...(!index && !user.userId && { userToken: 'visitor' }) }))
  }
answer(getUserRecommendData, recommend('feed'))
answer(getGuestRecommendData, recommend('feed'))
answer(getUserRecommendDataList, recommend('list'))
answer(getGuestRecommendDataPageList, recommend('list'))
answer(getWorkToday, recommend('today'))
answer(getGuestTodayRecommendData, recommend('today'))
answer(recommendationFollow, (_, caller) => {
  const followed = aiWorks.works.filter(({ userId }) => isFollowed(caller.user.userId, userId))
  if (!followed.length) return null
  const batch = recommend('follow')(_, caller)
  return batch.filter(({ follow }) => !follow)
})
answer(getSceneSubjectWork, (query, { user }) => pageOf(seenBy(user.userId), query))

answer(getWorkByID, ({ id }, { user }) => {
  const work = aiWorkOf(id)
  return work ? row(work, user.userId) : new Whole({ code: 500, status: 500, message: '作品不存在', data: null })
})
answer(getBrotherWork, ({ userId }, { user }) => {
  const works = seenBy(user.userId).filter(work => sameId(work.userId, userId))
  return { workVOS: works, count: works.length }
})
/** An author's works stand in the order of their ids. */
answer(getWorkInfoById, ({ id, userId }, { user }) => {
  const works = aiWorks.works.filter(work => sameId(work.userId, userId))
  const place = works.findIndex(work => sameId(work.id, id))
  if (place < 0) return new Refusal(4001, '作品不存在')
  const work = works[place]!
  return {
    workVO: work.privilege === 0 && !sameId(userId, user.userId) ? undefined : row(work, user.userId),
    frontId: works[place - 1]?.id ?? 0,
    nextId: works[place + 1]?.id ?? 0,
  }
})

answer(commonWorkDataSave, ({ type, worksId }, caller) => {
  const work = aiWorkOf(worksId)
  if (!work) return new Refusal(4001, '作品不存在')
  if (Number(type) === Behavior.share) work.transpond++
  else if (Number(type) === Behavior.collect) toggle('keep', caller, worksId)
  else if (setMark('like', caller.user.userId, AI_WORK, worksId))
    tellAuthor(caller.user, work.userId, '收到新的赞', '赞了您的作品', aiWorkPage(work))
  return null
})
answer(recordUserAttention, ({ userId }, caller) => {
  follow({ toUserId: userId }, caller)
  return null
})
answer(createUserDislikeWorks, ({ workId }, caller) => toggle('dislike', caller, workId))
answer(updateWorkStatus, ({ id, status }, { user }) => {
  const work = aiWorkOf(id)
  if (!work || !sameId(work.userId, user.userId)) return new Refusal(4001, '只能修改自己的作品')
  work.privilege = Number(status) ? 1 : 0
  return null
})
answer(commonBehaviorSave, ({ type, worksId }, { user }) => {
  if (type === Behavior.view && worksId && user.userId) setMark('see', user.userId, AI_WORK, worksId, true)
  return null
})
done(saveWorkReport, clickContentPlay)

// --- comments: on works of the plaza, on pictures and on videos of the square ---
type Kind = 'work' | 'picture' | 'video'
interface Said {
  kind: Kind
  target: Id
  id: number
  userId: Id
  content: string
  imgUrl: string
  createTime: string
  pid: Id
  rootId: Id
}
const words = [
  '光影真好看',
  '请问用的是哪个模型？',
  '想要同款提示词',
  '配色很舒服，收藏了',
  '构图很有电影感',
  '雾气画得真自然',
]
/** A work with twelve comments and a thread of 25, one without any, others with three. */
function talk() {
  const all: Said[] = []
  const say = (kind: Kind, target: Id, rootId: Id = 0) => {
    const id = 60000 + all.length
    all.push({
      kind,
      target,
      id,
      rootId,
      pid: rootId,
      imgUrl: '',
      userId: [1101, 1103, 1004, 1102][id % 4]!,
      content: `<p>${words[id % words.length]}</p>`,
      createTime: dayjs('2026-12-01 09:00:00').add(all.length, 'minute').format('YYYY-MM-DD HH:mm:ss'),
    })
    return id
  }
  const fill = (kind: Kind, target: number, first: boolean) => {
    const thread = say(kind, target)
    for (let n = 1; n < (first ? 12 : 3); n++) say(kind, target)
    if (first) for (let n = 0; n < 25; n++) say(kind, target, thread)
  }
  for (const { id } of squareWorks) if (id !== 7101) fill('work', Number(id), id === 7100)
  for (const { id } of square.picture) if (id !== 7501) fill('picture', Number(id), id === 7500)
  for (const { id } of square.video) fill('video', Number(id), false)
  return all
}
const about = (kind: Kind, target: Id) => comments.all.filter(one => one.kind === kind && sameId(one.target, target))
const told = ({ kind, target, ...one }: Said): WorkComment => {
  const thread = about(kind, target)
  const answered = thread.find(({ id }) => sameId(id, one.pid))
  return {
    ...one,
    ...faceOf(one.userId),
    ...(answered && { parentUserId: answered.userId, parentNickName: faceOf(answered.userId).nickName }),
    childNum: thread.filter(({ rootId }) => sameId(rootId, one.id)).length,
  }
}
interface ThreadQuery {
  page?: number
  limit?: number
  rootId?: Id
}
const listed = (kind: Kind, target: Id, { rootId = 0, ...query }: ThreadQuery) => {
  const all = about(kind, target)
  const page = pageOf(all.filter(one => sameId(one.rootId, rootId)).map(told), query)
  if (kind === 'work' && page.data[0]) page.data[0].comment = all.length
  return page
}
interface Sent {
  content: string
  imgUrl: string
  pid: Id
  rootId: Id
}
function say(kind: Kind, target: Id, { content, imgUrl, pid, rootId }: Sent, { user }: Caller) {
  if (content.includes('违规')) return new Refusal(4001, '评论失败', '内容含有敏感信息') as never
  if (Number(rootId) && !about(kind, target).some(({ id }) => sameId(id, rootId)))
    throw new Error(`comment ${rootId} belongs to another work than ${target}`)
  const work = kind === 'work' && aiWorkOf(target)
  if (work) tellAuthor(user, work.userId, '收到新的评论', '评论了您的作品', aiWorkPage(work))
  comments.all.push({
    kind,
    target,
    content,
    imgUrl,
    pid,
    rootId,
    id: 60000 + comments.all.length,
    userId: user.userId,
    createTime: now(),
  })
  return null
}
answer(getWorkCommentById, ({ workId, ...query }) => listed('work', workId, query))
answer(getWorkCommentSon, ({ workId, ...query }) => listed('work', workId, query))
answer(createWorkComment, ({ workId, ...sent }, caller) => say('work', workId, sent, caller))
answer(paintingCommentByIdForPage, ({ paintingId, ...query }) => listed('picture', paintingId, query))
answer(paintingCommentByCommentPIdForPage, ({ paintingId, pageSize: limit, ...query }) =>
  listed('picture', paintingId, { ...query, limit }),
)
answer(paintingCommentSubmit, ({ paintingId, ...sent }, caller) => say('picture', paintingId, sent, caller))
answer(videoCommentByIdForPage, ({ videoId, ...query }) => listed('video', videoId, query))
answer(videoCommentByCommentPIdForPage, ({ videoId, pageSize: limit, ...query }) =>
  listed('video', videoId, { ...query, limit }),
)
answer(videoCommentSubmit, ({ videoId, ...sent }, caller) => say('video', videoId, sent, caller))

// --- the square ---
const classesOf = (names: string[]) => names.map((title, index) => ({ id: index + 1, title }))
const fontClasses = classesOf(['节日祝福', '店铺招牌', '国潮书法'])
const videoClasses = classesOf(['自然风光', '城市夜景', '动画短片'])
const prompts = ['晨雾里的山村，炊烟升起', '雨后的老街，青石板映着灯笼', '雪落在松林，远处有鹿', '海边的灯塔与归船']
const published = (id: number, index: number, isVideo = false): SquareWork => {
  const userId = [1102, 1101, 1103, 1004, 1002][index % 5]!
  const prompt = prompts[index % prompts.length]!
  // some videos have their words as they were typed
  const title = isVideo && index !== 1 ? JSON.stringify({ prompt, aspectRatio: '16:9' }) : prompt
  return {
    ...faceOf(userId),
    id,
    userId,
    title,
    presetWordKeywordOriginal: title,
    aiResponseImgCompressUrls: `/files/paintings/${index + 20}.png`,
    referenceImg: `/files/paintings/${index + 20}.png,/files/paintings/${index + 90}.png,`,
    viewCount: index * 37,
    createTime: dayjs('2026-12-20 18:00:00')
      .subtract(index * 5, 'hour')
      .format('YYYY-MM-DD HH:mm:ss'),
    follow: 1,
    dislike: 1,
  }
}
const many = (count: number, first: number, isVideo?: boolean) =>
  Array.from({ length: count }, (_, index) => published(first + index, index, isVideo))
const makeSquare = () => ({ picture: many(25, 7500), font: many(12, 7600), video: many(6, 7700, true) })
export const square = world({
  full: makeSquare,
  empty: () => ({ picture: [], font: [], video: [] }) as ReturnType<typeof makeSquare>,
})
export const comments = world({ full: () => ({ all: talk() }), empty: () => ({ all: [] as Said[] }) })

answer(getWordArtSceneSubjectClass, ({ pid }) => (Number(pid) ? matching('', pid) : fontClasses))
answer(getVideoSceneSubjectClass, ({ pid }) => (Number(pid) ? matching('', pid) : videoClasses))
const browse = (works: SquareWork[], { keyWord, type, ...query }: SquareQuery) => {
  const found = works.filter(({ title }) => title.includes(keyWord))
  if (Number(type)) found.sort((one, other) => other.viewCount - one.viewCount)
  return pageOf(found, query)
}
answer(paintingPiazza, query => browse(Number(query.dataType) ? square.font : square.picture, query))
answer(videoPiazza, query => browse(square.video, query))
const detail =
  (kind: Kind) =>
  ({ id }: { id: Id }, { user }: Caller) => {
    const work = [...(kind === 'video' ? square.video : [...square.picture, ...square.font])].find(one =>
      sameId(one.id, id),
    )
    if (!work) return new Refusal(4001, '作品已被删除')
    return {
      ...work,
      ...faceOf(work.userId),
      follow: followFlag(user.userId, work.userId),
      dislike: flag('dislike', user.userId, id, kind),
    }
  }
answer(paintingDetail, detail('picture'))
answer(videoDetail, detail('video'))
const others = (works: SquareWork[], { id, ...query }: { id: Id; page: number; limit: number }) =>
  pageOf(
    works.filter(work => !sameId(work.id, id)),
    query,
  )
answer(paintingPageSlide, query => others(Number(query.dataType) ? square.font : square.picture, query))
answer(videoPageSlide, query => others(square.video, query))
answer(paintingTrample, ({ id }, caller) => toggle('dislike', caller, id, 'picture'))
answer(videoTrample, ({ id }, caller) => toggle('dislike', caller, id, 'video'))
done(addPaintingReport, addVideoReport)

// --- the search ---
const terms = ['水墨山水', '敦煌飞天', '春节海报', '猫', '赛博朋克', '婚礼请柬', '国风头像', '极简风景']
export const searches = world({
  full: () => ({ of: { 1002: ['水墨山水', '云海', '头像'] } as Record<Id, string[]>, hot: terms }),
  empty: () => ({ of: {} as Record<Id, string[]>, hot: [] as string[] }),
})
export const worksBy = (userId: Id) => aiWorks.works.filter(work => sameId(work.userId, userId))
export const praisedFor = (userId: Id) => worksBy(userId).reduce((sum, work) => sum + row(work, 0).upvote, 0)
const painters = (viewer: Id) =>
  catalogue.persons.map(({ userId }, index) => ({
    ...faceOf(userId),
    id: userId,
    painterRating: 5 - (index % 3),
    workNumber: worksBy(userId).length,
    praised: praisedFor(userId),
    vermicelli: figuresOf(userId).fansNum,
    follow: followFlag(viewer, userId),
  }))
answer(searchWork, ({ searchContent, type, ...query }, { user }) => {
  const text = searchContent.trim()
  if (user.userId && text) {
    const former = searches.of[user.userId] ?? []
    searches.of[user.userId] = [text, ...former.filter(term => term !== text)].slice(0, 10)
  }
  if (Number(type) === 1)
    return pageOf(
      painters(user.userId).filter(({ nickName }) => aiWorks.works.length && nickName.includes(text)),
      query,
    )
  const found = seenBy(user.userId).filter(({ title, topic, nickName }) => `${title}${topic}${nickName}`.includes(text))
  if (Number(type) === 2) found.sort((one, other) => Number(other.id) - Number(one.id))
  if (Number(type) === 3) found.sort((one, other) => other.upvote - one.upvote)
  return pageOf(found, query)
})
answer(getUserSearchHistory, ({ size }, { user }) => (searches.of[user.userId] ?? []).slice(0, Number(size)))
answer(deleteSearchRankByUserId, ({ searchTerm }, { user }) => {
  searches.of[user.userId] = (searches.of[user.userId] ?? []).filter(term => term !== searchTerm)
  return null
})
answer(topSearchLeaderboard, () =>
  searches.hot.map((term, index) => ({ searchTerm: index < 3 ? `${term}<TPS>1` : term, count: 9800 - index * 731 })),
)
answer(universalList, ({ type }) =>
  searches.hot.length
    ? catalogue.persons.slice(0, 10).map(({ userId }, index) => ({
        ...faceOf(userId),
        total: Math.round(900 / (index + Number(type))),
      }))
    : [],
)

open(
  getGuestRecommendData,
  getGuestRecommendDataPageList,
  getGuestTodayRecommendData,
  getSceneSubjectWork,
  getWorkByID,
  getWorkInfoById,
  getBrotherWork,
  getWorkCommentById,
  getWorkCommentSon,
  paintingCommentByIdForPage,
  paintingCommentByCommentPIdForPage,
  videoCommentByIdForPage,
  videoCommentByCommentPIdForPage,
  getWordArtSceneSubjectClass,
  getVideoSceneSubjectClass,
  paintingPiazza,
  videoPiazza,
  paintingDetail,
  videoDetail,
  paintingPageSlide,
  videoPageSlide,
  searchWork,
  topSearchLeaderboard,
  universalList,
  clickContentPlay,
)
