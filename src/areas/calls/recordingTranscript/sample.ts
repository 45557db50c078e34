import type { TranscriptTask } from '@/api/calls/transcript'

/** A finished transcript of the sandbox, as the history hands it over, without its sound. */
const folder = '/files/transcripts/meeting'
export const sampleTask: TranscriptTask = {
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
