import { copyText } from '@/utils/copyText'
import { openPage, pageUrl } from '@/utils/page'
import { parseJson } from '@/utils/text'
import type { EssayAnswerRecord } from '../../api/essay'
import { copyOfAnswer, type MarkedDocument } from '../../markedText'

const LONG = 60
const documentOf = ({ answers }: EssayAnswerRecord) => parseJson<MarkedDocument>(answers, { text: '' })
export const isAi = ({ answersType }: EssayAnswerRecord) => Number(answersType) === 1

/** The beginning of an answer, and whether there is more. */
export function previewOf(row: EssayAnswerRecord) {
  const text = isAi(row) ? (documentOf(row).text ?? '').replace(/<[^>]*>|\s/g, '') : (row.answers ?? '')
  return { text: text.length > LONG ? `${text.slice(0, LONG)}...` : text, cut: text.length > LONG }
}
export const timeOf = (row: EssayAnswerRecord) => `${isAi(row) ? 'AI' : '自行'}作答时间：${row.createTime ?? ''}`
export const copySaved = (row: EssayAnswerRecord) =>
  copyText(isAi(row) ? copyOfAnswer(documentOf(row)) : (row.answers ?? ''))
export const readSaved = ({ id, share, answersType }: EssayAnswerRecord) =>
  openPage(
    pageUrl('/pages_adhibition/lookAnswer/lookAnswer', {
      type: Number(answersType),
      item: JSON.stringify({ id, share }),
    }),
  )
