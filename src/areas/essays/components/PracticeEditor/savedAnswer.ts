import { copyText } from '@/utils/phone/copyText'
import { openPage, pageUrl } from '@/utils/pages/page'
import { parseJson } from '@/utils/text/text'
import { type EssayAnswerRecord, WrittenBy } from '@/api/essays/essay'
import { copyOfAnswer, type MarkedDocument } from '@/areas/essays/services/markedText'
import { rowTime } from '@/utils/text/time'

const LONG = 60
const documentOf = ({ answers }: EssayAnswerRecord) => parseJson<MarkedDocument>(answers, { text: '' })
export const isAi = ({ answersType }: EssayAnswerRecord) => Number(answersType) === WrittenBy.platform

/** The beginning of an answer, and whether there is more. */
export function previewOf(row: EssayAnswerRecord) {
  const text = isAi(row) ? (documentOf(row).text ?? '').replace(/<[^>]*>|\s/g, '') : (row.answers ?? '')
  return { text: text.length > LONG ? `${text.slice(0, LONG)}...` : text, cut: text.length > LONG }
}
export const timeOf = (row: EssayAnswerRecord) => `${isAi(row) ? 'AI' : '自行'}作答时间：${rowTime(row.createTime)}`
export const copySaved = (row: EssayAnswerRecord) =>
  copyText(isAi(row) ? copyOfAnswer(documentOf(row)) : (row.answers ?? ''))
export const readSaved = ({ id, share, answersType }: EssayAnswerRecord) =>
  openPage(
    pageUrl('/pages_adhibition/lookAnswer/lookAnswer', {
      type: Number(answersType),
      item: JSON.stringify({ id, share }),
    }),
  )
