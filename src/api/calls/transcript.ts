import { market } from '@/api/services'
import { type ApiResponse, request } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** A transcription job, with the field names of the transcription service. */
export interface TranscriptTask {
  /** "0" when the transcription job exists. */
  Code?: string
  Message?: string
  Data: {
    TaskId?: string
    TaskStatus?: 'ONGOING' | 'COMPLETED' | 'FAILED'
    /** The addresses of JSON files with the results, by the kind of result. */
    Result?: Record<string, string> | null
    OutputMp3Path?: string
  }
}

export interface Transcription {
  /** The recognised paragraphs. `Start` is the time in ms at which a word begins in the recording. */
  Paragraphs?: { ParagraphId: Id; SpeakerId: Id; Words?: { Text: string; Start: number }[] }[]
}
export interface Translation {
  Paragraphs?: { ParagraphId: Id; Sentences?: { Text: string }[] }[]
}
export interface Summarization {
  ParagraphSummary?: string
  QuestionsAnsweringSummary?: { Question: string; Answer: string }[]
  ConversationalSummary?: { SpeakerId: Id; SpeakerName: string; Summary: string }[]
}
export type AutoChapters = { Start: number; Headline: string; Summary: string }[]
export interface TranscriptResults {
  Transcription: Transcription
  Translation: Translation
  Summarization: Summarization
  AutoChapters: AutoChapters
}

export const createMediaTransformTask = market.post<object, unknown>('task/create')
export const queryTransformTaskRealtimeStatus = market.get<{ taskId: Id }, TranscriptTask>(
  'tongyi/realtime/status/{taskId}',
)
export const getMeetingSummary = market.get<{ meetingId: Id }, unknown>('meeting/summary/{meetingId}')
export const refreshMeetingSummary = market.post<object, unknown>('tongyi/task/refresh')

/**
 * Loads a file with the results of a transcription. The file is on a server of the transcription service, not of the platform. So the
 * request must not contain the user's login.
 */
export const queryMediaTransformDataSet = (url: string) =>
  request({
    url: '',
    baseUrl: url,
    header: { 'content-type': 'application/x-www-form-urlencoded' },
  }) as Promise<ApiResponse & Partial<TranscriptResults>>
