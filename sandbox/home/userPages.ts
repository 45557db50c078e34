// The contents of a user's page: his works and activities, his followers, his collection and his browsing history
import { groupBy } from 'es-toolkit'
import { yxAttentionDetail, yxUserInfo } from '@/api/account/user'
import { type DynamicsDay, type DynamicsEntry, getUserDynamicsPageList } from '@/api/card'
import { getQuitCityUser } from '@/api/home/home'
import * as keptCalls from '@/api/library/kept'
import * as worksCalls from '@/api/works/works'
import { type LibraryText, userAttentionYxAdd } from '@/api/writing/document'
import { sameId, type Id } from '@/utils/text/id'
import { userOf, portraitOf } from '../accounts'
import {
  answer,
  answerPage,
  type RequestSender,
  requireFound,
  requireRow,
  answerPublicly,
  answerPagePublicly,
} from '../answers'
import {
  catalogue,
  nameAndPortraitOf,
  personOf,
  serviceOf,
  shopOf,
  workVisibleTo,
  worksVisibleTo,
  type Service,
} from '../shopping/catalogue'
import { commentsAbout } from '../shopping/comments'
import {
  countInteractions,
  removeInteractions,
  hasInteracted,
  interactionsOfUser,
  PERSON_TARGET_KIND,
  setInteraction,
} from '../interactions'
import { notifyAboutUserAction } from '../messages/notices'
import { textByKey } from '../library/texts'
import { summarizeService } from './home'
import { isLiked, countLikesReceivedBy, workFiguresOf, worksBy } from '../works/likes'
import { worksAccessibleTo } from '../works/originals'
import type { Work } from '../works/works'
import { newestFirst } from '../clock'
import { isCollected } from '../shopping/products'

// --- the works of a user ---
const productRow = (service?: Service) =>
  service && {
    tsmProductId: service.productId,
    productImage: service.image,
    productName: service.name,
    price: service.price,
  }
/**
 * Builds the row for one viewer: `isAttention`, `isPraise` and `isCollection` tell what he has
 * done, while the counts cover all users.
 */
export function toWorkRow(work: Work, viewer: Id): worksCalls.WorkFeedItem {
  const { id, userId, content, images, video, label, productId } = work
  const { likes, kept, shares, comments } = workFiguresOf(work)
  const { nickName, headImg } = nameAndPortraitOf(userId)
  // The fields of the linked product come first, so that the work's own fields win if a name
  // occurs twice. A work without a known product spreads `undefined`, which adds nothing.
  // `fileType` is 3 for a video and 2 for pictures.
  return {
    ...productRow(serviceOf(productId)),
    id,
    userId,
    headImg,
    userName: nickName,
    tyxTopicId: userId,
    tyxTopicName: nickName,
    fileName: content,
    content,
    label,
    fileUrl: video,
    fileType: video ? 3 : 2,
    masterImgUrl: images[0]!,
    img: images.join(),
    isAttention: isFollowed(viewer, userId),
    isPraise: isLiked(viewer, worksCalls.ReactionTargetKind.work, id),
    praiseNum: likes,
    commentNum: comments,
    isCollection: isCollected(viewer, worksCalls.ReactionTargetKind.work, id),
    collectNum: kept,
    shareNum: shares,
  }
}
/**
 * Author and viewer are separate because the rows depend on who looks. For a user's own list, both
 * are the same id.
 */
const worksOf = (author: Id, viewer: Id) => newestFirst(worksBy(author, viewer)).map(work => toWorkRow(work, viewer))
answerPage(worksCalls.myOriginalWorksPageList, (_, { user }) => worksOf(user.userId, user.userId))
answerPagePublicly(worksCalls.originalWorksList, (body, { user }) => worksOf(body.userId, user.userId))
/**
 * Lists works. `firstLevelTab` is 0 for works of the users whom the signed-in user follows, 1 for recommended works, 2 for the newest and 3
 * for the most liked. `secondLevelTab` is 1 for all works, 3 for videos, otherwise for pictures.
 */
answerPagePublicly(worksCalls.discoveryPageWorksList, ({ firstLevelTab, secondLevelTab }, { user }) => {
  const all = worksVisibleTo(user.userId)
  // A `firstLevelTab` of 0 is false, so only then must the author be followed. The last comparison
  // keeps a work if "videos wanted" equals "is a video": tab 3 drops a picture (true against
  // false), and tab 2 keeps it (false against false).
  const works = (firstLevelTab === 2 ? newestFirst(all) : all).filter(
    ({ userId, video }) =>
      (firstLevelTab || isFollowed(user.userId, userId)) &&
      (secondLevelTab === 1 || (secondLevelTab === 3) === !!video),
  )
  // Sorting in place is harmless to the catalogue's list, because `filter` has made a new array.
  // Works with equally many likes keep their order.
  if (firstLevelTab === 3) works.sort((one, other) => workFiguresOf(other).likes - workFiguresOf(one).likes)
  return works.map(work => toWorkRow(work, user.userId))
})
answerPublicly(worksCalls.originalWorksDetail, ({ id }, caller) =>
  toWorkRow(requireRow(worksAccessibleTo(caller), id, '该作品已不存在'), caller.user.userId),
)

// --- following other users ---
export const isFollowed = (viewer: Id, userId: Id) => hasInteracted('follow', viewer, PERSON_TARGET_KIND, userId)
/**
 * `attentionNum` counts every follow of the user, shops included, while `fansNum` counts only
 * follows whose target is a person.
 */
export const countFollowersAndLikes = (userId: Id) => ({
  attentionNum: interactionsOfUser('follow', userId).length,
  fansNum: countInteractions('follow', PERSON_TARGET_KIND, userId),
  praiseNum: countLikesReceivedBy(userId),
})
// The password is taken out of the account here, because everything left in `record` is sent to
// the app.
answer(yxUserInfo, (_, { user: { password: _password, ...record } }) => ({
  ...record,
  ...countFollowersAndLikes(record.userId),
}))

// Either a person in the catalogue or an account is enough, since sample people have no account.
// `||` lets an empty signature fall back to the person's `about`. `fansAttention` is 0 if the
// signed-in user doesn't follow the other, 1 if he does and 2 if both follow each other. It stays
// 0 when only the other one follows.
answer(yxAttentionDetail, ({ toUserId }, { user }) => {
  const person = personOf(toUserId)
  const account = userOf(toUserId)
  requireFound(person ?? account, '该用户不存在')
  return {
    ...nameAndPortraitOf(toUserId),
    ...countFollowersAndLikes(toUserId),
    introduction: person ? `${person.position} · ${person.company}` : '',
    signature: account?.signature || person?.about,
    fansAttention: isFollowed(user.userId, toUserId) ? (isFollowed(toUserId, user.userId) ? 2 : 1) : 0,
  }
})
/**
 * Passes no `on`, so each call switches between following and not following. Only a new follow
 * sends a notice; the early return skips it when the follow was removed.
 */
export function follow({ toUserId }: { toUserId: Id }, { user }: RequestSender) {
  if (!setInteraction('follow', user.userId, PERSON_TARGET_KIND, toUserId)) return '已取消关注'
  notifyAboutUserAction(user, toUserId, '新的关注', '关注了您')
  return '关注成功'
}
answer(userAttentionYxAdd, follow)
answer(worksCalls.smAddOrCancel, follow)

// --- the activities of a user: what he has published and sold ---
const entryOf = ({ productId, name, image, price, sold, storeId }: Service): DynamicsEntry => ({
  status: 1,
  productId,
  productName: name,
  productImage: image,
  description: shopOf(storeId)!.about,
  minPrice: price,
  salesVolume: sold,
  userId: shopOf(storeId)!.userId,
  productResources: [image],
})
/** Returns the works and services that a user has published or sold, grouped by day. */
function daysOf(userId: Id, viewer: Id): DynamicsDay[] {
  const works = newestFirst(worksBy(userId, viewer)).map(({ id, content, images, video, createTime }) => ({
    type: 3,
    time: createTime,
    entry: { targetId: id, content, status: 0, workImg: video ? [video, ...images] : images } as DynamicsEntry,
  }))
  // A service belongs to the user through its shop, so each `storeId` must lead to a known shop.
  const offered = catalogue.services.filter(({ storeId }) => sameId(shopOf(storeId)!.userId, userId))
  const services = offered.map(service => ({ type: 0, time: service.createTime!, entry: entryOf(service) }))
  const sold = offered.flatMap(service => {
    // Comments stand in for sales: a service without any gets no entry of type 1. Otherwise the
    // entry is dated by its latest comment and shows at most two. The same service can thus appear
    // twice, once when it was offered and once here.
    const [latest, ...former] = newestFirst(commentsAbout({ type: 21, target: service.productId }))
    if (!latest) return []
    const comment = [latest, ...former.slice(0, 1)].map(({ userId, star = 5, createTime, content }) => ({
      ...nameAndPortraitOf(userId),
      star,
      createTime,
      content,
    }))
    return [{ type: 1, time: latest.createTime, entry: { ...entryOf(service), comment } }]
  })
  // Sorting before grouping puts the days in order, because `groupBy` creates its keys in the
  // order in which they first occur. Comparing as text works because the times begin with year,
  // month and day.
  const all = [...works, ...services, ...sold].sort((one, other) => other.time.localeCompare(one.time))
  // `day` keeps its leading zero, as in 03, while `Number` removes it from the month: 05 becomes
  // 5月. Within a day, the types come in ascending order, since object keys that are whole numbers
  // are listed that way.
  return Object.entries(groupBy(all, ({ time }) => time.slice(0, 10))).map(([date, rows]) => ({
    day: date.slice(8),
    mouth: `${Number(date.slice(5, 7))}月`,
    dynamics: Object.entries(groupBy(rows, ({ type }) => type)).map(([type, entries]) => ({
      type: Number(type),
      userDynamicsList: entries.map(({ entry }) => entry),
    })),
  }))
}
answerPagePublicly(getUserDynamicsPageList, (body, { user }) => daysOf(body.userId, user.userId))

// --- services, works and texts that the user has collected or viewed ---
const workSummary = (work: Work, viewer: Id) => ({
  workId: work.id,
  headImg: portraitOf(work.userId),
  userName: nameAndPortraitOf(work.userId).nickName,
  tyxTopicId: work.userId,
  isPraise: isLiked(viewer, worksCalls.ReactionTargetKind.work, work.id),
  praiseNum: workFiguresOf(work).likes,
})
const textSummary = ({ bizid, textMd5, topUserType, tyxTopicId }: LibraryText) => ({
  bizId: bizid,
  textMd5,
  topUserType,
  tyxTopicId,
})

/**
 * Tries each record as a work, then as a service, then as a text. Kinds such as WK become `NaN`
 * and fail the first two tests. A target that can't be found gives an empty array, so `flatMap`
 * leaves it out of the list, though its record remains.
 */
const collected = (viewer: Id) =>
  interactionsOfUser('keep', viewer).flatMap(({ kind, target, time }): keptCalls.BookmarkedItem[] => {
    const work = Number(kind) === worksCalls.ReactionTargetKind.work && workVisibleTo(viewer, target)
    if (work) return [{ type: 19, masterImgUrl: work.images[0]!, content: work.content, ...workSummary(work, viewer) }]
    const service = Number(kind) === worksCalls.ReactionTargetKind.service && serviceOf(target)
    if (service) return [{ type: 21, ...summarizeService(service) }]
    const text = textByKey(target)
    if (!text) return []
    const { dataType, fileName, nodeText = '', hot = 0 } = text
    const item = { bizType: dataType, title: fileName, remark: nodeText, useHot: hot, createTime: time }
    return [{ type: 0, ...textSummary(text), ...item }]
  })
// The array translates the tab into a type: 1 shows services (21), 2 works (19) and 3 texts (0).
// Tab 0 or no tab shows everything, so the first element is never used.
answerPage(keptCalls.getCollectionList, (body, { user }) =>
  collected(user.userId).filter(({ type }) => !body.tab || type === [0, 21, 19, 0][body.tab]),
)

/**
 * Resolves targets in the same order as `collected`, but keeps the `id` of the record, by which
 * the app can name the entries to delete.
 */
const history = (viewer: Id) =>
  interactionsOfUser('see', viewer).flatMap(({ id, kind, target, time }): keptCalls.BrowseRecord[] => {
    const work = Number(kind) === worksCalls.ReactionTargetKind.work && workVisibleTo(viewer, target)
    if (work) {
      const workFields = { targetId: work.id, targetMasterImgUrl: work.images[0]!, targetContent: work.content }
      return [{ id, dataType: 'ZPJ', ...workFields, ...workSummary(work, viewer) }]
    }
    const service = Number(kind) === worksCalls.ReactionTargetKind.service && serviceOf(target)
    if (service) return [{ id, dataType: 'TJFW', ...summarizeService(service) }]
    const text = textByKey(target)
    if (!text) return []
    const { fileName: targetFileName, nodeText: targetContent = '', hot: targetHot = 0 } = text
    return [{ id, dataType: 'ZL', ...textSummary(text), targetFileName, targetContent, targetHot, updateTime: time }]
  })
answerPage(keptCalls.getAllBrowsingHistory, (body, { user }) =>
  history(user.userId).filter(({ dataType }) => !body.dataType || dataType === body.dataType),
)
answer(keptCalls.deleteUserBrowseHistory, ({ ids, isDeleteAll, dataType }, { user }) => {
  // Goes through `history` because `dataType` exists only on its rows; the records store a kind
  // instead. `isDeleteAll` ignores `ids` and deletes all rows, or those of one `dataType`.
  // Otherwise `ids` is a list such as "4003,4005", and `String` makes the numeric ids comparable
  // with its parts.
  const deletedIds = history(user.userId)
    .filter(row => (isDeleteAll ? !dataType || row.dataType === dataType : ids.split(',').includes(String(row.id))))
    .map(({ id }) => id)
  // `removeInteractions` compares objects by identity, so it needs the stored records and not the
  // rows of `history`. Starting from the user's own views also keeps other users' records out of
  // reach.
  removeInteractions(interactionsOfUser('see', user.userId).filter(({ id }) => deletedIds.includes(id)))
})

answer(getQuitCityUser, () =>
  catalogue.persons.length
    ? ['欧阳若曦 刚刚成功开通了小店', '顾南乔 刚刚领取了新人红包', '许一诺 完成了第100次咨询']
    : [],
)
