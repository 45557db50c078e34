import { slides } from '@/api/services'
import type { PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

export const PptStatus = { waiting: 1, running: 2, done: 3, failed: 4 } as const
/** The source of a presentation. From a document, the AI uses either a summary (`document`) or the whole text (`documentText`). */
export const PptSource = {
  document: 1,
  title: 2,
  documentText: 3,
  text: 4,
  /** A presentation that was made again from its title. It uses the templates for documents and texts. */
  titleAgain: 5,
} as const
export interface PptRecord {
  id: Id
  record_name: string
  create_time: string
  /** The state of the presentation, one of `PptStatus`. */
  status: number
  /** The progress of making the presentation, in per cent. */
  progress_num: number
  pptx_url: string
  cover_img: string
  /** The address of the document that the presentation was made from. */
  docx_url?: string
  /** The source of the presentation, one of `PptSource`. */
  build_type: number
}
/** A style of templates for presentations. `style` is its name, which can contain square brackets. */
export interface PptTemplateStyle {
  id: Id
  style: string
  /** The number of templates in this style. */
  count: number
}
export interface PptTemplate {
  id: Id
  /** The address of the template's picture. */
  url: string
}
/** A problem that the platform has found in a text. With `type` 11, 13 or 14, `hits` contains forbidden words. */
export interface PptTextCheckItem {
  type: number
  msg?: string
  hits?: { words?: string[] }[]
}
/** The template for a new presentation. Without one, the backend chooses a template. */
interface WithTemplate {
  template_id: Id | null
}
interface DocumentBuild extends WithTemplate {
  url: string
  /** The name of the document without its extension. */
  name: string
}
interface Rebuild extends WithTemplate {
  record_id: Id
}
type Rebuilt = Pick<PptRecord, 'pptx_url' | 'cover_img' | 'status'>

/** The app waits up to ten minutes for the answer, because making a presentation takes long. */
const long = { timeout: 600000 }
const build = { ...long, changes: 'documents' } as const

/** Makes a presentation from a summary of a document. Returns the id of the new presentation. */
export const buildPPT = slides.post<DocumentBuild, Id>('pptx/start_build', build)
/** Makes a presentation with the whole text of a document. Returns the id of the new presentation. */
export const buildOriginPPT = slides.post<DocumentBuild, Id>('pptx/original_text_generation', build)
/** Makes a presentation from a text that the user has entered. Returns the id of the new presentation. */
export const buildByContent = slides.post<WithTemplate & { content: string }, Id>('pptx/start_build_by_content', build)
/** Makes a presentation from a title. Returns the id of the new presentation. */
export const createPPTTask = slides.post<WithTemplate & { type: 1; title: string }, Id>('aippt/v2/aippt_start', build)

/** Returns the number of characters in a document. */
export const getDocxFontCount = slides.post<{ url: string }, number>('word/get_docx_count')
/** Checks a text for forbidden words. Returns an empty list when the text can be used. */
export const checkContent = slides.post<{ text: string }, PptTextCheckItem[]>('common/check_text_legitimacy')

/** Returns the styles of templates for documents and texts. */
export const findStyleList = slides.get<void, PptTemplateStyle[]>('lib_group/find_all_groups')
/** Returns the templates of a style. When `style` is empty, it returns all templates. */
export const findMaterialListByStyle = slides.post<
  { style: string; page: number; limit: number },
  PageResult<PptTemplate>
>('lib_group/find_material_list_by_style')
/** Returns the styles of templates for presentations that are made from a title. */
export const findAIDesignStyleList = slides.get<void, PptTemplateStyle[]>('aippt/v2/get_template_styles')
/** Returns the templates of a style. When `style_id` is 0 or missing, it returns all templates. */
export const findAIDesignMaterialListByStyle = slides.post<
  { style_id?: number; page: number; page_size: number },
  PageResult<PptTemplate>
>('aippt/v2/get_templates')

export const getPPTLogById = slides.get<{ id: Id }, PptRecord>('record/find_by_id')
export const getBuildPPTLogList = slides.post<{ page: number; limit: number }, PageResult<PptRecord>>('record/page', {
  shows: 'documents',
})
export const deletePPTRecord = slides.post<{ id: Id }>('record/del_by_id', { changes: 'documents' })
/** Returns the text that a presentation was made from. */
export const findBuildInfo = slides.get<{ id: Id }, { origin_content: string }>('record/find_build_info')

export const repeatPPTByAIText = slides.post<Rebuild, Rebuilt>('pptx/repeat_ai_text_generate_pptx', long)
export const repeatPPTByOriginText = slides.post<Rebuild, Rebuilt>('pptx/repeat_origin_generate_pptx', long)
export const repeatAIDesignPPTByAIText = slides.post<Rebuild, Rebuilt>('aippt/v2/repeat_ai_ppt', long)
