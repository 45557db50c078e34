import { type TranscriptResults, type TranscriptTask, queryMediaTransformDataSet } from '@/api/calls/transcript'
import { ignoreFailure } from '@/utils/calls/reportFault'

/** One kind of result of a transcript, such as the summary. `data` is an empty list if the file with the result couldn't be read. */
export interface TranscriptResultEntry {
  key: string
  data: unknown
}
/** A recording and its transcript, as `TranscriptRoom` shows them. */
export interface RecordingWithTranscript {
  task?: TranscriptTask
  /** The address of the recording's sound file. */
  src?: string
  person: { headImg?: string; name?: string }
  position?: string
}

export const getTranscriptResult = <Kind extends keyof TranscriptResults>(
  entries: TranscriptResultEntry[],
  kind: Kind,
) => entries.find(({ key }) => key === kind)?.data as Partial<TranscriptResults[Kind]> | undefined

/** Loads all results of a finished transcript. A result whose file can't be read is empty; only when no file can be read, this rejects. */
export async function loadTranscriptResults({ Data }: TranscriptTask): Promise<TranscriptResultEntry[]> {
  const kinds = Object.entries(Data.Result ?? {})
  const files = await Promise.all(kinds.map(([, url]) => queryMediaTransformDataSet(url).catch(ignoreFailure)))
  const entries = kinds.map(([key], index) => ({ key, data: files[index]?.[key as keyof TranscriptResults] }))
  if (entries.length && entries.every(({ data }) => !data)) throw new Error('网络错误')
  return entries.map(({ key, data }) => ({ key, data: data ?? [] }))
}
