// Searching for services and people. The filters and the sort orders really change the results, as they do on the real platform.
import { groupBy } from 'es-toolkit'
import { portraitOf } from '../accounts'
import { type Profession, getProfessionList } from '@/api/card'
import * as calls from '@/api/home/home'
import { getChildrenType } from '@/api/shop/product'
import { sameId } from '@/utils/text/id'
import { answerPublicly, answerPagePublicly, matchesSearch } from '../answers'
import { ago, newestFirst } from '../clock'
import { catalogue, type Person, type Service } from '../shopping/catalogue'
import { iconOf as icon, categorySettingsOf } from '../shopping/categorySettings'
import { cityNameByCode, distanceInMetres } from './cities'
import { certificationsOf } from '../account/profile'
import { peopleWithPublicCard, serviceRow, getServiceSearchTexts } from './home'

// --- searching for services ---
const subcategories: Record<string, string[]> = {
  法律: ['合同', '仲裁', '股权'],
  设计: ['海报', '包装', '标志'],
  影像: ['短片', '摄影'],
  财税: ['记账', '税务'],
  教育: ['申论', '公文'],
}
export const serviceCategories = Object.keys(subcategories).map((title, place) => ({
  id: 11 + place,
  title,
  img: icon(title),
}))
export const subcategoriesOf = (id: unknown) => {
  const field = serviceCategories.find(field => sameId(field.id, id))
  return field
    ? subcategories[field.title]!.map((title, place) => ({
        id: field.id * 10 + place,
        title,
        ...categorySettingsOf(title),
      }))
    : []
}
answerPublicly(calls.topLevelAll, () => [
  { id: 1, title: '付费咨询', img: icon('付费咨询') },
  ...serviceCategories,
  { id: 2, title: '工作推荐', img: icon('工作推荐') },
])
answerPublicly(getChildrenType, ({ parentId }) => subcategoriesOf(parentId))

const inCategory = ({ category, record }: Service, id: string | number) =>
  sameId(record!.categoryId, id) || serviceCategories.some(field => sameId(field.id, id) && field.title === category)
const placeOf = ({ record }: Service) => [record!.publishLatitude, record!.publishLongitude] as const
answerPagePublicly(calls.smHomeFindProducts, (query, { user }) => {
  const { minPrice, maxPrice, searchScope, city, categoryId, storeId, keyword } = query
  const since = query.publishTime ? ago(query.publishTime) : ''
  const found = catalogue.services.filter(
    service =>
      (!minPrice || service.price >= Number(minPrice)) &&
      (!maxPrice || service.price <= Number(maxPrice)) &&
      (service.createTime ?? '') >= since &&
      (!searchScope || distanceInMetres(placeOf(service), query) <= searchScope) &&
      (!city || service.city === cityNameByCode(city)) &&
      (!categoryId || inCategory(service, categoryId)) &&
      (!storeId || sameId(service.storeId, storeId)) &&
      matchesSearch(keyword, getServiceSearchTexts(service)),
  )
  if (query.sidx) found.sort((a, b) => (query.order === 'asc' ? a.price - b.price : b.price - a.price))
  if (query.hotProduct) found.sort((a, b) => b.sold - a.sold)
  return (query.newlyReleasedProduct ? newestFirst(found) : found).map(service => serviceRow(service, user.userId))
})

// --- searching for people by profession or job title ---
const professions = (): Profession[] =>
  Object.entries(groupBy(catalogue.persons, ({ field }) => field))
    .filter(([name]) => name)
    .map(([name, persons], place) => ({
      id: 21 + place,
      name,
      img: icon(name),
      child: persons.map(({ userId, position }) => ({ id: userId, name: position })),
    }))
answerPublicly(getProfessionList, professions)
answerPublicly(calls.userNetworkProfessionTop, () => professions().slice(0, 7))

export const businessCardRow = (
  { userId, name, position, labels, about, score, card }: Person,
  viewer: string | number,
): calls.NetworkCardRow => {
  const shop = catalogue.shops.find(shop => shop.userId === userId)
  return {
    userId,
    userName: name,
    headImg: card?.headImg || portraitOf(userId),
    position,
    labels,
    introduction: about,
    rank: score,
    ...(card?.layoutId // only business cards that the user has edited himself have a layout
      ? { bgimg: card.bgimg, bgimgStyle: card.bgimgStyle }
      : userId % 3 === 0 && { bgimg: `/files/card/dark_card${userId}.jpg`, bgimgStyle: 1 }),
    ...certificationsOf(userId),
    storeId: shop?.storeId,
    storeName: shop?.name,
    loginUser: userId === viewer,
  }
}
answerPagePublicly(calls.userNetworkList, (query, { user }) => {
  const professionName = professions().find(({ id }) => sameId(id, query.cardRelatesId))?.name
  const found = peopleWithPublicCard().filter(
    ({ userId, field, city }) =>
      (!query.cityCode || city === cityNameByCode(query.cityCode)) &&
      (!query.cardRelatesId || field === professionName || sameId(userId, query.cardRelatesId)),
  )
  if (query.orderType === 2) found.sort((a, b) => (query.orderBy === 'ASC' ? a.score - b.score : b.score - a.score))
  if (query.orderType === 1) found.reverse() // `found` begins with the people who joined first, but the sort order 1 shows the newest first
  return found.map(person => businessCardRow(person, user.userId))
})
answerPagePublicly(calls.recommendUserNetworkList, (_, { user }) =>
  peopleWithPublicCard()
    .filter(({ score }) => score > 780)
    .map(person => businessCardRow(person, user.userId)),
)
