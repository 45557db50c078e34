import type { Endpoint, Flags } from '@/api/endpoint'
import { type Signal, http } from '@/utils/calls/http'
import type { PageResult } from '@/utils/calls/request'
import { buildURL } from '@/utils/pages/buildURL'
import type { Id } from '@/utils/text/id'

export const PptStatus = { waiting: 1, running: 2, done: 3, failed: 4 } as const
/** What a PPT was made from: a document is summarised, or keeps its own text. */
export const PptSource = {
  document: 1,
  title: 2,
  documentText: 3,
  text: 4,
  /** A title whose PPT was made again, as those from texts are. */
  titleAgain: 5,
} as const
export interface PptRecord {
  id: Id
  record_name: string
  create_time: string
  /** A `PptStatus`. */
  status: number
  /** Percent. */
  progress_num: number
  pptx_url: string
  cover_img: string
  /** The document it was made from. */
  docx_url?: string
  /** A `PptSource`. */
  build_type: number
}
/** Names can stand in square brackets. */
export interface PptTemplateStyle {
  id: Id
  style: string
  /** Templates of this style. */
  count: number
}
export interface PptTemplate {
  id: Id
  /** Its picture. */
  url: string
}
/** Types 11, 13 and 14 are forbidden words. */
export interface PptTextCheckItem {
  type: number
  msg?: string
  hits?: { words?: string[] }[]
}
/** Without it the backend chooses a template. */
interface WithTemplate {
  template_id: Id | null
}
interface DocumentBuild extends WithTemplate {
  url: string
  /** Without its ending. */
  name: string
}
interface Rebuild extends WithTemplate {
  record_id: Id
}
type Rebuilt = Pick<PptRecord, 'pptx_url' | 'cover_img' | 'status'>

/** Calls that can take minutes: a refusal rejects with its words, and a `signal` stops the call. */
const define =
  (method: 'GET' | 'POST') =>
  <Body extends object | void = void, Data = null>(name: string): Endpoint<Body, Data> => {
    const path = `/pyapi/${name}`
    const call = (body?: object, flags: Flags = {}) => {
      const options = { signal: flags.signal as Signal | undefined }
      return method === 'GET' ? http.get(buildURL(path, body), options) : http.post(path, body, options)
    }
    return Object.assign(call, { method, path }) as unknown as Endpoint<Body, Data>
  }
const get = define('GET')
const post = define('POST')

// each answers the new record's id
export const buildPPT = post<DocumentBuild, Id>('pptx/start_build')
export const buildOriginPPT = post<DocumentBuild, Id>('pptx/original_text_generation')
export const buildByContent = post<WithTemplate & { content: string }, Id>('pptx/start_build_by_content')
export const createPPTTask = post<WithTemplate & { type: 1; title: string }, Id>('aippt/v2/aippt_start')

/** How many characters a document has. */
export const getDocxFontCount = post<{ url: string }, number>('word/get_docx_count')
/** Empty when the text may be used. */
export const checkContent = post<{ text: string }, PptTextCheckItem[]>('common/check_text_legitimacy')

/** Templates for documents and texts; an empty style finds all. */
export const findStyleList = get<void, PptTemplateStyle[]>('lib_group/find_all_groups')
export const findMaterialListByStyle = post<{ style: string; page: number; limit: number }, PageResult<PptTemplate>>(
  'lib_group/find_material_list_by_style',
)
/** Templates for titles; style 0 finds all. */
export const findAIDesignStyleList = get<void, PptTemplateStyle[]>('aippt/v2/get_template_styles')
export const findAIDesignMaterialListByStyle = post<
  { style_id?: number; page: number; page_size: number },
  PageResult<PptTemplate>
>('aippt/v2/get_templates')

export const getPPTLogById = get<{ id: Id }, PptRecord>('record/find_by_id')
export const getBuildPPTLogList = post<{ page: number; limit: number }, PageResult<PptRecord>>('record/page')
export const deletePPTRecord = post<{ id: Id }>('record/del_by_id')
/** The text that a record was made from. */
export const findBuildInfo = get<{ id: Id }, { origin_content: string }>('record/find_build_info')

export const repeatPPTByAIText = post<Rebuild, Rebuilt>('pptx/repeat_ai_text_generate_pptx')
export const repeatPPTByOriginText = post<Rebuild, Rebuilt>('pptx/repeat_origin_generate_pptx')
export const repeatAIDesignPPTByAIText = post<Rebuild, Rebuilt>('aippt/v2/repeat_ai_ppt')
