import type { TranscriptTask } from '@/api/calls/transcript'

/**
 * A finished transcript without sound, so that the transcript page can be opened on its own in the browser and in tests. The files come
 * from the sandbox.
 */
const folder = '/files/transcripts/meeting'
export const sampleTranscriptTask: TranscriptTask = {
  Code: '0',
  Data: {
    TaskId: 'meeting',
    TaskStatus: 'COMPLETED',
    Result: {
      Transcription: `${folder}/Transcription.json`,
      Translation: `${folder}/Translation.json`,
      Summarization: `${folder}/Summarization.json`,
      AutoChapters: `${folder}/AutoChapters.json`,
    },
  },
}
