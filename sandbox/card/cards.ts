// Business cards: who owns them, who may read them, who has saved them or exchanged his own card for them
import * as calls from '@/api/card'
import { pull } from 'es-toolkit'
import { sameId, type Id } from '@/utils/text/id'
import { userOf } from '../accounts'
import { certificationsOf } from '../account/profile'
import { answer, answerPage, requireFound, answerPublicly, Refusal, RawAnswer, matchesSearch } from '../answers'
import { drawCardPoster } from '../drawings/recordPictures'
import { sceneFor } from '../drawings/scenes'
import { storeGeneratedFile } from '../library/wordFiles'
import { notifyAboutUserAction } from '../messages/notices'
import { catalogue, nameAndPortraitOf, personOf, updateBusinessCard } from '../shopping/catalogue'
import { staffAccountsOf } from '../team/members'
import { businessCardOf } from '../shopping/products'
import { hasShop, storeInfoOf, workplaceOf } from '../shop/workplaces'
import { videoPathFor } from '../works/works'
import { createSandboxData } from '../sandboxData'
import { ago, now } from '../clock'

const file = (name: string) => ({ name, path: `/files/library/${name}` })
const photo = (name: string) => ({ name: `${name}.jpg`, path: `/files/works/${sceneFor(name)}-1.jpg` })
const block = (
  key: calls.CardCustomBlock['key'],
  title: string,
  more: Partial<calls.CardCustomBlock>,
): calls.CardCustomBlock => {
  return { id: key, key, title, content: '', ...more }
}

/**
 * The sample business cards whose design is set here. All other cards get a layout and a style that depend on the owner's id, so that each
 * combination appears.
 */
const customCards: Record<number, Partial<calls.BusinessCard>> = {
  1002: { styleId: 1, layoutId: 2, bgimgStyle: 1, bgimg: '/files/card/dark_card1.png', welcomeText: '很高兴认识您' },
  1003: { styleId: 3, layoutId: 1, homepageBgImg: '/files/works/office.jpg' },
  // this user's phone number is visible only to people with whom he has exchanged cards
  1004: { styleId: 2, layoutId: 5, isHomePagePrivate: true, homepageBgImg: '/files/works/skyline.jpg' },
  1005: { styleId: 1, layoutId: 1, bgimgStyle: 1, bgimg: '/files/card/dark_card1.png' },
  1101: {
    styleId: 1,
    layoutId: 3,
    contactInfo: [
      { id: 1, key: 'mobile', title: '手机', content: '13900001101', icon: '/files/card/phone.png' },
      { id: 2, key: 'email', title: '邮箱', content: 'card1101@example.com', icon: '/files/card/email.png' },
      { id: 3, key: 'diy', title: '工作室', content: '周二至周日 10:00-18:00', icon: '/files/card/address.png' },
    ],
    diyInfo: [
      block('text', '关于我', { content: '十年商业摄影，把一件产品最好的样子留下来。' }),
      block('image', '近期作品', { files: ['茶叶礼盒', '书架一角', '城市夜景', '周末早餐'].map(photo) }),
      block('cloud', '资料下载', { files: ['报价单.pdf', '拍摄清单.xlsx'].map(file) }),
      block('video', '片花', { files: [{ name: '西湖.mp4', path: videoPathFor('西湖') }] }),
      block('atlas', '工作室地址', { address: '杭州市文华路88号', latitude: 30.25, longitude: 120.2 }),
    ],
  },
  1102: { styleId: 2, layoutId: 4 },
  1105: { styleId: 3, layoutId: 5 },
}

/** A contact between two users: `viewer` has visited, saved or requested the business card of `owner`. */
interface CardContact {
  viewer: Id
  owner: Id
  time: string
}
const cardContact = (viewer: Id, owner: Id, time = now()): CardContact => ({ viewer, owner, time })
/** A request to exchange business cards: the viewer wants the owner's card and offers his own. */
interface Request extends CardContact {
  id: number
  status: calls.ExchangeRequestStatus
  /** The user who hasn't seen the current status of the request yet. */
  newsFor?: Id
}
interface Cards {
  saved: CardContact[]
  /** The visits to business cards: at most one a day for each viewer and card. */
  visits: CardContact[]
  requests: Request[]
  drafts: Record<string, Partial<calls.BusinessCard>>
}
/**
 * All contacts through business cards. In the samples, the shop owner has saved many cards, and several people wait for his answer to their
 * requests.
 */
export const businessCardContacts = createSandboxData<Cards>(() => {
  const { waiting, agreed } = calls.ExchangeRequestStatus
  const all = [...catalogue.persons, ...catalogue.consultants].map(({ userId }) => userId)
  const others = catalogue.persons.map(({ userId }) => userId).filter(id => id !== 1003)
  const asking = others.slice(-4).map((viewer, place) => cardContact(viewer, 1003, ago(place * 20 + 2, 'hour')))
  return {
    saved: others.map((owner, place) => cardContact(1003, owner, ago(place * 6 + 1))),
    visits: [1002, 1003, 1004, 1005].flatMap(owner =>
      all
        .filter(viewer => viewer !== owner)
        .slice(0, 17)
        .map((viewer, place) => cardContact(viewer, owner, ago(place * place + 1, 'hour'))),
    ),
    requests: [...asking, cardContact(1003, 1002, ago(4)), cardContact(1003, 1004, ago(30))].map((met, place) => {
      return { ...met, id: place + 1, status: met.owner === 1004 ? agreed : waiting }
    }),
    drafts: {},
  }
})

const between = (one: Id, other: Id) => (met: CardContact) =>
  [met.viewer, met.owner].every(id => sameId(id, one) || sameId(id, other))
const areExchanged = (one: Id, other: Id) =>
  businessCardContacts.requests.some(
    request => request.status === calls.ExchangeRequestStatus.agreed && between(one, other)(request),
  )

const hasCard = (userId: Id) => userOf(userId)?.hasBusinessCard ?? !!personOf(userId)
/** Returns a business card with the fields that this viewer may see. */
function cardFor(userId: Id, viewer: Id) {
  const id = Number(userId)
  const name = userOf(userId)?.nickName
  const card = businessCardOf(userId)
  return {
    ...card,
    id: id + 8000,
    userId: id,
    name: card.name || name,
    contactInfo: [],
    diyInfo: [],
    homepageBgImg: '',
    bgimg: '',
    shareTemplateId: 1,
    styleId: 1 + (id % 3),
    isPublicScoped: true,
    isHomePagePrivate: id > 1200,
    ...customCards[id],
    ...personOf(id)?.card,
    exchangeStatus: areExchanged(viewer, id) ? calls.CARDS_EXCHANGED_STATUS : 0,
    isAddFolder: savedBy(viewer).some(({ owner }) => sameId(owner, id)) ? 1 : 0,
  } as calls.BusinessCard
}
const ownerOf = (cardId: unknown) => Number(cardId) - 8000

answerPublicly(calls.getCardInfo, (body, { user }) => {
  const userId = body?.userId || user.userId
  if (!userId) return new RawAnswer({ code: 401, message: '请先登录' }, 401)
  return hasCard(userId) ? cardFor(userId, user.userId) : new Refusal(-1, '暂无名片')
})
answerPublicly(calls.businessCardInfo, ({ businessCardId }) => {
  const userId = ownerOf(businessCardId)
  return personOf(userId) || userOf(userId) ? { userId } : new Refusal(4001, '名片不存在')
})

// --- reading a business card and its owner's services ---
answerPublicly(calls.queryStoreService, ({ userId }, { user }) => {
  const isOwn = sameId(userId, user.userId)
  // the app requests another user's data here only when it shows his business card, so this request counts as a visit to the card
  if (user.userId && !isOwn && hasCard(userId)) {
    const today = now().slice(0, 10)
    const isAgain = ({ viewer, owner, time }: CardContact) =>
      sameId(viewer, user.userId) && sameId(owner, userId) && time.startsWith(today)
    businessCardContacts.visits = [
      cardContact(user.userId, userId),
      ...businessCardContacts.visits.filter(visit => !isAgain(visit)),
    ]
  }
  return {
    hasBusinessCard: hasCard(userId),
    hasStore: hasShop(userId),
    sameStore: isOwn || sameId(workplaceOf(userId)?.storeId ?? '', workplaceOf(user.userId)?.storeId),
  }
})
answerPublicly(calls.queryUserStoreInfo, ({ userId }) => {
  const shop = storeInfoOf(userId)
  const { star } = catalogue.shops.find(shop => sameId(shop.userId, userId)) ?? {}
  return shop && { ...shop, foundingStore: star && star > 4.8 ? 1 : 0 }
})
answerPublicly(calls.queryAuthentication, ({ userId }) => ({
  ...certificationsOf(userId),
  shopkeeper: hasShop(userId),
}))
// --- saving and exchanging business cards ---
answer(calls.folderList, () => [{ id: 1, name: '默认分组' }])
const savedBy = (userId: Id) => businessCardContacts.saved.filter(({ viewer }) => sameId(viewer, userId))
answer(calls.addCardFolder, ({ businessCardId, folderId }, { user }) => {
  const cardUserId = ownerOf(businessCardId)
  if (!folderId) return new Refusal(4001, '请选择分组')
  if (savedBy(user.userId).some(({ owner }) => sameId(owner, cardUserId)))
    return new Refusal(5002, '该名片已在名片夹中')
  businessCardContacts.saved.unshift(cardContact(user.userId, cardUserId))
  return { cardUserId }
})
const entryOf = ({ owner, time }: CardContact, reader: Id) => ({
  ...cardFor(owner, reader),
  id: Number(owner) + 50000,
  cardUserId: owner,
  createTime: time,
})
answerPage(calls.cardFolderList, ({ key }, { user }) =>
  savedBy(user.userId)
    .map(saved => entryOf(saved, user.userId))
    .filter(({ name, workUnit, position }) => matchesSearch(key, name, workUnit, position)),
)
answer(calls.delCardById, ({ id }, { user }) => {
  const savedCard = savedBy(user.userId).find(({ owner }) => sameId(owner, Number(id) - 50000))
  pull(businessCardContacts.saved, [requireFound(savedCard, '名片不存在', 4004)])
})

const REQUESTS = '/pages_card/swapCard/swapCard?target='
answer(calls.exchange, ({ targetUserId }, { user }) => {
  if (areExchanged(user.userId, targetUserId)) return new Refusal(5001, '您已与对方互换名片')
  const former = businessCardContacts.requests.find(
    ({ viewer, owner }) => sameId(viewer, user.userId) && sameId(owner, targetUserId),
  )
  if (former?.status !== calls.ExchangeRequestStatus.waiting) {
    const id = Math.max(0, ...businessCardContacts.requests.map(({ id }) => id)) + 1
    const request = { ...cardContact(user.userId, targetUserId), id, status: calls.ExchangeRequestStatus.waiting }
    businessCardContacts.requests = [
      { ...request, newsFor: targetUserId },
      ...businessCardContacts.requests.filter(other => other !== former),
    ]
    notifyAboutUserAction(user, targetUserId, '交换名片', '想与您交换名片', `${REQUESTS}1`)
  }
  return new RawAnswer({ code: 200, data: null, message: '已发送交换申请' })
})
const requests = (userId: Id, target: unknown) =>
  businessCardContacts.requests.filter(({ viewer, owner }) => sameId(target ? owner : viewer, userId))
answerPage(calls.exchangePageList, ({ target }, { user }) => {
  const ownRequests = requests(user.userId, Number(target))
  for (const request of ownRequests) if (sameId(request.newsFor, user.userId)) request.newsFor = undefined
  return ownRequests.map(({ id, viewer, owner, time, status }) => ({
    ...entryOf({ viewer, owner: Number(target) ? viewer : owner, time }, user.userId),
    id,
    targetUserId: owner,
    status,
  }))
})
/** Stores whether the owner of the requested business card has agreed or refused to exchange cards. */
function settle({ id, viewer, owner }: Request, status: calls.ExchangeRequestStatus) {
  const isAgreed = status === calls.ExchangeRequestStatus.agreed
  for (const request of businessCardContacts.requests)
    if (request.id === id || (isAgreed && between(viewer, owner)(request)))
      Object.assign(request, { status, newsFor: viewer })
  notifyAboutUserAction(
    nameAndPortraitOf(owner),
    viewer,
    '交换名片',
    `${isAgreed ? '同意' : '拒绝'}了您的名片交换申请`,
    `${REQUESTS}0`,
  )
}
answer(calls.manageExchange, ({ id, status }, { user }) => {
  const request = requests(user.userId, 1).find(request => sameId(request.id, id))
  settle(requireFound(request, '只能处理发给自己的申请', 4003), status)
})
/** Accepts open requests to exchange business cards, in the name of all card owners for whom `isTheirs` returns `true`. */
export function acceptCardExchanges(isTheirs: (owner: Id) => boolean) {
  for (const request of businessCardContacts.requests)
    if (!request.status && isTheirs(request.owner)) settle(request, calls.ExchangeRequestStatus.agreed)
}
answer(calls.cardFolderCount, (_, { user }) => {
  const [sent, received] = [requests(user.userId, 0), requests(user.userId, 1).filter(({ status }) => !status)]
  const unseen = (some: Request[]) => some.filter(({ newsFor }) => sameId(newsFor, user.userId)).length
  return {
    folderCount: savedBy(user.userId).length,
    myExchangeCount: sent.length,
    myUnReadCount: unseen(sent),
    exchangeCount: received.length,
    exchangeReadCount: unseen(received),
  }
})

// --- visits to a business card ---
const visitsTo = (userId: Id) => businessCardContacts.visits.filter(({ owner }) => sameId(owner, userId))
answer(calls.getRecentVisitList, (_, { user }) =>
  Array.from({ length: 7 }, (_, place) => {
    const date = ago(6 - place).slice(0, 10)
    return { date, num: visitsTo(user.userId).filter(({ time }) => time.startsWith(date)).length }
  }),
)
answerPage(calls.getVisitPageList, (_, { user }) =>
  visitsTo(user.userId).map(({ viewer, time }) => {
    const { nickName, headImg } = nameAndPortraitOf(viewer)
    const { name = nickName, about = '', labels = [] } = personOf(viewer) ?? {}
    return {
      id: `${viewer}-${time}`,
      userId: viewer,
      businessCardId: hasCard(viewer) ? Number(viewer) + 8000 : '',
      headImg,
      name,
      exchangeStatus: areExchanged(viewer, user.userId) ? calls.CARDS_EXCHANGED_STATUS : 0,
      briefIntroduction: about,
      relatesInfos: labels.map(content => ({ content })),
      createTime: time,
    }
  }),
)

// --- changing a business card ---
/** Whether this user can change a business card. It must be his own, or belong to somebody who works in his shop. */
function canChange(owner: Id, { userId }: { userId: Id }) {
  const shop = workplaceOf(userId)
  return (
    sameId(owner, userId) || (!!shop?.shopkeeper && staffAccountsOf(shop).some(member => sameId(member.userId, owner)))
  )
}
const change = (cardId: Id, fields: Partial<calls.BusinessCard>, user: { userId: Id }) => {
  const owner = ownerOf(cardId)
  if (!canChange(owner, user)) return new Refusal(4003, '只能修改自己的名片')
  updateBusinessCard(owner, fields)
}
answer(calls.updateCardInfo, ({ id, ...fields }, { user }) => change(id, fields, user))
answer(calls.setHomepageBgImg, ({ id, url }, { user }) => change(id, { homepageBgImg: url }, user))

// --- creating a business card ---
/** Whether a business card refers to files that were never uploaded. Other phones could not load these files. */
const hasLocalFile = ({ diyInfo = [] }: Partial<calls.BusinessCard>) =>
  diyInfo.some(block => 'loading' in block || (block.files ?? []).some(({ path }) => !path.includes('/oss/')))
answer(calls.submitCard, ({ id, ...card }, { user }) => {
  if (hasLocalFile(card)) return new Refusal(4002, '名片中有未上传的文件')
  if (!id && user.hasBusinessCard) return new Refusal(4004, '您已有名片')
  const owner = id ? ownerOf(id) : user.userId
  if (!canChange(owner, user)) return new Refusal(4003, '只能修改自己的名片')
  updateBusinessCard(owner, card)
  if (!id) {
    user.hasBusinessCard = true
    user.headImg ||= card.headImg ?? ''
    delete businessCardContacts.drafts[user.userId]
  }
  return Number(owner) + 8000
})
answer(calls.queryCardDraft, (_, { user }) => businessCardContacts.drafts[user.userId] ?? new Refusal(-1, '暂无草稿'))
answer(calls.saveCardDraft, (card, { user }) => {
  if (hasLocalFile(card)) return new Refusal(4002, '名片中有未上传的文件')
  businessCardContacts.drafts[user.userId] = { ...card, id: Number(user.userId) + 9000 }
})

const icon = (name: string) => `/files/card/${name}.png`
const kinds = {
  1: [
    { id: 1, key: 'mobile', name: '手机', icon: icon('phone'), cueWord: '请输入手机号' },
    { id: 2, key: 'email', name: '邮箱', icon: icon('email'), cueWord: '请输入电子邮箱' },
    { id: 3, key: 'qq', name: 'QQ', icon: icon('comment'), cueWord: '请输入QQ号' },
    { id: 4, key: 'wechat', name: '微信', icon: icon('comment'), cueWord: '请输入微信号' },
    { id: 5, key: 'website', name: '网址', icon: icon('website'), cueWord: '请输入网址' },
    { id: 6, key: 'diy', name: '自定义', icon: icon('edit'), cueWord: '请输入内容' },
  ],
  2: [
    { id: 11, key: 'text', name: '文本', icon: icon('summary'), intro: '介绍经历与理念' },
    { id: 12, key: 'image', name: '图片', icon: icon('photo'), intro: '展示作品与现场' },
    { id: 13, key: 'atlas', name: '地图', icon: icon('address'), intro: '告诉客户您在哪里' },
    { id: 14, key: 'video', name: '视频', icon: icon('video'), intro: '一分钟认识您' },
    { id: 15, key: 'cloud', name: '文件', icon: icon('folder'), intro: '报价单、案例与资料' },
  ],
}
answer(calls.getContactTypeList, ({ type }) => kinds[type])

/**
 * Returns the backgrounds for business cards. Their URLs must contain the host, because a phone can't download files from relative URLs.
 */
const backgrounds = (type: calls.BackgroundKind, origin: string): calls.CardBackground[] =>
  Array.from({ length: 40 }, (_, index) => {
    const isDark = type === 1 ? index % 2 : 1
    const name = type === 1 ? `${isDark ? 'dark' : 'light'}_card` : type === 3 ? 'avatar' : 'home'
    return {
      id: type * 100 + index,
      url: `${origin}/files/card/${name}${index}.png`,
      style: isDark,
      parentId: 1 + (index % 3),
    }
  })
answer(calls.getCardBackgroundTypeList, () => ['商务', '简约', '艺术'].map((name, index) => ({ id: index + 1, name })))
answerPage(calls.getCardBackgroundList, ({ parentId, type }, { origin }) =>
  backgrounds(type, origin).filter(picture => !parentId || sameId(picture.parentId, parentId)),
)

// --- pictures of a business card ---
answerPublicly(calls.getCardQrCodeWithAvatar, ({ userId }) => ({ cardQrCodeUrl: `/files/card/erweima_${userId}.png` }))
answer(calls.getCardQrCode, (_, { user }) => ({ cardQrCodeUrl: `/files/card/erweima_${user.userId}.png` }))
answer(calls.generatePoster, ({ posterLayout }, { user: { userId }, origin }) => {
  const bytes = drawCardPoster(cardFor(userId, userId), posterLayout)
  return origin + storeGeneratedFile('svg', { type: 'image/svg+xml', bytes })
})
answerPublicly(calls.saveCard, ({ cardId }) => ({ cardUrl: `/files/papers/card_face${cardId}.png` }))
answerPublicly(calls.getShareUrl, ({ cardId }) => ({
  welcomeText: cardFor(ownerOf(cardId), 0).welcomeText,
  cardUrl: `/files/papers/card_face${cardId}.png`,
}))
