// One search for everything on the platform
import { compact, zip } from 'es-toolkit'
import { homeRecommendProducts } from '@/api/home/home'
import { keywordList2, yxFullTextSearch } from '@/api/home/search'
import { highlightSearchedWords, answerPublicly, answerPagePublicly, pageOf, matchesSearch } from '../answers'
import { appsFor } from './appCentre'
import { catalogue, worksVisibleTo } from '../shopping/catalogue'
import { businessCardRow } from './discovery'
import { getAvailableProfessionals, searchTextsOf } from '../consult/consultCards'
import { consultationRow, peopleWithPublicCard, serviceRow, getServiceSearchTexts } from './home'
import { getLibraryTexts, dataPackagesFor } from './library'
import { toWorkRow } from './userPages'
import { createSandboxData } from '../sandboxData'

/** A search for 搜索全部 finds everything, so that tests get more than one page of each kind of result. */
const EVERYWHERE = '搜索全部'
/**
 * These numbers are the values of `type` in a request. `LIBRARY` covers two lists of the answer,
 * the data packages and the texts.
 */
const PEOPLE = 14
const SERVICES = 11
const APPS = 15
const LIBRARY = 10
const WORKS = 12

/** The suggested words, and how many users have searched for each. */
const suggested = { 合同审查: 9200, 代理记账: 7640, 申论: 6815, 海报设计: 5270, 劳动仲裁: 3960, 税务筹划: 2450 }
const suggestions = createSandboxData(() => ({
  words: Object.entries(suggested).map(([keyword, hot]) => ({ keyword, hot })),
}))
answerPublicly(keywordList2, () => suggestions.words)
answerPagePublicly(homeRecommendProducts, () => catalogue.services.map(({ name }) => ({ productName: name })))

answerPublicly(yxFullTextSearch, ({ keyWord, type, page, limit }, caller) => {
  const viewer = caller.user.userId
  // Each kind of result names the words in which to search. `EVERYWHERE` skips the comparison and
  // keeps all rows.
  const matching = <Row>(rows: Row[], words: (row: Row) => unknown[]) =>
    rows.filter(row => keyWord === EVERYWHERE || matchesSearch(keyWord, words(row)))
  // A `type` of 0, or one that is missing, asks for all kinds. With 15, only the apps are filled
  // and the other lists are `undefined`. `rows` is a function so that the lists nobody asked for
  // are not computed.
  const requestedPage = <Row>(kind: number, rows: () => Row[]) =>
    Number(type) && Number(type) !== kind ? undefined : pageOf(rows(), { page, limit }).data
  /** Returns the services that match the search. Consultations and other services alternate. */
  const services = () =>
    zip(
      matching(getAvailableProfessionals(), searchTextsOf).map(person => ({
        showType: 1,
        entityVO: consultationRow(person),
      })),
      matching(catalogue.services, getServiceSearchTexts).map(service => ({
        showType: 0,
        entityVO: serviceRow(service, viewer),
      })),
    )
  // `zip` fills the shorter list with `undefined`, which `compact` removes after flattening: three
  // consultations and one service become consultation, service, consultation, consultation. Paging
  // comes last, so pages are cut from the mixed list. Names are highlighted only after matching,
  // so the search sees the plain name. Among the texts every seventh match, at place 6, 13 and so
  // on, gets `showType` 8, counted before paging. Works become rows before matching because the
  // search also needs `userName`.
  return {
    yxUserNetworkDataResult: requestedPage(PEOPLE, () =>
      matching(peopleWithPublicCard(), searchTextsOf).map(person => businessCardRow(person, viewer)),
    ),
    yxServiceData: requestedPage(SERVICES, () => compact(services().flat())) as never,
    yxAppDataResult: requestedPage(APPS, () => matching(appsFor(caller), ({ title, brief }) => [title, brief])),
    yxPackageData: requestedPage(LIBRARY, () =>
      matching(dataPackagesFor(viewer), ({ conName }) => [conName]).map(row => ({
        ...row,
        conName: highlightSearchedWords(keyWord, row.conName),
      })),
    ) as never,
    yxSynthesizeDataResult: requestedPage(LIBRARY, () =>
      matching(getLibraryTexts(), ({ fileName, nodeText }) => [fileName, nodeText]).map((text, place) => ({
        ...text,
        fileName: highlightSearchedWords(keyWord, text.fileName),
        content: text.nodeText,
        showType: place % 7 === 6 ? 8 : 9,
      })),
    ),
    yxPictureDataResult: requestedPage(WORKS, () =>
      matching(
        worksVisibleTo(viewer).map(work => toWorkRow(work, viewer)),
        ({ content, userName }) => [content, userName],
      ),
    ),
  }
})
