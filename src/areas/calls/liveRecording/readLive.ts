import { parseJson } from '@/utils/text/text'

export interface RealtimeEvent {
  /** The kind of event: "SentenceEnd" or "ResultTranslated". The app ignores all others. */
  name: string
  header?: { message_id?: string; source_message_id?: string }
  transSentenceText?: string
  payload?: { translate_result?: { text: string }[] }
}
export type LiveMessage =
  | { kind: 'event'; event: RealtimeEvent }
  /** The id under which the platform has stored the recording. It stays text, because it has more digits than a number can hold. */
  | { kind: 'stored'; id: string }
  | { kind: 'refused' | 'created' | 'other' }

/**
 * Reads a message of the transcription service. Events contain what people say. This text may contain the words by which the app recognises
 * the other messages, so events are checked first.
 */
export function readLiveMessage(text: string): LiveMessage {
  const event = parseJson<Partial<RealtimeEvent>>(text, {})
  if (event.name) return { kind: 'event', event: event as RealtimeEvent }
  if (/^\s*\d+\s*$/.test(text)) return { kind: 'stored', id: text.trim() }
  if (text.includes('ERROR')) return { kind: 'refused' }
  return { kind: text.includes('任务创建成功') ? 'created' : 'other' }
}
