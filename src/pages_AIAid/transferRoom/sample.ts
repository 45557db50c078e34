import type { TranscriptTask } from '@/api/transcript'

/** A finished transcript of the sandbox, as the history hands it over. */
const folder = '/files/transcripts/meeting'
export const sampleTask: TranscriptTask = {
  Code: '0',
  Data: {
    TaskId: 'meeting',
    TaskStatus: 'COMPLETED',
    OutputMp3Path: `${folder}/sound.mp3`,
    Result: {
      Transcription: `${folder}/Transcription.json`,
      Translation: `${folder}/Translation.json`,
      Summarization: `${folder}/Summarization.json`,
      AutoChapters: `${folder}/AutoChapters.json`,
    },
  },
}
