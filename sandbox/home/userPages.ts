// a user's works and dynamics, who follows whom, collections and the browsing history
import { yxAttentionDetail } from '@/api/account/user'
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
  type WorkFeedItem,
  discoveryPageWorksList,
  myOriginalWorksPageList,
  originalWorksDetail,
  originalWorksList,
  smAddOrCancel,
} from '@/api/works/works'
import { userAttentionYxAdd } from '@/api/writing/document'
import { sameId, type Id } from '@/utils/text/id'
import { userOf, portraitOf } from '../accounts'
import { answer, open, pageOf, Refusal, rows, type Caller } from '../answers'
import {
  catalogue,
  personOf,
  serviceOf,
  shopOf,
  workOf,
  worksFor,
  type Service,
  type Work,
} from '../shopping/catalogue'
import { libraryTexts } from './library'
import { isLiked, likesOf } from '../works/likes'
import { collections, isCollected } from '../shopping/products'
import { world } from '../world'

const face = (userId: Id) => portraitOf(userId)
const nameOf = (userId: Id) => personOf(userId)?.name ?? userOf(userId)?.nickName ?? ''

// --- works ---
const productRow = (service?: Service) =>
  service && {
    tsmProductId: service.productId,
    productImage: service.image,
    productName: service.name,
    price: service.price,
  }
export const workRow = (
  { id, userId, content, images, video, label, likes, comments, productId }: Work,
  viewer: Id,
): WorkFeedItem => ({
  ...productRow(serviceOf(productId)),
  id,
  userId,
  userName: nameOf(userId),
  headImg: face(userId),
  tyxTopicId: userId,
  tyxTopicName: nameOf(userId),
  fileName: content,
  content,
  label,
  fileType: video ? 3 : 2,
  fileUrl: video,
  masterImgUrl: images[0]!,
  img: images.join(),
  isAttention: isFollowed(viewer, userId),
  isPraise: isLiked(viewer, 19, id),
  praiseNum: likes + likesOf(19, id),
  commentNum: comments,
  isCollection: isCollected(viewer, 19, id),
  collectNum: 4 + Number(isCollected(viewer, 19, id)),
  shareNum: 2,
})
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

// --- following; 1102 follows the buyer back ---
const relations = world({
  full: () => ({ follows: new Set(['1002/1101', '1102/1002']) }),
  empty: () => ({ follows: new Set<string>() }),
})
export const isFollowed = (viewer: Id, userId: Id) => relations.follows.has(`${viewer}/${userId}`)

answer(yxAttentionDetail, ({ toUserId }, { user }) => {
  const person = personOf(toUserId)
  const account = userOf(toUserId)
  if (!person && !account) return new Refusal(4001, '该用户不存在')
  const followed = isFollowed(user.userId, toUserId)
  return {
    userId: toUserId,
    headImg: face(toUserId),
    nickName: nameOf(toUserId),
    introduction: person ? `${person.position} · ${person.company}` : '',
    signature: account?.signature || person?.about,
    attentionNum: 37,
    fansNum: 1280 + Number(followed),
    praiseNum: worksOf(toUserId, 0).reduce((sum, { praiseNum }) => sum + praiseNum, 0),
    fansAttention: followed ? (isFollowed(toUserId, user.userId) ? 2 : 1) : 0,
  }
})
const follow = ({ toUserId }: { toUserId: Id }, { user }: Caller) => {
  const key = `${user.userId}/${toUserId}`
  if (relations.follows.delete(key)) return '已取消关注'
  relations.follows.add(key)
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
      nickName: '沈青禾',
      userId: 1002,
      star: 5,
      createTime: '2026-12-18 14:20',
      content: '很耐心，修改意见当天就用上了。',
    },
    {
      nickName: nameOf(userId),
      userId,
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

// --- collections and history: [type, id], the newest first ---
const workFace = ({ id, userId, likes }: Work, viewer: Id) => ({
  workId: id,
  headImg: face(userId),
  userName: nameOf(userId),
  tyxTopicId: userId,
  isPraise: isLiked(viewer, 19, id),
  praiseNum: likes + likesOf(19, id),
})
const serviceFace = ({ productId, image, name, storeId, tags, price }: Service) => ({
  productId,
  productImage: image,
  productName: name,
  executorAvatar: face(shopOf(storeId)!.userId),
  storeName: shopOf(storeId)!.name,
  tags,
  price,
})

function collected(viewer: Id): CollectedItem[] {
  return [...collections.kept]
    .reverse()
    .map(key => key.split(','))
    .filter(([userId]) => sameId(userId, viewer))
    .flatMap(([, type, id]): CollectedItem[] => {
      const work = type === '19' && workOf(id)
      if (work) return [{ type: 19, masterImgUrl: work.images[0]!, content: work.content, ...workFace(work, viewer) }]
      const service = type === '21' && serviceOf(id)
      if (service) return [{ type: 21, ...serviceFace(service) }]
      const text = type === '0' && libraryTexts().find(({ textMd5 }) => textMd5 === id)
      if (!text) return []
      const {
        bizid,
        textMd5,
        topUserType,
        tyxTopicId,
        dataType,
        fileName,
        nodeText = '',
        hot = 0,
        createTime = '',
      } = text
      return [
        {
          type: 0,
          bizId: bizid,
          textMd5,
          topUserType,
          tyxTopicId,
          bizType: dataType,
          title: fileName,
          remark: nodeText,
          useHot: hot,
          createTime,
        },
      ]
    })
}
answer(getCollectionList, (body, { user }) =>
  pageOf(
    collected(user.userId).filter(({ type }) => !body.tab || type === [0, 21, 19, 0][body.tab]),
    body,
  ),
)

const records = () =>
  Array.from({ length: 9 }, (_, n): [dataType: string, target: Id][] => [
    ['TJFW', 501 + n],
    ['ZPJ', 700 + n],
    ['ZL', `text${n}`],
  ])
    .flat()
    .map(([dataType, target], index) => ({ id: 4000 + index, userId: 1002, dataType, target }))
const looked = world({ full: () => ({ at: records() }), empty: () => ({ at: [] as ReturnType<typeof records> }) })
function history(viewer: Id): BrowseRecord[] {
  return looked.at
    .filter(({ userId }) => sameId(userId, viewer))
    .flatMap(({ id, dataType, target }): BrowseRecord[] => {
      const work = dataType === 'ZPJ' && workOf(target)
      if (work)
        return [
          {
            id,
            dataType: 'ZPJ',
            targetId: work.id,
            targetMasterImgUrl: work.images[0]!,
            targetContent: work.content,
            ...workFace(work, viewer),
          },
        ]
      const service = dataType === 'TJFW' && serviceOf(target)
      if (service) return [{ id, dataType: 'TJFW', ...serviceFace(service) }]
      const text = dataType === 'ZL' && libraryTexts().find(({ textMd5 }) => textMd5 === target)
      if (!text) return []
      const { bizid, textMd5, topUserType, tyxTopicId, fileName, nodeText = '', hot = 0, createTime = '' } = text
      return [
        {
          id,
          dataType: 'ZL',
          bizId: bizid,
          textMd5,
          topUserType,
          tyxTopicId,
          targetFileName: fileName,
          targetContent: nodeText,
          targetHot: hot,
          updateTime: createTime,
        },
      ]
    })
}
answer(getAllBrowsingHistory, (body, { user }) =>
  pageOf(
    history(user.userId).filter(({ dataType }) => !body.dataType || dataType === body.dataType),
    body,
  ),
)
answer(deleteUserBrowseHistory, ({ ids, isDeleteAll, dataType }, { user }) => {
  looked.at = looked.at.filter(
    row =>
      !sameId(row.userId, user.userId) ||
      !(isDeleteAll ? !dataType || row.dataType === dataType : ids.split(',').includes(String(row.id))),
  )
  return null
})

answer(getQuitCityUser, () =>
  catalogue.persons.length
    ? ['欧阳若曦 刚刚成功开通了小店', '顾南乔 刚刚领取了新人红包', '许一诺 完成了第100次咨询']
    : [],
)
