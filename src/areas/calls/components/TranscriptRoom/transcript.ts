import { type TranscriptResults, type TranscriptTask, queryMediaTransformDataSet } from '@/api/calls/transcript'

/** One kind of result; its data is an empty list when its file could not be read. */
export interface TranscriptResultEntry {
  key: string
  data: unknown
}
/** A recording with its transcript, as a room shows it. */
export interface TranscriptSource {
  task?: TranscriptTask
  /** The sound. */
  src?: string
  person: { headImg?: string; name?: string }
  position?: string
}

export const resultOf = <Kind extends keyof TranscriptResults>(entries: TranscriptResultEntry[], kind: Kind) =>
  entries.find(({ key }) => key === kind)?.data as Partial<TranscriptResults[Kind]> | undefined

/** All results of a finished task. A part whose file is broken is left out; it fails only when all files are. */
export async function transcriptResults({ Data }: TranscriptTask): Promise<TranscriptResultEntry[]> {
  const kinds = Object.entries(Data.Result ?? {})
  const files = await Promise.all(
    kinds.map(([, url]) => queryMediaTransformDataSet(url).catch(() => ({}) as Partial<TranscriptResults>)),
  )
  const entries = kinds.map(([key], index) => ({ key, data: files[index]![key as keyof TranscriptResults] }))
  if (entries.length && entries.every(({ data }) => !data)) throw new Error('网络错误')
  return entries.map(({ key, data }) => ({ key, data: data ?? [] }))
}
