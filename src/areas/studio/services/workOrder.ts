import type { TopicWithCategory, VideoParams, VideoWork, VideoWorkRequest } from '@/api/studio/aiVideo'
import { type PaintWork, STUDIO_ORDER_TYPE } from '@/api/studio/painting'
import type { WordArtOrder } from '@/api/studio/wordArt'
import { parseJson } from '@/utils/text/text'
import type { Id } from '@/utils/text/id'

type Theme = Pick<TopicWithCategory, 'sceneSubjectId' | 'psceneSubjectId'>
/**
 * The message for a user who orders a work while his picture is still uploading. Otherwise he would pay for a work without this picture.
 */
export const STILL_UPLOADING_MESSAGE = '文件正在上传中,请稍后再提交'

// --- word art ---
const LONGEST_WORDS = 6
/** Returns as much of the text as fits on a work of word art, without half an emoji at its end. */
export const shortenWordArtText = (text: string) => text.slice(0, LONGEST_WORDS).replace(/[\uD800-\uDBFF]$/, '')

export interface WordArtForm {
  /** Whether the word art is made from a picture of the words, instead of typed words. */
  byPicture: boolean
  words: string
  picture: string[]
  shapes: string
  texture: string
  reshaped: boolean
  transparent: boolean
  font: string
}
export const createEmptyWordArtForm = (): WordArtForm => ({
  byPicture: false,
  words: '',
  picture: [],
  shapes: '橄榄枝、鸽子、地球、拥抱、微笑、和平鸽、心形、烛光、降旗、双手合十',
  texture: '水墨、拼贴、手绘、水彩、纹理纸、木刻、锈迹、拓印、涂鸦、油画',
  reshaped: false,
  transparent: false,
  font: 'dongfangdakai',
})
/**
 * Returns the request for word art. `isFree` is true for the first AI model in the list: only this model uses shapes, texture and font.
 */
export function toWordArtRequest(
  form: WordArtForm,
  { isFree, model, ratio, price, theme }: { isFree: boolean; model: Id; ratio: string; price: number; theme: Theme },
): WordArtOrder {
  const prompt = `${form.shapes}|${form.texture}`
  return {
    textureStyle: form.reshaped ? 'scene' : 'material',
    outputImageRatio: form.byPicture ? '' : ratio,
    prompt: isFree && prompt !== '|' ? prompt : '',
    textContent: shortenWordArtText(form.words),
    alphaChannel: form.transparent,
    fontName: isFree ? form.font : '',
    psceneSubjectId: theme.psceneSubjectId,
    sceneSubjectId: theme.sceneSubjectId,
    imageUrl: form.byPicture ? (form.picture[0] ?? '') : '',
    modelSubjectId: model,
    actualPaymentAmount: price,
    price,
    discountAmount: 0,
    discountType: 0,
    orderType: STUDIO_ORDER_TYPE,
    rechargeAmount: price,
    rechargeMethod: 1,
  }
}
/** Returns the word-art form as the user had filled it in for an earlier work. */
export function toWordArtForm(work: PaintWork & { modelParameterPrompt?: string }): WordArtForm {
  const formerOrder = parseJson<Partial<WordArtOrder>>(work.modelParameterPrompt, {})
  const [shapes = '', texture = ''] = (formerOrder.prompt ?? '').split('|')
  const emptyForm = createEmptyWordArtForm()
  return {
    ...emptyForm,
    byPicture: !!work.imgUrl,
    words: work.presetWordKeywordOriginal ?? '',
    picture: formerOrder.imageUrl ? [formerOrder.imageUrl] : [],
    ...(Number(work.modelSubjectId) === 0 && {
      shapes,
      texture,
      reshaped: formerOrder.textureStyle !== 'material',
      font: formerOrder.fontName || emptyForm.font,
      transparent: !!formerOrder.alphaChannel,
    }),
  }
}

// --- videos ---
export const CAMERA_MOVES = {
  pan: { label: '水平', icons: ['i-lucide-arrow-left', 'i-lucide-arrow-right'] },
  tilt: { label: '垂直', icons: ['i-lucide-arrow-up', 'i-lucide-arrow-down'] },
  rotate: { label: '旋转', icons: ['i-lucide-rotate-cw', 'i-lucide-rotate-ccw'] },
  zoom: { label: '放大/缩小', icons: ['i-lucide-plus', 'i-lucide-minus'] },
} as const
export type CameraMoveKey = keyof typeof CAMERA_MOVES
export type VideoForm = Required<Omit<VideoParams, 'mediaUrl' | 'negativePrompt'>> & {
  negativePrompt: string
  picture: string[]
}
export const createEmptyVideoForm = (): VideoForm => ({
  prompt: '',
  negativePrompt: '',
  seed: '',
  picture: [],
  consistency: 12,
  aspectRatio: '16:9',
  frame: 24,
  strengthMotion: 1,
  cameraControl: Object.fromEntries(
    Object.keys(CAMERA_MOVES).map(move => [move, { value: 0, status: true }]),
  ) as VideoForm['cameraControl'],
})
/**
 * Returns the request for a video. `isFirst` is true for the first AI model in the list: all others only use the prompt and the aspect
 * ratio.
 */
export function toVideoRequest(
  { picture, ...form }: VideoForm,
  { isFirst, model, theme }: { isFirst: boolean; model: Id; theme: Theme },
): VideoWorkRequest {
  const { prompt, aspectRatio } = form
  return {
    modelSubjectId: model,
    dataType: 0,
    psceneSubjectId: theme.psceneSubjectId,
    sceneSubjectId: theme.sceneSubjectId,
    videoParams: isFirst ? { ...form, mediaUrl: picture[0] ?? '' } : { prompt, aspectRatio },
  }
}
export function toVideoForm(work: VideoWork): VideoForm {
  const { prompt = '', aspectRatio } = parseJson<Partial<VideoParams>>(work.presetWordKeywordOriginal, {})
  const empty = createEmptyVideoForm()
  return {
    ...empty,
    prompt,
    aspectRatio: aspectRatio || empty.aspectRatio,
    negativePrompt: work.negativeDescription ?? '',
    picture: work.imgUrl ? [work.imgUrl] : [],
  }
}
/**
 * Returns the setting of a camera movement after a tap on one of its two directions. A tap on the chosen direction switches the movement
 * off.
 */
export function toggleCameraDirection({ value }: { value: number }, to: 1 | 2, status: boolean) {
  return value === to ? { value: 0 as const, status: false } : { value: to, status }
}
