// a user's works and dynamics, who follows whom, collections and the browsing history
import { yxAttentionDetail, yxUserInfo } from '@/api/account/user'
import { type DynamicsDay, type DynamicsEntry, getUserDynamicsPageList } from '@/api/card'
import { getQuitCityUser } from '@/api/home/home'
import {
  type BrowseRecord,
  type CollectedItem,
  deleteUserBrowseHistory,
  getAllBrowsingHistory,
  getCollectionList,
} from '@/api/library/kept'
import {
  TargetKind,
  type WorkFeedItem,
  discoveryPageWorksList,
  myOriginalWorksPageList,
  originalWorksDetail,
  originalWorksList,
  smAddOrCancel,
} from '@/api/works/works'
import { type LibraryText, userAttentionYxAdd } from '@/api/writing/document'
import { sameId, type Id } from '@/utils/text/id'
import { userOf, portraitOf } from '../accounts'
import { answer, open, pageOf, Refusal, rows, type Caller } from '../answers'
import {
  catalogue,
  faceOf,
  personOf,
  serviceOf,
  shopOf,
  workOf,
  worksFor,
  type Service,
  type Work,
} from '../shopping/catalogue'
import { countOf, forget, isMarked, marksBy, PERSON, setMark } from '../marks'
import { tellAuthor } from '../messages/notices'
import { textOf } from '../library/texts'
import { isLiked, likesOf } from '../works/likes'
import { isCollected } from '../shopping/products'

// --- works ---
const productRow = (service?: Service) =>
  service && {
    tsmProductId: service.productId,
    productImage: service.image,
    productName: service.name,
    price: service.price,
  }
export function workRow(work: Work, viewer: Id): WorkFeedItem {
  const { id, userId, content, images, video, label, likes, comments, productId } = work
  const { nickName, headImg } = faceOf(userId)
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
    isPraise: isLiked(viewer, TargetKind.work, id),
    praiseNum: likes + likesOf(TargetKind.work, id),
    commentNum: comments,
    isCollection: isCollected(viewer, TargetKind.work, id),
    collectNum: (likes >> 3) + countOf('keep', TargetKind.work, id),
    shareNum: likes >> 4,
  }
}
const worksOf = (author: Id, viewer: Id) =>
  worksFor(viewer)
    .filter(({ userId }) => sameId(userId, author))
    .map(work => workRow(work, viewer))
rows(({ user }) => worksOf(user.userId, user.userId), myOriginalWorksPageList)
answer(originalWorksList, (body, { user }) => pageOf(worksOf(body.userId, user.userId), body))
/** Works of the users whom one follows, recommended ones, the newest, the most liked; all, with pictures, or videos. */
answer(discoveryPageWorksList, ({ firstLevelTab, secondLevelTab, ...query }, { user }) => {
  const works = worksFor(user.userId).filter(
    ({ userId, video }) =>
      (firstLevelTab || isFollowed(user.userId, userId)) &&
      (secondLevelTab === 1 || (secondLevelTab === 3) === !!video),
  )
  if (firstLevelTab === 2) works.sort((a, b) => b.id - a.id)
  if (firstLevelTab === 3) works.sort((a, b) => b.likes - a.likes)
  return pageOf(
    works.map(work => workRow(work, user.userId)),
    query,
  )
})
answer(originalWorksDetail, ({ id }, { user }) => {
  const work = worksFor(user.userId).find(one => sameId(one.id, id))
  return work ? workRow(work, user.userId) : new Refusal(4001, '该作品已不存在')
})
open(originalWorksList, discoveryPageWorksList, originalWorksDetail)

// --- following ---
export const isFollowed = (viewer: Id, userId: Id) => isMarked('follow', viewer, PERSON, userId)
export const figuresOf = (userId: Id) => ({
  attentionNum: marksBy('follow', userId).length,
  fansNum: countOf('follow', PERSON, userId),
  praiseNum: worksOf(userId, 0).reduce((sum, { praiseNum }) => sum + praiseNum, 0),
})
answer(yxUserInfo, (_, { user: { password: _password, ...record } }) => ({ ...record, ...figuresOf(record.userId) }))

answer(yxAttentionDetail, ({ toUserId }, { user }) => {
  const person = personOf(toUserId)
  const account = userOf(toUserId)
  if (!person && !account) return new Refusal(4001, '该用户不存在')
  return {
    ...faceOf(toUserId),
    ...figuresOf(toUserId),
    introduction: person ? `${person.position} · ${person.company}` : '',
    signature: account?.signature || person?.about,
    fansAttention: isFollowed(user.userId, toUserId) ? (isFollowed(toUserId, user.userId) ? 2 : 1) : 0,
  }
})
export function follow({ toUserId }: { toUserId: Id }, { user }: Caller) {
  if (!setMark('follow', user.userId, PERSON, toUserId)) return '已取消关注'
  tellAuthor(user, toUserId, '新的关注', '关注了您')
  return '关注成功'
}
answer(userAttentionYxAdd, follow)
answer(smAddOrCancel, follow)

// --- dynamics ---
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
function daysOf(userId: Id, viewer: Id): DynamicsDay[] {
  const works = worksFor(viewer)
    .filter(work => sameId(work.userId, userId))
    .map(({ id, content, images }, index): DynamicsEntry => ({
      targetId: id,
      content,
      status: 0,
      workImg: index
        ? images
        : ['/files/works/clip.mp4', '/files/works/clip.mp4?x-oss-process=video/snapshot,t_1000', ...images],
    }))
  const services = catalogue.services.filter(service => sameId(shopOf(service.storeId)!.userId, userId)).map(entryOf)
  const comment = [
    {
      ...faceOf(1002),
      star: 5,
      createTime: '2026-12-18 14:20',
      content: '很耐心，修改意见当天就用上了。',
    },
    {
      ...faceOf(userId),
      star: 5,
      createTime: '2026-12-18 15:02',
      content: '谢谢信任，后续有问题随时找我。',
    },
  ]
  return [
    {
      day: 20,
      mouth: '12月',
      dynamics: [
        { type: 3, userDynamicsList: works.slice(0, 2) },
        { type: 1, userDynamicsList: services.slice(0, 1).map(entry => ({ ...entry, comment })) },
      ],
    },
    {
      day: '06',
      mouth: '12月',
      dynamics: [
        { type: 0, userDynamicsList: services.slice(1).map((entry, index) => ({ ...entry, status: index ? 0 : 1 })) },
        { type: 3, userDynamicsList: works.slice(2, 5) },
      ],
    },
    ...works.slice(5).map((work, index) => ({
      day: 28 - index,
      mouth: '11月',
      dynamics: [{ type: 3, userDynamicsList: [work] }],
    })),
  ].filter(({ dynamics }) => dynamics.some(({ userDynamicsList }) => userDynamicsList.length))
}
answer(getUserDynamicsPageList, (body, { user }) => pageOf(daysOf(body.userId, user.userId), body))
open(getUserDynamicsPageList)

// --- what one has kept and seen: services, works and texts ---
const workFace = ({ id, userId, likes }: Work, viewer: Id) => ({
  workId: id,
  headImg: portraitOf(userId),
  userName: faceOf(userId).nickName,
  tyxTopicId: userId,
  isPraise: isLiked(viewer, TargetKind.work, id),
  praiseNum: likes + likesOf(TargetKind.work, id),
})
const serviceFace = ({ productId, image, name, storeId, tags, price }: Service) => ({
  productId,
  productImage: image,
  productName: name,
  executorAvatar: portraitOf(shopOf(storeId)!.userId),
  storeName: shopOf(storeId)!.name,
  tags,
  price,
})
const textFace = ({ bizid, textMd5, topUserType, tyxTopicId }: LibraryText) => ({
  bizId: bizid,
  textMd5,
  topUserType,
  tyxTopicId,
})

const collected = (viewer: Id) =>
  marksBy('keep', viewer).flatMap(({ kind, target, time }): CollectedItem[] => {
    const work = Number(kind) === TargetKind.work && workOf(target)
    if (work) return [{ type: 19, masterImgUrl: work.images[0]!, content: work.content, ...workFace(work, viewer) }]
    const service = Number(kind) === TargetKind.service && serviceOf(target)
    if (service) return [{ type: 21, ...serviceFace(service) }]
    const text = textOf(target)
    if (!text) return []
    const { dataType, fileName, nodeText = '', hot = 0 } = text
    const item = { bizType: dataType, title: fileName, remark: nodeText, useHot: hot, createTime: time }
    return [{ type: 0, ...textFace(text), ...item }]
  })
answer(getCollectionList, (body, { user }) =>
  pageOf(
    collected(user.userId).filter(({ type }) => !body.tab || type === [0, 21, 19, 0][body.tab]),
    body,
  ),
)

const history = (viewer: Id) =>
  marksBy('see', viewer).flatMap(({ id, kind, target, time }): BrowseRecord[] => {
    const work = Number(kind) === TargetKind.work && workOf(target)
    if (work) {
      const seen = { targetId: work.id, targetMasterImgUrl: work.images[0]!, targetContent: work.content }
      return [{ id, dataType: 'ZPJ', ...seen, ...workFace(work, viewer) }]
    }
    const service = Number(kind) === TargetKind.service && serviceOf(target)
    if (service) return [{ id, dataType: 'TJFW', ...serviceFace(service) }]
    const text = textOf(target)
    if (!text) return []
    const { fileName: targetFileName, nodeText: targetContent = '', hot: targetHot = 0 } = text
    return [{ id, dataType: 'ZL', ...textFace(text), targetFileName, targetContent, targetHot, updateTime: time }]
  })
answer(getAllBrowsingHistory, (body, { user }) =>
  pageOf(
    history(user.userId).filter(({ dataType }) => !body.dataType || dataType === body.dataType),
    body,
  ),
)
answer(deleteUserBrowseHistory, ({ ids, isDeleteAll, dataType }, { user }) => {
  const gone = history(user.userId)
    .filter(row => (isDeleteAll ? !dataType || row.dataType === dataType : ids.split(',').includes(String(row.id))))
    .map(({ id }) => id)
  forget(marksBy('see', user.userId).filter(({ id }) => gone.includes(id)))
  return null
})

answer(getQuitCityUser, () =>
  catalogue.persons.length
    ? ['欧阳若曦 刚刚成功开通了小店', '顾南乔 刚刚领取了新人红包', '许一诺 完成了第100次咨询']
    : [],
)
