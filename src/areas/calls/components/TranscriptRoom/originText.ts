import { resultOf, type TranscriptResultEntry } from './transcript'
import { clockText } from '@/utils/text/time'

const join = (parts?: { Text: string }[]) => (parts ?? []).map(({ Text }) => Text).join('')

/** A transcript by paragraphs, each with its translation where there is one. */
export function originText(entries: TranscriptResultEntry[]) {
  const translated = new Map(
    (resultOf(entries, 'Translation')?.Paragraphs ?? [])
      .map(({ ParagraphId, Sentences }) => [String(ParagraphId), join(Sentences)] as const)
      .reverse(), // the first of two with one id counts
  )
  return (resultOf(entries, 'Transcription')?.Paragraphs ?? []).map(({ ParagraphId, SpeakerId, Words }) => ({
    ParagraphId,
    SpeakerId,
    originText: join(Words),
    transferText: translated.get(String(ParagraphId)) ?? '',
    useTime: clockText((Words?.[0]?.Start ?? 0) / 1000, 'hourless'),
  }))
}
