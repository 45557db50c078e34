// one search over all that the platform has
import { compact, zip } from 'es-toolkit'
import { homeRecommendProducts } from '@/api/home/home'
import { keywordList2, yxFullTextSearch } from '@/api/home/search'
import { marked, openAnswer, openList, pageOf, says } from '../answers'
import { appsFor } from './appCentre'
import { catalogue, worksFor } from '../shopping/catalogue'
import { cardRow } from './discovery'
import { offering, wordsOf } from '../consult/consultCards'
import { consultationRow, publicPersons, serviceRow, wordsAbout } from './home'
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
openAnswer(keywordList2, () => asked.words)
openList(homeRecommendProducts, () => catalogue.services.map(({ name }) => ({ productName: name })))

openAnswer(yxFullTextSearch, ({ keyWord, type, page, limit }, caller) => {
  const viewer = caller.user.userId
  const found = <Row>(rows: Row[], words: (row: Row) => unknown[]) =>
    rows.filter(row => keyWord === EVERYWHERE || says(keyWord, words(row)))
  const shown = <Row>(kind: number, rows: () => Row[]) =>
    Number(type) && Number(type) !== kind ? undefined : pageOf(rows(), { page, limit }).data
  /** Consultations and services take turns. */
  const services = () =>
    zip(
      found(offering(), wordsOf).map(person => ({ showType: 1, entityVO: consultationRow(person) })),
      found(catalogue.services, wordsAbout).map(service => ({ showType: 0, entityVO: serviceRow(service, viewer) })),
    )
  return {
    yxUserNetworkDataResult: shown(PEOPLE, () =>
      found(publicPersons(), wordsOf).map(person => cardRow(person, viewer)),
    ),
    yxServiceData: shown(SERVICES, () => compact(services().flat())) as never,
    yxAppDataResult: shown(APPS, () => found(appsFor(caller), ({ title, brief }) => [title, brief])),
    yxPackageData: shown(LIBRARY, () =>
      found(packagesFor(viewer), ({ conName }) => [conName]).map(row => ({
        ...row,
        conName: marked(keyWord, row.conName),
      })),
    ) as never,
    yxSynthesizeDataResult: shown(LIBRARY, () =>
      found(libraryTexts(), ({ fileName, nodeText }) => [fileName, nodeText]).map((text, place) => ({
        ...text,
        fileName: marked(keyWord, text.fileName),
        content: text.nodeText,
        showType: place % 7 === 6 ? 8 : 9,
      })),
    ),
    yxPictureDataResult: shown(WORKS, () =>
      found(
        worksFor(viewer).map(work => workRow(work, viewer)),
        ({ content, userName }) => [content, userName],
      ),
    ),
  }
})
