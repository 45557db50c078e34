// one search over all that the platform has
import { homeRecommendProducts } from '@/api/home/home'
import { keywordList2, yxFullTextSearch } from '@/api/home/search'
import { answer, answerPage, open, pageOf } from '../answers'
import { appsFor } from './appCentre'
import { catalogue, worksFor } from '../shopping/catalogue'
import { cardRow } from './discovery'
import { consultationRows, publicPersons, serviceRow } from './home'
import { libraryTexts, packagesFor } from './library'
import { workRow } from './userPages'
import { world } from '../world'

/** Tests search for it: it is found in everything, so that each kind has more than one page. */
const EVERYWHERE = '搜索全部'
const PEOPLE = 14
const SERVICES = 11
const APPS = 15
const LIBRARY = 10
const WORKS = 12

/** How many have searched for it. */
const suggested = { 合同审查: 9200, 代理记账: 7640, 申论: 6815, 海报设计: 5270, 劳动仲裁: 3960, 税务筹划: 2450 }
const asked = world(() => ({ words: Object.entries(suggested).map(([keyword, hot]) => ({ keyword, hot })) }))
answer(keywordList2, () => asked.words)
answerPage(homeRecommendProducts, () => catalogue.services.map(({ name }) => ({ productName: name })))

answer(yxFullTextSearch, ({ keyWord, type, page, limit }, caller) => {
  const viewer = caller.user.userId
  function find<Row>(kind: number, rows: () => Row[]) {
    if (Number(type) && Number(type) !== kind) return undefined
    const all = rows().filter(row => keyWord === EVERYWHERE || JSON.stringify(row).includes(keyWord))
    return pageOf(all, { page, limit }).data
  }
  const mark = (text: string) => text.replace(keyWord, `<em>${keyWord}</em>`)
  const services = () => {
    const offered = catalogue.services.map(service => ({ ...serviceRow(service, viewer), about: service.about }))
    const asked = consultationRows(catalogue.persons)
    return offered.flatMap((row, place) => [
      ...(asked[place] ? [{ showType: 1, entityVO: asked[place] }] : []),
      { showType: 0, entityVO: row },
    ])
  }
  return {
    yxUserNetworkDataResult: find(PEOPLE, () => publicPersons().map(person => cardRow(person, viewer))),
    yxServiceData: find(SERVICES, services) as never,
    yxAppDataResult: find(APPS, () => appsFor(caller)),
    yxPackageData: find(LIBRARY, () =>
      packagesFor(viewer).map(row => ({ ...row, conName: mark(row.conName) })),
    ) as never,
    yxSynthesizeDataResult: find(LIBRARY, () =>
      libraryTexts().map((text, place) => ({
        ...text,
        fileName: mark(text.fileName),
        content: text.nodeText,
        showType: place % 7 === 6 ? 8 : 9,
      })),
    ),
    yxPictureDataResult: find(WORKS, () => worksFor(viewer).map(work => workRow(work, viewer))),
  }
})
open(keywordList2, homeRecommendProducts, yxFullTextSearch)
