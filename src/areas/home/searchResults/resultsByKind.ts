import { type SearchResult, SearchTab } from '@/api/home/search'
import { pageUrl } from '@/utils/pages/page'

type Result = Required<SearchResult>
/** The results of a search by kind, in the order of their sections. */
export interface ResultsByKind {
  people: Result['yxUserNetworkDataResult']
  consultations: Result['yxServiceData']
  services: Result['yxServiceData']
  apps: Result['yxAppDataResult']
  packages: Result['yxPackageData']
  documents: Result['yxSynthesizeDataResult']
  works: Result['yxPictureDataResult']
}
export type ResultKind = keyof ResultsByKind

/** The platform sends consultations and other services in one list. Consultations have this `showType`. */
const CONSULTATION = 1
/** The app shows only the documents with this `showType`. */
const DOCUMENT = 9
export const isDocument = ({ showType }: ResultsByKind['documents'][number]) => showType === DOCUMENT
export function groupByKind(result: SearchResult): ResultsByKind {
  const services = result.yxServiceData ?? []
  return {
    people: result.yxUserNetworkDataResult ?? [],
    consultations: services.filter(({ showType }) => showType === CONSULTATION),
    services: services.filter(({ showType }) => showType !== CONSULTATION),
    apps: result.yxAppDataResult ?? [],
    packages: result.yxPackageData ?? [],
    documents: result.yxSynthesizeDataResult ?? [],
    works: result.yxPictureDataResult ?? [],
  }
}
export const countRows = (found: ResultsByKind, kinds: readonly ResultKind[]) =>
  kinds.reduce((sum, kind) => sum + found[kind].length, 0)

const ALL: ResultKind[] = ['people', 'consultations', 'services', 'apps', 'packages', 'documents', 'works']
/**
 * The tabs of the results. `code` is the platform's number, which other pages use to choose a tab. `record` is the name and the key with
 * which the app reports a search to the platform.
 */
export const resultTabs: { label: string; code: number; kinds: ResultKind[]; record: [name: string, key: string] }[] = [
  { label: '全部', code: SearchTab.all, kinds: ALL, record: ['综合', 'Search-001'] },
  { label: '名片', code: SearchTab.people, kinds: ['people'], record: ['人脉', 'Search-002'] },
  { label: '服务', code: SearchTab.services, kinds: ['consultations', 'services'], record: ['服务', 'Search-003'] },
  { label: '应用', code: SearchTab.apps, kinds: ['apps'], record: ['应用', 'Search-004'] },
  { label: '资料', code: SearchTab.documents, kinds: ['packages', 'documents'], record: ['资料', 'Search-005'] },
  { label: '发现', code: SearchTab.works, kinds: ['works'], record: ['发现', 'Search-006'] },
]

/**
 * The sections of the tab 全部, which shows results of all kinds. `more` is the address of the page with all rows of that kind. `source`
 * names the kinds whose rows are counted to find out whether there are more. Sections with the same `source` show more rows together.
 */
export const resultSections: {
  title: string
  kinds: ResultKind[]
  source: ResultKind[]
  more: string
  login?: boolean
}[] = [
  {
    title: '人脉',
    kinds: ['people'],
    source: ['people'],
    more: pageUrl('/pages_first_one/lookForConnections/lookForConnections', { tabs: 1 }),
  },
  {
    title: '付费咨询',
    kinds: ['consultations'],
    source: ['consultations', 'services'],
    more: pageUrl('/pages_first_one/paidConsultationPage/paidConsultationPage'),
    login: true,
  },
  {
    title: '服务',
    kinds: ['services'],
    source: ['consultations', 'services'],
    more: pageUrl('/pages_first_one/lookForConnections/lookForConnections', { tabs: 0 }),
  },
  {
    title: '应用',
    kinds: ['apps'],
    source: ['apps'],
    more: pageUrl('/pages_first_one/application/application', { isPage: true, index: 0 }),
  },
  {
    title: '资料',
    kinds: ['packages', 'documents'],
    source: ['packages', 'documents'],
    more: pageUrl('/pages_first_one/application/application', { isPage: true, index: 1 }),
  },
  {
    title: '发现',
    kinds: ['works'],
    source: ['works'],
    more: pageUrl('/pages_first_one/AllHomeIndex/AllHomeIndex', { index: 3 }),
  },
]
