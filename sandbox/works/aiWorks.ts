// Published works that were made with AI: in the AI studio (plaza), in the list by kind and theme (square), and in the search. Also what
// users do with these works, such as liking them.
import { escape, unescape } from 'es-toolkit'
import * as aiVideoCalls from '@/api/studio/aiVideo'
import * as paintingCalls from '@/api/studio/painting'
import * as wordArtCalls from '@/api/studio/wordArt'
import * as plazaCalls from '@/api/works/plaza'
import { type AiWorkEntry, ReactionTargetKind, clickContentPlay } from '@/api/works/works'
import { sameId, type Id } from '@/utils/text/id'
import {
  answer,
  answerPage,
  answerSuccess,
  requireFound,
  allowVisitors,
  answerPublicly,
  pageOf,
  Refusal,
  RawAnswer,
  type RequestSender,
  matchesSearch,
} from '../answers'
import { newestFirst } from '../clock'
import { follow } from '../home/userPages'
import {
  WORK_TARGET_KIND,
  countInteractions,
  hasInteracted,
  PERSON_TARGET_KIND,
  setInteraction,
  type InteractionType,
} from '../interactions'
import { catalogue, nameAndPortraitOf, worksVisibleTo } from '../shopping/catalogue'
import { commentsAbout, commentOf, addComment } from '../shopping/comments'
import { findOwnRow } from '../ownRows'
import { rewardTask } from '../studio/credits'
import { themeCategories, findThemes, getThemeWithCategory } from '../studio/themes'
import { createSandboxData } from '../sandboxData'
import { workFiguresOf, rewardLike, countLikesReceivedBy, worksBy } from './likes'
import { AiWorkKind, type Work } from './works'

// --- the works that the AI studio shows (plaza) ---
/** The flag by which the platform says what a user has done, such as liking a work: 0 means yes, 1 means no. */
const flag = (act: InteractionType, viewer: Id, target: Id, kind: string = WORK_TARGET_KIND): 0 | 1 =>
  hasInteracted(act, viewer, kind, target) ? 0 : 1
export const getFollowFlag = (viewer: Id, userId: Id) => flag('follow', viewer, userId, PERSON_TARGET_KIND)
type AiWork = Work & Required<Pick<Work, 'made'>>
const isAiWork = (work: Work): work is AiWork => !!work.made
export const aiWorkVisibleTo = (viewer: Id, id: unknown) => aiWorksVisibleTo(viewer).find(work => sameId(work.id, id))
export function plazaRowOf(work: AiWork, viewer: Id): AiWorkEntry {
  const { likes, kept, comments, shares } = workFiguresOf(work)
  return {
    ...nameAndPortraitOf(work.userId),
    id: work.id,
    title: work.content,
    img: work.images.join(),
    coverImg: work.images[0]!,
    videoUrl: work.video,
    musicUrl: work.music,
    topic: work.label,
    type: work.made.kind,
    privilege: work.isPrivate ? 0 : 1,
    giveLike: flag('like', viewer, work.id),
    isCollect: flag('keep', viewer, work.id),
    follow: getFollowFlag(viewer, work.userId),
    upvote: likes,
    collect: kept,
    comment: comments,
    transpond: shares,
  }
}
export const aiWorksVisibleTo = (viewer: Id) => worksVisibleTo(viewer).filter(isAiWork)
const plazaRowsFor = (viewer: Id) => aiWorksVisibleTo(viewer).map(work => plazaRowOf(work, viewer))

/** The ids of the works that were already recommended, for each list and user. Without them, the same works would soon come again. */
const receivedWorks = createSandboxData<{ to: Record<string, Id[]> }>(() => ({ to: {} }))
/** Returns up to ten recommended works that the user hasn't received yet. When he has received all of them, the list begins again. */
const recommend =
  (list: string, isWanted: (work: AiWorkEntry) => boolean = () => true) =>
  (_: unknown, { user }: RequestSender) => {
    if (list === 'feed') rewardTask(user, '浏览广场')
    const key = `${list}/${user.userId}`
    const works = plazaRowsFor(user.userId).filter(work => isWanted(work) && flag('dislike', user.userId, work.id))
    const remaining = works.filter(({ id }) => !receivedWorks.to[key]?.includes(id))
    if (!remaining.length) receivedWorks.to[key] = []
    const batch = (remaining.length ? remaining : works).slice(0, 10)
    ;(receivedWorks.to[key] ??= []).push(...batch.map(({ id }) => id))
    return batch.map((work, index) => ({ ...work, ...(!index && !user.userId && { userToken: 'visitor' }) }))
  }
answer(wordArtCalls.getUserRecommendData, recommend('feed'))
answerPublicly(wordArtCalls.getGuestRecommendData, recommend('feed'))
answer(wordArtCalls.getUserRecommendDataList, recommend('list'))
answerPublicly(wordArtCalls.getGuestRecommendDataPageList, recommend('list'))
answer(plazaCalls.getWorkToday, recommend('today'))
answerPublicly(plazaCalls.getGuestTodayRecommendData, recommend('today'))
answer(
  wordArtCalls.recommendationFollow,
  recommend('follow', ({ follow }) => !follow),
)
/** Returns a page of the works that have this kind and this theme. */
export const worksOnTheme = (
  kind: AiWork['made']['kind'],
  { id, ...query }: { id: Id; page: number; limit: number },
  viewer: Id,
) =>
  pageOf(
    aiWorksVisibleTo(viewer)
      .filter(({ made }) => made.kind === kind && sameId(made.theme, id))
      .map(work => plazaRowOf(work, viewer)),
    query,
  )
answerPublicly(paintingCalls.getSceneSubjectWork, (query, { user }) =>
  worksOnTheme(AiWorkKind.picture, query, user.userId),
)

answerPublicly(paintingCalls.getWorkByID, ({ id }, { user }) => {
  const work = aiWorkVisibleTo(user.userId, id)
  return work
    ? plazaRowOf(work, user.userId)
    : new RawAnswer({ code: 500, status: 500, message: '作品不存在', data: null })
})
answerPublicly(wordArtCalls.getBrotherWork, ({ userId }, { user }) => {
  const works = plazaRowsFor(user.userId).filter(work => sameId(work.userId, userId))
  return { workVOS: works, count: works.length }
})
answerPublicly(plazaCalls.getWorkInfoById, ({ id, userId }, { user }) => {
  const works = newestFirst(catalogue.works.filter(isAiWork)).filter(work => sameId(work.userId, userId))
  const index = works.findIndex(work => sameId(work.id, id))
  if (index < 0) return new Refusal(4001, '作品不存在')
  const work = works[index]!
  return {
    workVO: work.isPrivate && !sameId(userId, user.userId) ? undefined : plazaRowOf(work, user.userId),
    frontId: works[index + 1]?.id ?? 0,
    nextId: works[index - 1]?.id ?? 0,
  }
})

answer(wordArtCalls.commonWorkDataSave, ({ type, worksId }, { user }) => {
  const work = requireFound(aiWorkVisibleTo(user.userId, worksId), '作品不存在')
  if (Number(type) === wordArtCalls.UserActionType.share) work.shares++
  else if (Number(type) === wordArtCalls.UserActionType.collect)
    setInteraction('keep', user.userId, WORK_TARGET_KIND, worksId)
  else if (setInteraction('like', user.userId, WORK_TARGET_KIND, worksId)) rewardLike(user, work)
})
answer(wordArtCalls.recordUserAttention, ({ userId }, caller) => {
  follow({ toUserId: userId }, caller)
})
const dislike = (target: Id, { user }: RequestSender) => {
  setInteraction('dislike', user.userId, WORK_TARGET_KIND, target)
  return null
}
answer(wordArtCalls.createUserDislikeWorks, ({ workId }, caller) => dislike(workId, caller))
answer(plazaCalls.updateWorkStatus, ({ id, status }, { user }) => {
  requireFound(findOwnRow(catalogue.works, id, user), '只能修改自己的作品').isPrivate = !Number(status)
})
/** The app reports everything that a user does with a work. The sandbox only stores that he has viewed the work. */
answer(wordArtCalls.commonBehaviorSave, ({ worksId }, { user }) => {
  if (worksId && user.userId) setInteraction('see', user.userId, WORK_TARGET_KIND, worksId, true)
})
answerSuccess(wordArtCalls.saveWorkReport, clickContentPlay)

// --- comments: the same as on other works, but the app receives and sends them as HTML ---
/**
 * The id of the commented work. Some endpoints for pictures call this field `paintingId`, some endpoints for videos call it `videoId`, and
 * all others `workId`.
 */
interface WorkReference {
  workId?: Id
  paintingId?: Id
  videoId?: Id
}
const commentsOn = ({ workId, paintingId, videoId }: WorkReference) => {
  const target = workId ?? paintingId ?? videoId!
  return { target, all: commentsAbout({ type: ReactionTargetKind.work, target }) }
}
function commentPage(query: WorkReference & { rootId?: Id; page?: number; limit?: number; pageSize?: number }) {
  const { rootId = 0, page, pageSize, limit = pageSize } = query
  const { all } = commentsOn(query)
  const { data, total } = pageOf(
    all.filter(one => sameId(one.rootId || 0, rootId)),
    { page, limit },
  )
  const rows = data.map(commentOf).map(row => ({
    ...row,
    content: `<p>${escape(row.content)}</p>`,
    imgUrl: row.files,
    pid: row.parentId || 0,
    comment: all.length,
  }))
  return { data: rows, total }
}
interface SentComment extends WorkReference {
  content: string
  imgUrl: string
  pid: Id
  rootId: Id
}
function comment(body: SentComment, { user }: RequestSender) {
  const { content, imgUrl: files, pid, rootId } = body
  const { target, all } = commentsOn(body)
  if (content.includes('违规')) return new Refusal(4001, '评论失败', '内容含有敏感信息') as never
  if (Number(rootId) && !all.some(({ id }) => sameId(id, rootId)))
    throw new Error(`comment ${rootId} belongs to another work than ${target}`)
  const text = unescape(content.replace(/<\/p><p>/g, '\n').replace(/<[^>]*>/g, ''))
  addComment(
    { type: ReactionTargetKind.work, target, content: text, files, parentId: pid || '', rootId: rootId || '' },
    user,
  )
  return null
}
answerPublicly(wordArtCalls.getWorkCommentById, commentPage)
answerPublicly(wordArtCalls.getWorkCommentSon, commentPage)
answer(wordArtCalls.createWorkComment, comment)
answerPublicly(paintingCalls.paintingCommentByIdForPage, commentPage)
answerPublicly(paintingCalls.paintingCommentByCommentPIdForPage, commentPage)
answer(paintingCalls.paintingCommentSubmit, comment)
answerPublicly(aiVideoCalls.videoCommentByIdForPage, commentPage)
answerPublicly(aiVideoCalls.videoCommentByCommentPIdForPage, commentPage)
answer(aiVideoCalls.videoCommentSubmit, comment)

// --- the square, where users find published AI works by kind and theme ---
const square = (kinds: Id[]) => aiWorksVisibleTo(0).filter(({ made }) => kinds.includes(made.kind))
const categoryOf = ({ made }: AiWork) => getThemeWithCategory(made.theme).psceneSubjectId
const categories = (kind: Id) =>
  themeCategories.filter(({ id }) => square([kind]).some(work => categoryOf(work) === id))
answerPublicly(paintingCalls.getWordArtSceneSubjectClass, ({ pid }) =>
  Number(pid) ? findThemes('', pid) : categories(AiWorkKind.wordArt),
)
answerPublicly(aiVideoCalls.getVideoSceneSubjectClass, ({ pid }) =>
  Number(pid) ? findThemes('', pid) : categories(AiWorkKind.video),
)
function squareRow(work: AiWork, viewer: Id): aiVideoCalls.SquareWork {
  const { id, userId, images, made, createTime } = work
  const title =
    made.kind === AiWorkKind.video ? JSON.stringify({ prompt: made.prompt, aspectRatio: '16:9' }) : made.prompt
  return {
    ...nameAndPortraitOf(userId),
    id,
    title,
    presetWordKeywordOriginal: title,
    aiResponseImgCompressUrls: images[0]!,
    referenceImg: images.join(),
    viewCount: workFiguresOf(work).views,
    createTime,
    follow: getFollowFlag(viewer, userId),
    dislike: flag('dislike', viewer, id),
  }
}
function browse(
  kind: Id,
  { keyWord, type, subjectId, ...query }: aiVideoCalls.SquareWorksQuery,
  { user }: RequestSender,
) {
  rewardTask(user, '浏览广场')
  const found = newestFirst(square([kind]))
    .filter(work => !Number(subjectId) || sameId(categoryOf(work), subjectId))
    .filter(({ content, made, userId }) =>
      matchesSearch(keyWord, content, made.prompt, nameAndPortraitOf(userId).nickName),
    )
    .map(work => squareRow(work, user.userId))
  if (Number(type)) found.sort((one, other) => other.viewCount - one.viewCount)
  return pageOf(found, query)
}
answerPublicly(plazaCalls.paintingPiazza, (query, caller) => browse(Number(query.dataType), query, caller))
answerPublicly(aiVideoCalls.videoPiazza, (query, caller) => browse(AiWorkKind.video, query, caller))
const detail = ({ id }: { id: Id }, { user }: RequestSender) => {
  const work = requireFound(aiWorkVisibleTo(user.userId, id), '作品已被删除')
  if (user.userId) setInteraction('see', user.userId, WORK_TARGET_KIND, id, true)
  return squareRow(work, user.userId)
}
answerPublicly(plazaCalls.paintingDetail, detail)
answerPublicly(aiVideoCalls.videoDetail, detail)
/** Other works of the same kind. Those of the same category come first. */
const relatedWorks = ({ id, ...query }: { id: Id; page: number; limit: number }, { user }: RequestSender) => {
  const work = aiWorkVisibleTo(user.userId, id)
  const alike = (other: AiWork) => Number(!!work && categoryOf(other) === categoryOf(work))
  return pageOf(
    square([work?.made.kind ?? AiWorkKind.picture])
      .filter(other => other !== work)
      .sort((one, other) => alike(other) - alike(one))
      .map(other => squareRow(other, user.userId)),
    query,
  )
}
answerPublicly(plazaCalls.paintingPageSlide, relatedWorks)
answerPublicly(aiVideoCalls.videoPageSlide, relatedWorks)
answer(plazaCalls.paintingTrample, ({ id }, caller) => dislike(id, caller))
answer(aiVideoCalls.videoTrample, ({ id }, caller) => dislike(id, caller))
answerSuccess(plazaCalls.addPaintingReport, aiVideoCalls.addVideoReport)

// --- the search ---
const hot = '水墨山水 敦煌飞天 春节海报 猫 赛博朋克 婚礼请柬 国风头像 月亮门'
  .split(' ')
  .map((term, index) => ({ term, count: Math.round(9860 / (1 + index * 0.31)) }))
export const aiWorkSearches = createSandboxData(() => ({
  of: { 1002: ['水墨山水', '云海', '头像'] } as Record<Id, string[]>,
  hot,
}))
const painters = (viewer: Id) =>
  catalogue.persons.map(({ userId, score }) => ({
    ...nameAndPortraitOf(userId),
    id: userId,
    painterRating: Math.round(score / 200),
    workNumber: worksBy(userId, viewer).length,
    praised: countLikesReceivedBy(userId),
    vermicelli: countInteractions('follow', PERSON_TARGET_KIND, userId),
    follow: getFollowFlag(viewer, userId),
  }))
answerPage(plazaCalls.searchWork, ({ searchContent, type }, { user }) => {
  const text = searchContent.trim()
  if (user.userId && text) {
    const former = aiWorkSearches.of[user.userId] ?? []
    aiWorkSearches.of[user.userId] = [text, ...former.filter(term => term !== text)].slice(0, 10)
  }
  if (Number(type) === 1) return painters(user.userId).filter(({ nickName }) => matchesSearch(text, nickName))
  const works = aiWorksVisibleTo(user.userId).filter(({ content, label, userId, made }) =>
    matchesSearch(text, content, label, made.prompt, nameAndPortraitOf(userId).nickName),
  )
  const found = (Number(type) === 2 ? newestFirst(works) : works).map(work => plazaRowOf(work, user.userId))
  if (Number(type) === 3) found.sort((one, other) => other.upvote - one.upvote)
  return found
})
answer(plazaCalls.getUserSearchHistory, ({ size }, { user }) =>
  (aiWorkSearches.of[user.userId] ?? []).slice(0, Number(size)),
)
answer(plazaCalls.deleteSearchRankByUserId, ({ searchTerm }, { user }) => {
  aiWorkSearches.of[user.userId] = (aiWorkSearches.of[user.userId] ?? []).filter(term => term !== searchTerm)
})
answerPublicly(plazaCalls.topSearchLeaderboard, () =>
  aiWorkSearches.hot.map(({ term, count }, index) => ({ searchTerm: index < 3 ? `${term}<TPS>1` : term, count })),
)
/** The rankings of users: 1 by how often others have made works like theirs, 2 by the number of their works, 3 by their followers. */
const rankingValue: Record<number, (userId: Id) => number> = {
  1: userId => worksBy(userId, 0).reduce((sum, { remakes }) => sum + remakes, 0),
  2: userId => worksBy(userId, 0).length,
  3: userId => countInteractions('follow', PERSON_TARGET_KIND, userId),
}
answerPublicly(plazaCalls.universalList, ({ type }) =>
  catalogue.persons
    .map(({ userId }) => ({ ...nameAndPortraitOf(userId), total: rankingValue[Number(type)]!(userId) }))
    .filter(({ total }) => total)
    .sort((one, other) => other.total - one.total),
)

allowVisitors(plazaCalls.searchWork, clickContentPlay)
