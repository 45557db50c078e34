import { pageUrl } from '@/utils/pages/page'
import type { DraftDataSource, DraftRecord, DraftTheme, DraftThemeCategory } from '@/api/writing/briefcase'
import type { Id } from '@/utils/text/id'

/** What a document draws on; without an area or a department its id is empty. */
export interface Scope {
  cityId: Id
  sectionId: Id
  dataId: DraftDataSource
}
/** What a page that drafts is opened with. */
export type DraftStartInfo = Scope & Pick<DraftTheme, 'id' | 'title' | 'boxTitle' | 'placeholder'>
/** Themes that one searches for, the hot ones, or the common ones. */
export const ThemeList = { search: 0, hot: 1, common: 2 } as const
export type DraftSearchQuery = Scope & {
  type: DraftThemeCategory
  category: (typeof ThemeList)[keyof typeof ThemeList]
}
/** `data` is JSON text: a `DraftStartInfo`, with `history` a `DraftRecord`. */
export interface DraftQuery {
  data?: string
  history?: string | boolean
}

/** The theme that is always there: a text from topic words. */
export const SUBJECT: DraftTheme = {
  id: '',
  title: '主题参阅材料',
  intro: '输入主题和身份，定制生成你的专属心得',
}
export const TOPIC = {
  boxTitle: '主题词',
  placeholder: '请输入主题词，多个主题词用顿号“、”或逗号“,”(不区分中英文)隔开',
}

/** What the user has to choose first, or an empty text. */
export function scopeProblem({ cityId, sectionId }: Scope) {
  if (cityId === '') return '请选择地区'
  return sectionId === '' ? '请选择部门' : ''
}

const FORM = '/pages_adhibition/resolutionPaper/resolutionPaper'
const TOPICS = '/pages_adhibition/articleDrafting/articleDrafting'

/** The page that drafts this theme: one with an id has a form, the others are written from topic words. */
export function themeUrl({ id, title, boxTitle, placeholder }: DraftTheme, { cityId, sectionId, dataId }: Scope) {
  const words = id ? { boxTitle, placeholder } : TOPIC
  return pageUrl(id ? FORM : TOPICS, {
    data: JSON.stringify({ cityId, sectionId, dataId, title, id: id || '', ...words } satisfies DraftStartInfo),
  })
}
/** The same document once more, beginning with what it was drafted from. */
export const againUrl = (record: DraftRecord) =>
  pageUrl(record.type >= 1 ? FORM : TOPICS, { history: true, data: JSON.stringify(record) })
