import { pageUrl } from '@/utils/pages/page'
import type { DraftDataSource, DraftRecord, DraftTheme, DraftThemeCategory } from '@/api/writing/briefcase'
import type { Id } from '@/utils/text/id'

/**
 * The area, the department and the kind of data on which a document is based. An empty id means that no area or no department is chosen.
 */
export interface DocumentScope {
  cityId: Id
  sectionId: Id
  dataId: DraftDataSource
}
/** The data with which a page that drafts documents is opened. */
export type DraftStartInfo = DocumentScope & Pick<DraftTheme, 'id' | 'title' | 'boxTitle' | 'placeholder'>
/** The lists of document themes: the themes that a search finds, the hot ones, and the common ones. */
export const ThemeListCategory = { search: 0, hot: 1, common: 2 } as const
export type DraftSearchQuery = DocumentScope & {
  type: DraftThemeCategory
  category: (typeof ThemeListCategory)[keyof typeof ThemeListCategory]
}
/**
 * The query of the pages that draft documents. `data` is a `DraftStartInfo` as JSON text. With `history`, `data` is a `DraftRecord`, the
 * earlier document that is drafted again.
 */
export interface DraftQuery {
  data?: string
  history?: string | boolean
}

/** The document theme that is always offered: the AI writes a text about keywords that the user enters. */
export const THEME_WITH_OWN_KEYWORDS: DraftTheme = {
  id: '',
  title: '主题参阅材料',
  intro: '输入主题和身份，定制生成你的专属心得',
}
/** The label and the hint of the field in which the user enters the keywords of a text. */
export const KEYWORD_FIELD_TEXTS = {
  boxTitle: '主题词',
  placeholder: '请输入主题词，多个主题词用顿号“、”或逗号“,”(不区分中英文)隔开',
}

/** Returns what the user still has to choose before he can draft a document; '' when nothing is missing. */
export function findScopeProblem({ cityId, sectionId }: DocumentScope) {
  if (cityId === '') return '请选择地区'
  return sectionId === '' ? '请选择部门' : ''
}

const FORM = '/pages_adhibition/resolutionPaper/resolutionPaper'
const TOPICS = '/pages_adhibition/articleDrafting/articleDrafting'

/**
 * Returns the address of the page that drafts a document with this theme. For a theme with an id, the user fills in a form. For the others,
 * he enters keywords.
 */
export function getDraftPageUrl(
  { id, title, boxTitle, placeholder }: DraftTheme,
  { cityId, sectionId, dataId }: DocumentScope,
) {
  const words = id ? { boxTitle, placeholder } : KEYWORD_FIELD_TEXTS
  return pageUrl(id ? FORM : TOPICS, {
    data: JSON.stringify({ cityId, sectionId, dataId, title, id: id || '', ...words } satisfies DraftStartInfo),
  })
}
/**
 * Returns the address of the page that drafts a document again. The page begins with the texts and choices that the user entered for the
 * earlier document.
 */
export const getRedraftPageUrl = (record: DraftRecord) =>
  pageUrl(record.type >= 1 ? FORM : TOPICS, { history: true, data: JSON.stringify(record) })
