import { parseJson } from '@/utils/text/text'

export interface RealtimeEvent {
  /** "SentenceEnd", "ResultTranslated"; others say nothing to the page. */
  name: string
  header?: { message_id?: string; source_message_id?: string }
  transSentenceText?: string
  payload?: { translate_result?: { text: string }[] }
}
export type LiveFrame =
  | { kind: 'event'; event: RealtimeEvent }
  /** The recording is stored under this id, which has more digits than a number holds. */
  | { kind: 'stored'; id: string }
  | { kind: 'refused' | 'created' | 'other' }

/** What the transcription service says. An event comes first: people may speak any of the words that mark the others. */
export function readLive(text: string): LiveFrame {
  const event = parseJson<Partial<RealtimeEvent>>(text, {})
  if (event.name) return { kind: 'event', event: event as RealtimeEvent }
  if (/^\s*\d+\s*$/.test(text)) return { kind: 'stored', id: text.trim() }
  if (text.includes('ERROR')) return { kind: 'refused' }
  return { kind: text.includes('任务创建成功') ? 'created' : 'other' }
}
