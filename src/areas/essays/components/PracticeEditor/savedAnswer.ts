import { copyText } from '@/utils/phone/copyText'
import { openPage, pageUrl } from '@/utils/pages/page'
import { parseJson } from '@/utils/text/text'
import { type EssayAnswerRecord, EssayAnswerAuthor } from '@/api/essays/essay'
import { getAnswerAsText, type AnnotatedDocument } from '@/areas/essays/services/markedText'
import { formatRowTime } from '@/utils/text/time'

const PREVIEW_LENGTH = 60
const documentOf = ({ answers }: EssayAnswerRecord) => parseJson<AnnotatedDocument>(answers, { text: '' })
export const isAiAnswer = ({ answersType }: EssayAnswerRecord) => Number(answersType) === EssayAnswerAuthor.platform

/** Returns the beginning of a saved answer. `cut` is true if the answer is longer than this beginning. */
export function getSavedAnswerPreview(row: EssayAnswerRecord) {
  const text = isAiAnswer(row) ? (documentOf(row).text ?? '').replace(/<[^>]*>|\s/g, '') : (row.answers ?? '')
  return {
    text: text.length > PREVIEW_LENGTH ? `${text.slice(0, PREVIEW_LENGTH)}...` : text,
    cut: text.length > PREVIEW_LENGTH,
  }
}
export const formatAnswerTime = (row: EssayAnswerRecord) =>
  `${isAiAnswer(row) ? 'AI' : '自行'}作答时间：${formatRowTime(row.createTime)}`
export const copySavedAnswer = (row: EssayAnswerRecord) =>
  copyText(isAiAnswer(row) ? getAnswerAsText(documentOf(row)) : (row.answers ?? ''))
export const openSavedAnswer = ({ id, share, answersType }: EssayAnswerRecord) =>
  openPage(
    pageUrl('/pages_adhibition/lookAnswer/lookAnswer', {
      type: Number(answersType),
      item: JSON.stringify({ id, share }),
    }),
  )
