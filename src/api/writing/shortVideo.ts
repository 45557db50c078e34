import { videos } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

export interface VideoTaskForm {
  /**
   * The ids of the pictures and videos for the advertising text `adContent`. `videoMaterials` contains the ids of those for the main text
   * `videoContent`.
   */
  adMaterials: Id[]
  videoMaterials: Id[]
  title: string
  adContent: string
  /** The text that the voice in the video reads. */
  videoContent: string
  language: string
  voice: string
  /** The volume of the voice, from 0 to 100. */
  volume: number
  /** The pause between two sentences in ms. */
  silence: number
  style: string
  /** How strongly the voice expresses its mood, from 0 to 2. */
  styledegree: number
  /** The person that the voice imitates. */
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
  /** Whether the file is a picture or a video: one of `MaterialType`. */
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
/** Returns the address of a sample of the chosen voice. */
export const createTestAudio = videos.post<VideoTaskForm, string>('speech/createTestAudio')
export const getSpeakList = videos.get<void, SpeechLanguage[]>('speech/getSpeakList')
export const source = videos.get<void, HotSource[]>('hot/source')
export const hot = videos.get<{ source: Id }, HotTopic[]>('hot/list')
/** Makes the AI write a text for a video with this title. */
export const hotspot = videos.post<{ title: string }, string>('text/hotspot')
export const diskFiles = videos.post<PageQuery & { fileType: MaterialType }, PageResult<VideoMaterial>>('disk/files', {
  shows: 'toolFiles',
})
export const quickUpload = videos.post<{ files: { ossUrl: string; fileName: string }[]; parentId: 0 }>(
  'disk/quickUpload',
  { changes: 'toolFiles' },
)
