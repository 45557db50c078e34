import { type SearchResult, SearchTab } from '@/api/home/search'
import { pageUrl } from '@/utils/pages/page'

type Result = Required<SearchResult>
/** What a search finds, in the order of its sections. */
export interface Found {
  people: Result['yxUserNetworkDataResult']
  consultations: Result['yxServiceData']
  services: Result['yxServiceData']
  apps: Result['yxAppDataResult']
  packages: Result['yxPackageData']
  documents: Result['yxSynthesizeDataResult']
  works: Result['yxPictureDataResult']
}
export type Kind = keyof Found

/** The `showType` of consultations among the services, and of the documents that are shown. */
const CONSULTATION = 1
const DOCUMENT = 9
export const isDocument = ({ showType }: Found['documents'][number]) => showType === DOCUMENT
export function sortResult(result: SearchResult): Found {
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
export const rowsOf = (found: Found, kinds: readonly Kind[]) => kinds.reduce((sum, kind) => sum + found[kind].length, 0)

const ALL: Kind[] = ['people', 'consultations', 'services', 'apps', 'packages', 'documents', 'works']
/** `code` names a tab on the way to the search and in its record. */
export const tabs: { label: string; code: number; kinds: Kind[]; record: [name: string, key: string] }[] = [
  { label: '全部', code: SearchTab.all, kinds: ALL, record: ['综合', 'Search-001'] },
  { label: '名片', code: SearchTab.people, kinds: ['people'], record: ['人脉', 'Search-002'] },
  { label: '服务', code: SearchTab.services, kinds: ['consultations', 'services'], record: ['服务', 'Search-003'] },
  { label: '应用', code: SearchTab.apps, kinds: ['apps'], record: ['应用', 'Search-004'] },
  { label: '资料', code: SearchTab.documents, kinds: ['packages', 'documents'], record: ['资料', 'Search-005'] },
  { label: '发现', code: SearchTab.works, kinds: ['works'], record: ['发现', 'Search-006'] },
]

/** `more`: where all of a kind are. Consultations and services grow together, as they come from one list. */
export const sections: { title: string; kinds: Kind[]; source: Kind[]; more: string; login?: boolean }[] = [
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
