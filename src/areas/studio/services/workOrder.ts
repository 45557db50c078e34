import type { TopicTitles, VideoParams, VideoWork, VideoWorkRequest } from '@/api/studio/aiVideo'
import { type PaintWork, STUDIO_ORDER } from '@/api/studio/painting'
import type { WordArtOrder } from '@/api/studio/wordArt'
import { parseJson } from '@/utils/text/text'
import type { Id } from '@/utils/text/id'

type Theme = Pick<TopicTitles, 'sceneSubjectId' | 'psceneSubjectId'>
/** Said while a picture is being stored: a work that started now would cost points and lack the picture. */
export const UPLOADING = '文件正在上传中,请稍后再提交'

// --- word art ---
const MOST = 6
/** As much of the text as fits on the work, without half an emoji at its end. */
export const cutWords = (text: string) => text.slice(0, MOST).replace(/[\uD800-\uDBFF]$/, '')

export interface FontForm {
  /** Made from a picture of the words. */
  byPicture: boolean
  words: string
  picture: string[]
  shapes: string
  texture: string
  reshaped: boolean
  transparent: boolean
  font: string
}
export const emptyFontForm = (): FontForm => ({
  byPicture: false,
  words: '',
  picture: [],
  shapes: '橄榄枝、鸽子、地球、拥抱、微笑、和平鸽、心形、烛光、降旗、双手合十',
  texture: '水墨、拼贴、手绘、水彩、纹理纸、木刻、锈迹、拓印、涂鸦、油画',
  reshaped: false,
  transparent: false,
  font: 'dongfangdakai',
})
/** `isFree`: the first model theme, which takes shapes, texture and font. */
export function fontOrder(
  form: FontForm,
  { isFree, model, ratio, price, theme }: { isFree: boolean; model: Id; ratio: string; price: number; theme: Theme },
): WordArtOrder {
  const prompt = `${form.shapes}|${form.texture}`
  return {
    textureStyle: form.reshaped ? 'scene' : 'material',
    outputImageRatio: form.byPicture ? '' : ratio,
    prompt: isFree && prompt !== '|' ? prompt : '',
    textContent: cutWords(form.words),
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
    orderType: STUDIO_ORDER,
    rechargeAmount: price,
    rechargeMethod: 1,
  }
}
/** What a former work was made from. */
export function fontFormOf(work: PaintWork & { modelParameterPrompt?: string }): FontForm {
  const made = parseJson<Partial<WordArtOrder>>(work.modelParameterPrompt, {})
  const [shapes = '', texture = ''] = (made.prompt ?? '').split('|')
  const former = emptyFontForm()
  return {
    ...former,
    byPicture: !!work.imgUrl,
    words: work.presetWordKeywordOriginal ?? '',
    picture: made.imageUrl ? [made.imageUrl] : [],
    ...(Number(work.modelSubjectId) === 0 && {
      shapes,
      texture,
      reshaped: made.textureStyle !== 'material',
      font: made.fontName || former.font,
      transparent: !!made.alphaChannel,
    }),
  }
}

// --- videos ---
export const MOVES = {
  pan: { label: '水平', icons: ['i-lucide-arrow-left', 'i-lucide-arrow-right'] },
  tilt: { label: '垂直', icons: ['i-lucide-arrow-up', 'i-lucide-arrow-down'] },
  rotate: { label: '旋转', icons: ['i-lucide-rotate-cw', 'i-lucide-rotate-ccw'] },
  zoom: { label: '放大/缩小', icons: ['i-lucide-plus', 'i-lucide-minus'] },
} as const
export type Move = keyof typeof MOVES
export type VideoForm = Required<Omit<VideoParams, 'mediaUrl' | 'negativePrompt'>> & {
  negativePrompt: string
  picture: string[]
}
export const emptyVideoForm = (): VideoForm => ({
  prompt: '',
  negativePrompt: '',
  seed: '',
  picture: [],
  consistency: 12,
  aspectRatio: '16:9',
  frame: 24,
  strengthMotion: 1,
  cameraControl: Object.fromEntries(
    Object.keys(MOVES).map(move => [move, { value: 0, status: true }]),
  ) as VideoForm['cameraControl'],
})
/** `isFirst`: the first model theme, which alone takes more than a prompt and a ratio. */
export function videoRequest(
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
export function videoFormOf(work: VideoWork): VideoForm {
  const { prompt = '', aspectRatio } = parseJson<Partial<VideoParams>>(work.presetWordKeywordOriginal, {})
  const empty = emptyVideoForm()
  return {
    ...empty,
    prompt,
    aspectRatio: aspectRatio || empty.aspectRatio,
    negativePrompt: work.negativeDescription ?? '',
    picture: work.imgUrl ? [work.imgUrl] : [],
  }
}
/** A tap on the move that is set takes it back. */
export function steer({ value }: { value: number }, to: 1 | 2, status: boolean) {
  return value === to ? { value: 0 as const, status: false } : { value: to, status }
}
