import { getTranscriptResult, type TranscriptResultEntry } from './transcript'
import { formatClock } from '@/utils/text/time'

const textOfParts = (parts?: { Text: string }[]) => (parts ?? []).map(({ Text }) => Text).join('')

/** Returns the paragraphs of a transcript, each with its translation if there is one. */
export function toParagraphs(entries: TranscriptResultEntry[]) {
  const translated = new Map(
    (getTranscriptResult(entries, 'Translation')?.Paragraphs ?? [])
      .map(({ ParagraphId, Sentences }) => [String(ParagraphId), textOfParts(Sentences)] as const)
      .reverse(), // a `Map` keeps the last of several entries with the same id: in reversed order, this is the first translation
  )
  return (getTranscriptResult(entries, 'Transcription')?.Paragraphs ?? []).map(({ ParagraphId, SpeakerId, Words }) => ({
    ParagraphId,
    SpeakerId,
    originText: textOfParts(Words),
    transferText: translated.get(String(ParagraphId)) ?? '',
    useTime: formatClock((Words?.[0]?.Start ?? 0) / 1000, 'hourless'),
  }))
}
