// business cards: whose they are, who may read them, who has saved and exchanged them
import {
  type BackgroundKind,
  type BusinessCard,
  type CardBackground,
  addCardFolder,
  businessCardInfo,
  cardFolderCount,
  cardFolderList,
  delCardById,
  exchange,
  exchangePageList,
  folderList,
  generatePoster,
  getCardBackgroundList,
  getCardBackgroundTypeList,
  getCardInfo,
  getCardQrCode,
  getCardQrCodeWithAvatar,
  getContactTypeList,
  getRecentVisitList,
  getShareUrl,
  getVisitPageList,
  manageExchange,
  queryAuthentication,
  queryCardDraft,
  queryStoreService,
  queryUserStoreInfo,
  saveCard,
  saveCardDraft,
  setHomepageBgImg,
  submitCard,
  updateCardInfo,
} from '@/api/card'
import { sameId, type Id } from '@/utils/text/id'
import { userOf, portraitOf } from '../accounts'
import { answer, open, pageOf, Refusal, Whole } from '../answers'
import { catalogue, personOf, writeCard } from '../shopping/catalogue'
import { accountsOf } from '../team/members'
import { cardOf } from '../shopping/products'
import { hasShop, shops, storeInfoOf } from '../shop/places'
import { world } from '../world'

const file = (name: string) => ({ name, path: `/files/library/${name}` })
const picture = (name: string) => file(`${name}.jpg`)

/** Cards that differ from the rest; all others have a layout and a style by their owner's number, so that each pair is there. */
const special: Record<number, Partial<BusinessCard>> = {
  1002: { styleId: 1, layoutId: 2, bgimgStyle: 1, bgimg: '/files/card/dark_card1.png', welcomeText: '很高兴认识您' },
  1003: { styleId: 3, layoutId: 1, homepageBgImg: '/files/works/office.jpg' },
  // reads his own number to strangers only after an exchange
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
      { id: 11, key: 'text', title: '关于我', content: '十年商业摄影，把一件产品最好的样子留下来。' },
      { id: 12, key: 'image', title: '近期作品', content: '', files: ['tea', 'lamp', 'chair', 'cup'].map(picture) },
      { id: 13, key: 'cloud', title: '资料下载', content: '', files: [file('报价单.pdf'), file('拍摄清单.xlsx')] },
      {
        id: 14,
        key: 'video',
        title: '片花',
        content: '',
        files: [{ name: 'clip.mp4', path: '/files/works/clip.mp4' }],
      },
      {
        id: 15,
        key: 'atlas',
        title: '工作室地址',
        content: '',
        address: '杭州市文华路88号',
        latitude: 30.25,
        longitude: 120.2,
      },
    ],
  },
  1102: { styleId: 2, layoutId: 4 },
  1105: { styleId: 3, layoutId: 5 },
}
const COLLEAGUES = [1004, 1005]

const make = () => ({
  /** "viewer/owner" */
  saved: new Set<string>(),
  asked: new Set<string>(),
  exchanged: new Set<string>(),
  refused: new Set<string>(),
  drafts: {} as Record<string, Partial<BusinessCard>>,
})
/** The owner of a shop has saved many cards, and some people wait for an answer. */
const known = () => {
  const others = catalogue.persons.map(({ userId }) => userId).filter(id => id !== 1003)
  return {
    ...make(),
    saved: new Set(others.slice(0, 25).map(id => `1003/${id}`)),
    asked: new Set([...others.slice(-4).map(id => `${id}/1003`), `1003/${others[0]}`]),
    exchanged: new Set([`1003/${others[1]}`]),
  }
}
export const cards = world({ full: known, empty: make })

const hasCard = (userId: Id) => userOf(userId)?.hasBusinessCard ?? !!personOf(userId)
/** A card as this viewer may see it. */
function cardFor(userId: Id, viewer: Id) {
  const id = Number(userId)
  const seen = `${viewer}/${userId}`
  const name = userOf(userId)?.nickName
  const card = cardOf(userId)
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
    isPublicScoped: id % 2 > 0,
    isHomePagePrivate: id > 1200,
    ...special[id],
    ...personOf(id)?.card,
    exchangeStatus: cards.exchanged.has(seen) ? 1 : 0,
    isAddFolder: cards.saved.has(seen) ? 1 : 0,
  } as BusinessCard
}
const ownerOf = (cardId: unknown) => Number(cardId) - 8000

answer(getCardInfo, (body, { user }) => {
  const userId = body?.userId || user.userId
  if (!userId) return new Whole({ code: 401, message: '请先登录' }, 401)
  return hasCard(userId) ? cardFor(userId, user.userId) : new Refusal(-1, '暂无名片')
})
answer(businessCardInfo, ({ businessCardId }) => {
  const userId = ownerOf(businessCardId)
  return personOf(userId) || userOf(userId) ? { userId } : new Refusal(4001, '名片不存在')
})

// --- its owner ---
answer(queryStoreService, ({ userId }, { user }) => ({
  hasBusinessCard: hasCard(userId),
  hasStore: hasShop(userId),
  sameStore: sameId(userId, user.userId) || [userId, user.userId].every(id => COLLEAGUES.includes(Number(id))),
}))
answer(queryUserStoreInfo, ({ userId }) => {
  const shop = storeInfoOf(userId)
  const { star } = catalogue.shops.find(shop => sameId(shop.userId, userId)) ?? {}
  return shop && { ...shop, foundingStore: star && star > 4.8 ? 1 : 0 }
})
answer(queryAuthentication, ({ userId }) => ({
  authenticationStatus: userOf(userId)?.authenticationStatus ?? 1,
  enterpriseAuthenticationStatus: hasShop(userId),
  marginStatus: Number(userId) % 2,
  shopkeeper: hasShop(userId),
}))
// --- saving and exchanging ---
answer(folderList, () => [{ id: 1, name: '默认分组' }])
answer(addCardFolder, ({ businessCardId, folderId }, { user }) => {
  const entry = `${user.userId}/${ownerOf(businessCardId)}`
  if (!folderId) return new Refusal(4001, '请选择分组')
  if (cards.saved.has(entry)) return new Refusal(5002, '该名片已在名片夹中')
  cards.saved.add(entry)
  return { cardUserId: ownerOf(businessCardId) }
})
answer(exchange, ({ targetUserId }, { user }) => {
  const entry = `${user.userId}/${targetUserId}`
  if (cards.exchanged.has(entry)) return new Refusal(5001, '您已与对方互换名片')
  cards.asked.add(entry)
  return new Whole({ code: 200, data: null, message: '已发送交换申请' })
})
const pairsOf = (pairs: Set<string>) => [...pairs].map(pair => pair.split('/').map(Number) as [number, number])
const createTime = '2026-12-20 10:24:36'
const savedBy = (userId: Id) =>
  pairsOf(cards.saved)
    .filter(([viewer]) => sameId(viewer, userId))
    .map(([, owner]) => ({ ...cardFor(owner, userId), id: owner + 50000, cardUserId: owner, createTime }))
answer(cardFolderList, ({ key = '', ...query }, { user }) =>
  pageOf(
    savedBy(user.userId).filter(({ name, workUnit, position }) => `${name} ${workUnit} ${position}`.includes(key)),
    query,
  ),
)
answer(delCardById, ({ id }, { user }) =>
  cards.saved.delete(`${user.userId}/${Number(id) - 50000}`) ? null : new Refusal(4004, '名片不存在'),
)
const requests = (userId: Id, target: unknown) =>
  pairsOf(cards.asked)
    .filter(([asking, asked]) => sameId(target ? asked : asking, userId))
    .map(([asking, asked]) => {
      const shown = target ? asking : asked
      const pair = `${asking}/${asked}`
      const status: 0 | 1 | 2 = cards.exchanged.has(pair) ? 1 : cards.refused.has(pair) ? 2 : 0
      const id = asking * 10000 + asked
      return { ...cardFor(shown, userId), id, cardUserId: shown, targetUserId: asked, status, createTime }
    })
answer(exchangePageList, ({ target, ...query }, { user }) => pageOf(requests(user.userId, Number(target)), query))
answer(manageExchange, ({ id, status }, { user }) => {
  const [asking, asked] = [Math.floor(Number(id) / 10000), Number(id) % 10000]
  if (!sameId(asked, user.userId)) return new Refusal(4003, '只能处理发给自己的申请')
  if (status === 1) [`${asking}/${asked}`, `${asked}/${asking}`].forEach(pair => cards.exchanged.add(pair))
  else cards.refused.add(`${asking}/${asked}`)
  return null
})
answer(cardFolderCount, (_, { user }) => {
  const waiting = requests(user.userId, 1).filter(({ status }) => !status).length
  return {
    folderCount: savedBy(user.userId).length,
    myExchangeCount: requests(user.userId, 0).length,
    myUnReadCount: 0,
    exchangeCount: waiting,
    exchangeReadCount: waiting,
  }
})

// --- who has looked at it ---
answer(getRecentVisitList, () =>
  [3, 5, 4, 9, 7, 12, 8].map((num, index) => ({
    date: `2026-12-${17 + index}`,
    num,
  })),
)
answer(getVisitPageList, (query, { user }) =>
  pageOf(
    catalogue.persons
      .filter(({ userId }) => !sameId(userId, user.userId))
      .slice(0, 17)
      .map(({ userId, name, about, labels }, index) => ({
        id: index + 1,
        userId,
        businessCardId: index % 5 ? Number(userId) + 8000 : '',
        headImg: portraitOf(userId),
        name,
        exchangeStatus: index % 3 ? 0 : 1,
        briefIntroduction: about,
        relatesInfos: labels.map(content => ({ content })),
        createTime,
      })),
    query,
  ),
)

/** The owner says yes to those who have asked for his card. */
export function agreeToExchange(owner: Id) {
  for (const entry of cards.asked) {
    const [viewer, asked] = entry.split('/')
    if (sameId(asked, owner)) [entry, `${owner}/${viewer}`].forEach(pair => cards.exchanged.add(pair))
  }
}

// --- changes, by its owner alone ---
const change = (cardId: Id, fields: Partial<BusinessCard>, user: { userId: Id }) => {
  if (!sameId(ownerOf(cardId), user.userId)) return new Refusal(4003, '只能修改自己的名片')
  writeCard(user.userId, fields)
  return null
}
answer(updateCardInfo, ({ id, ...fields }, { user }) => change(id, fields, user))
answer(setHomepageBgImg, ({ id, url }, { user }) => change(id, { homepageBgImg: url }, user))

// --- making one ---
/** What only means something on the phone that wrote it. */
const strayFile = ({ diyInfo = [] }: Partial<BusinessCard>) =>
  diyInfo.some(block => 'loading' in block || (block.files ?? []).some(({ path }) => !path.includes('/oss/')))
answer(submitCard, ({ id, ...card }, { user }) => {
  if (strayFile(card)) return new Refusal(4002, '名片中有未上传的文件')
  if (!id && user.hasBusinessCard) return new Refusal(4004, '您已有名片')
  const owner = id ? ownerOf(id) : user.userId
  const shop = shops.mine[user.userId]
  const isMember = shop?.shopkeeper && accountsOf(shop).some(({ userId }) => sameId(userId, owner))
  if (!sameId(owner, user.userId) && !isMember) return new Refusal(4003, '只能修改自己的名片')
  writeCard(owner, card)
  if (!id) {
    user.hasBusinessCard = true
    delete cards.drafts[user.userId]
  }
  return Number(owner) + 8000
})
answer(queryCardDraft, (_, { user }) => cards.drafts[user.userId] ?? new Refusal(-1, '暂无草稿'))
answer(saveCardDraft, (card, { user }) => {
  if (strayFile(card)) return new Refusal(4002, '名片中有未上传的文件')
  cards.drafts[user.userId] = { ...card, id: Number(user.userId) + 9000 }
  return null
})

const icon = (name: string) => `/files/card/${name}.png`
const kinds = {
  1: [
    { id: 1, key: 'mobile', name: '手机', icon: icon('phone'), cueWord: '请输入手机号' },
    { id: 2, key: 'email', name: '邮箱', icon: icon('email'), cueWord: '请输入电子邮箱' },
    { id: 3, key: 'qq', name: 'QQ', icon: icon('comment'), cueWord: '请输入QQ号' },
    { id: 4, key: 'wechat', name: '微信', icon: icon('comment'), cueWord: '请输入微信号' },
    { id: 5, key: 'website', name: '网址', icon: icon('summary'), cueWord: '请输入网址' },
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
answer(getContactTypeList, ({ type }) => kinds[type])

/** A phone downloads whole addresses only. */
const backgrounds = (type: BackgroundKind, origin: string): CardBackground[] =>
  Array.from({ length: 40 }, (_, index) => {
    const isDark = type === 1 ? index % 2 : 1
    const name = type === 1 ? `${isDark ? 'dark' : 'light'}_card${index}.png` : `home${index}.jpg`
    return {
      id: type * 100 + index,
      url: `${origin}/files/${type === 1 ? 'card' : 'works'}/${name}`,
      style: isDark,
      parentId: 1 + (index % 3),
    }
  })
answer(getCardBackgroundTypeList, () =>
  ['商务', '简约', '艺术'].map((name, index) => ({
    id: index + 1,
    name,
  })),
)
answer(getCardBackgroundList, ({ parentId, type, ...query }, { origin }) =>
  pageOf(
    backgrounds(type, origin).filter(picture => !parentId || sameId(picture.parentId, parentId)),
    query,
  ),
)

// --- pictures of it ---
answer(getCardQrCodeWithAvatar, ({ userId }) => ({ cardQrCodeUrl: `/files/card/erweima_${userId}.png` }))
answer(getCardQrCode, (_, { user }) => ({ cardQrCodeUrl: `/files/card/erweima_${user.userId}.png` }))
answer(generatePoster, ({ posterLayout }, { origin }) => `${origin}/files/card/card_face${posterLayout}.png`)
answer(saveCard, ({ cardId }) => ({ cardUrl: `/files/card/card_face${cardId}.png` }))
answer(getShareUrl, ({ cardId }) => ({
  welcomeText: cardFor(ownerOf(cardId), 0).welcomeText,
  cardUrl: `/files/card/card_face${cardId}.png`,
}))

open(
  getCardInfo,
  businessCardInfo,
  queryStoreService,
  queryUserStoreInfo,
  queryAuthentication,
  getCardQrCodeWithAvatar,
  saveCard,
  getShareUrl,
)
