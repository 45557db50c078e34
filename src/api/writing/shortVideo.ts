import { videos } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

export interface VideoTaskForm {
  /** Ids of the materials, in the order chosen. */
  adMaterials: Id[]
  videoMaterials: Id[]
  title: string
  adContent: string
  /** What the video says. */
  videoContent: string
  language: string
  voice: string
  /** 0 to 100. */
  volume: number
  /** Milliseconds between sentences. */
  silence: number
  style: string
  /** 0 to 2. */
  styledegree: number
  /** Whom the voice imitates. */
  role: string
  rate: string
  pitch: string
  musicVolume: number
}
export const MaterialType = { clip: 1, picture: 3 } as const
export type MaterialType = (typeof MaterialType)[keyof typeof MaterialType]
export interface VideoMaterial {
  id: Id
  url: string
  /** A `MaterialType`. */
  fileType: number
}
export interface HotSource {
  id: Id
  sourceName: string
}
export interface HotTopic {
  title: string
}
export interface SpeechVoice {
  voice: string
  name: string
  speechVoiceRoles?: { role: string; description: string }[] | null
  speechVoiceStyles?: { style: string; description: string }[] | null
}
export interface SpeechLanguage {
  locale: string
  language: string
  speechVoices: SpeechVoice[] | null
}

export const createTask = videos.post<VideoTaskForm>('video/createTask')
/** Answers a sample of the chosen voice. */
export const createTestAudio = videos.post<VideoTaskForm, string>('speech/createTestAudio')
export const getSpeakList = videos.get<void, SpeechLanguage[]>('speech/getSpeakList')
export const source = videos.get<void, HotSource[]>('hot/source')
export const hot = videos.get<{ source: Id }, HotTopic[]>('hot/list')
/** Writes what a video about this could say. */
export const hotspot = videos.post<{ title: string }, string>('text/hotspot')
export const diskFiles = videos.post<PageQuery & { fileType: MaterialType }, PageResult<VideoMaterial>>('disk/files')
export const quickUpload = videos.post<{ files: { ossUrl: string; fileName: string }[]; parentId: 0 }>(
  'disk/quickUpload',
)
