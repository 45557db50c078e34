import { accepted, type ApiResponse } from '@/utils/calls/request'
import { withExtension } from '@/utils/files/fileType'
import { openPage, pageUrl } from '@/utils/pages/page'
import { getFailureReason, isFinalRefusal } from '@/utils/text/refusals'
import {
  type PptRecord,
  PptSource,
  PptStatus,
  type PptTemplate,
  type PptTextCheckItem,
  findAIDesignMaterialListByStyle,
  findAIDesignStyleList,
  findMaterialListByStyle,
  findStyleList,
  repeatAIDesignPPTByAIText,
  repeatPPTByAIText,
  repeatPPTByOriginText,
} from '@/api/writing/ppt'

export const isPptFinished = ({ status }: Pick<PptRecord, 'status'>) =>
  status === PptStatus.done || status === PptStatus.failed
/**
 * Whether the PPT may still be running, by the platform's answer to `getPPTLogById`. If the platform answers that it has no such PPT, the PPT
 * was deleted.
 */
export const isPptRunning = (answer: ApiResponse<PptRecord | null>) =>
  answer.data ? !isPptFinished(answer.data) : answer.code !== 200 && !isFinalRefusal(getFailureReason(answer))

/** Returns the name of a PPT without the characters that a file name can't have. */
export const toFileName = (name = '') => name.replace(/["`#\s]/g, '')

/** Opens the page on which the user downloads a PPT or copies its link. */
export const openPptDownload = ({ pptx_url: url, record_name }: PptRecord) =>
  openPage(
    pageUrl('/pages_AIAid/commonDownLoadPage/commonDownLoadPage', {
      url,
      fileName: withExtension(toFileName(record_name), url),
    }),
  )

const STATES: Record<number, { text: string; colour: string }> = {
  [PptStatus.waiting]: { text: '未开始', colour: '#eeeeee' },
  [PptStatus.running]: { text: '生成中', colour: '#376FF7' },
  [PptStatus.done]: { text: '生成成功', colour: '#30E139' },
  [PptStatus.failed]: { text: '生成失败', colour: '#F54243' },
}
export const getPptStateLabel = ({ status }: Pick<PptRecord, 'status'>) => STATES[status] ?? STATES[PptStatus.waiting]!

/** Whether a record contains the text from which the PPT can be made again. Records from before March 23, 2024 don't. */
export const hasSourceText = ({ create_time }: Pick<PptRecord, 'create_time'>) =>
  new Date(String(create_time).replace(/-/g, '/')) > new Date(2024, 2, 23)

/** A PPT that is made from a title uses other templates (`design`) than one that is made from a text (`library`). */
export type TemplateFamily = 'design' | 'library'
export const templateFamilyOf = ({ build_type }: Pick<PptRecord, 'build_type'>): TemplateFamily =>
  build_type === PptSource.title ? 'design' : 'library'

const REBUILDS: Record<number, typeof repeatPPTByAIText> = {
  [PptSource.document]: repeatPPTByAIText,
  [PptSource.title]: repeatAIDesignPPTByAIText,
  [PptSource.documentText]: repeatPPTByOriginText,
  [PptSource.text]: repeatPPTByAIText,
  [PptSource.titleAgain]: repeatPPTByAIText,
}
/** Returns the request that makes a PPT again with another template; undefined for kinds of PPTs that can't be made again. */
export const getPptRebuildRequest = ({ build_type }: Pick<PptRecord, 'build_type'>) => REBUILDS[build_type]

/** A style of PPT templates. `style` is the text of its chip, `value` its name on the backend. */
export interface PptTemplateStyleOption {
  id: string | number
  style: string
  value: string
  count: number
}
/** The user's choice of a PPT template. When `templateId` is null, the backend chooses the template. */
export interface PptTemplateChoice {
  style: PptTemplateStyleOption | null
  templateId: PptTemplate['id'] | null
  template?: PptTemplate
}
export async function loadPptTemplateStyles(family: TemplateFamily): Promise<PptTemplateStyleOption[]> {
  const found = await accepted(family === 'design' ? findAIDesignStyleList() : findStyleList())
  const styles = (found ?? []).filter(({ style }) => style)
  return [
    { id: '', style: '全部', value: '', count: styles.reduce((sum, { count }) => sum + (Number(count) || 0), 0) },
    ...styles.map(({ id, style, count }) => ({ id, style: style.replace(/[[\]]/g, ''), value: style, count })),
  ]
}
export const loadPptTemplates = (
  family: TemplateFamily,
  page: number,
  limit: number,
  style?: PptTemplateStyleOption,
) =>
  family === 'design'
    ? findAIDesignMaterialListByStyle({ ...(style && { style_id: Number(style.id) }), page, page_size: limit })
    : findMaterialListByStyle({ style: style?.value ?? '', page, limit })

const FORBIDDEN = [11, 13, 14]
const wordsOf = ({ hits }: PptTextCheckItem) => (hits ?? []).map(({ words }) => (words ?? []).join())
/**
 * Returns a warning for the user about a text that has not passed the platform's check. It lists the forbidden words first, then the other
 * problems.
 */
export function describeTextCheckProblems(items: PptTextCheckItem[]) {
  const isForbidden = ({ type }: PptTextCheckItem) => FORBIDDEN.includes(type)
  const forbidden = items.filter(isForbidden).flatMap(wordsOf).filter(Boolean).join('\n')
  const others = items
    .filter(item => !isForbidden(item))
    .map(item => {
      const words = wordsOf(item).join('')
      return `${item.msg ? item.msg + (words && ': ') : ''} ${words}`
    })
    .join('\n')
  return forbidden ? `系统违禁词：${forbidden}\n ${others}` : others
}
