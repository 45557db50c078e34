// The works that users make in the AI studio. The AI needs some seconds for a work. Then the user can keep, download and publish it.
import * as aiVideoCalls from '@/api/studio/aiVideo'
import * as paintingCalls from '@/api/studio/painting'
import { getClickCreationWorkInfo, getPaintUserInfo, updateIsFirst } from '@/api/studio/wordArt'
import { omit } from 'es-toolkit'
import { sameId, type Id } from '@/utils/text/id'
import { parseJson } from '@/utils/text/text'
import { countInteractions, PERSON_TARGET_KIND } from '../interactions'
import { aiWorkVisibleTo, getFollowFlag } from '../works/aiWorks'
import { countLikesReceivedBy, worksBy } from '../works/likes'
import { blendPhotos } from '../drawings/recordPictures'
import { storeGeneratedFile } from '../library/wordFiles'
import { publishStudioWork } from '../works/originals'
import { videoPathFor, videoFields, wordArtPathsFor, AiWorkKind, paintingPathsFor, type Work } from '../works/works'
import { answerDeleteRequest, ownRows, findOwnRow } from '../ownRows'
import { answer, answerPage, answerSuccess, pageOf, Refusal, type RequestSender } from '../answers'
import { nameAndPortraitOf } from '../shopping/catalogue'
import { unpaidWorks, addPoints, spendPoints } from './credits'
import { setProgress, startAiGeneration } from '../progress'
import { paintingModels, rememberTheme, PAINTING_PRICE, paintingStyles, getThemeWithCategory, themes } from './themes'
import { createSandboxData } from '../sandboxData'
import { ago, now } from '../clock'

/** A work that a user has made in the AI studio. `kind`: TW pictures, YSZ word art, DSP videos. */
type StudioWork = paintingCalls.PaintWork &
  Pick<aiVideoCalls.VideoWork, 'modelParameterPrompt'> & {
    userId: Id
    kind: 'TW' | 'YSZ' | 'DSP'
    running?: boolean
    style?: string
    /** The photos that the user has blended into this picture. */
    photos?: string[]
  }

/** Creates a picture, a word art or a video from the user's settings. Missing settings get a default. */
const work = (userId: Id, id: number, order: Partial<StudioWork> = {}): StudioWork => {
  const theme = getThemeWithCategory(order.sceneSubjectId ?? themes[id % themes.length]!.id)
  const title = theme.sceneSubjectTitle
  const {
    kind = 'TW',
    modelSubjectId = '',
    styleId = '',
    pictureSize = '3:4',
    imgUrl = '',
    presetWordKeywordOriginal: prompt = `${title}，晨光穿过薄雾，远山层叠`,
  } = order
  const files = {
    TW: () =>
      order.photos
        ? [storeGeneratedFile('svg', blendPhotos(order.photos, pictureSize))]
        : paintingPathsFor(prompt, id, title, pictureSize),
    YSZ: () => (prompt ? wordArtPathsFor(prompt, id, pictureSize) : [imgUrl]), // word art shows the words of the user; without words, it shows the picture that he has uploaded
    DSP: () => [videoPathFor(prompt, title, pictureSize)],
  }[kind]()
  return {
    kind,
    paintType: { TW: 0, YSZ: 2, DSP: 5 }[kind],
    modelSubject: paintingModels.find(model => sameId(model.id, modelSubjectId))?.title,
    negativeDescription: '',
    type: 2,
    aiResponseImgUrls: files.join() + (kind === 'DSP' ? '' : ','),
    paintStatus: 2,
    isCollect: 0,
    createTime: now(),
    modelParameterPrompt: '',
    ...order,
    ...theme,
    id,
    userId,
    modelSubjectId,
    styleId,
    style: paintingStyles
      .filter(style => styleId.split(',').includes(String(style.id)))
      .map(({ titleCn }) => titleCn)
      .join('，'),
    pictureSize,
    imgNumber: files.length,
    imgUrl,
    mat: imgUrl,
    presetWordKeywordOriginal: prompt,
  }
}
const BLENDED = { paintType: 3, presetWordKeywordOriginal: '合成图片' }
const CHOSEN = { modelSubjectId: 301, styleId: '400,402', negativeDescription: '文字，水印' }
const video = (userId: Id, id: number) =>
  work(userId, id, {
    kind: 'DSP',
    pictureSize: '16:9',
    imgUrl: paintingPathsFor('海浪拍打礁石', id)[0],
    presetWordKeywordOriginal: JSON.stringify({ prompt: '海浪拍打礁石，镜头缓缓拉远', aspectRatio: '16:9' }),
    modelParameterPrompt: JSON.stringify({
      frame: 24,
      consistency: 15,
      strengthMotion: 2,
      seed: '20261',
      cameraControl: { pan: { value: 1 }, tilt: { value: 0 }, rotate: { value: 0 }, zoom: { value: 2 } },
    }),
  })

let count = 8001
/** Sample descriptions of uploaded pictures, in Chinese and in English. The sandbox can't recognise what a picture shows. */
const descriptions = [
  ['远山如黛，晨雾在山谷间流动', 'Distant blue hills, morning mist in the valley'],
  ['灯塔立在礁石上，晚霞映红了大海', 'A lighthouse on the rocks, a red sunset'],
  ['花开满枝，一只小鸟停在枝头', 'A branch in full bloom, a small bird on it'],
] as const
function promptRecord(id: number, daysAgo = 0): paintingCalls.LexiconRecord {
  const [text, original] = descriptions[id % descriptions.length]!
  return {
    id,
    uploadImgUrl: paintingPathsFor(text, id)[0]!,
    createTime: ago(daysAgo),
    responsePromptCn: [text, `${text}，极简构图`],
    promptOriginal: [original, `${original}, minimal composition`],
  }
}
const studio = createSandboxData<{ works: StudioWork[]; prompts: (paintingCalls.LexiconRecord & { userId: Id })[] }>(
  () => {
    count = 8001
    const works = Array.from({ length: 14 }, (_, index) =>
      work(1002, count++, {
        ...CHOSEN,
        type: 1 + (index % 3),
        ...(index === 3
          ? { paintStatus: 3, statusText: '描述中含有不支持的内容' }
          : { isCollect: index % 5 === 1 ? 1 : 0 }),
      }),
    )
    works.push(
      work(1002, count++, { kind: 'YSZ', presetWordKeywordOriginal: '好运来' }),
      video(1002, count++),
      { ...video(1002, count++), imgUrl: '' }, // a video that was made without a picture
      work(1002, count++, { running: true }),
      work(1002, count++, BLENDED),
    )
    return { works, prompts: [901, 902, 903].map((id, index) => ({ userId: 1002, ...promptRecord(id, index) })) }
  },
)
const worksOf = (userId: Id) => ownRows(studio.works, { userId })
const GONE = new Refusal(4001, '作品不存在')

/** Starts to make a new work. It is finished after some seconds. Then it is the first work in the user's list. */
export function startStudioWork(userId: Id, more: Partial<StudioWork> = {}, seconds?: number) {
  const newWork = work(userId, count++, { running: true, ...more })
  studio.works.unshift(newWork)
  rememberTheme(userId, newWork.sceneSubjectId)
  startAiGeneration(progressAddress(newWork), () => finish(newWork), seconds)
  return { id: newWork.id, imgNumber: newWork.imgNumber }
}
/** Returns the last part of the address at which the app receives the progress of a work. */
const progressAddress = ({ kind, id }: StudioWork) => `${kind === 'DSP' ? 'VIDEO' : ''}${id}`
function finish(studioWork: StudioWork) {
  studioWork.running = false
  return { imageUrl: studioWork.aiResponseImgUrls.split(',')[0] }
}
/** Finishes all works that are still being painted. */
export const finishPaintings = () =>
  studio.works
    .filter(({ running }) => running)
    .forEach(studioWork => setProgress(progressAddress(studioWork), 100, finish(studioWork)))

const listOf = (userId: Id, query: { page: number; limit: number; isCollect?: 1; type?: string }) => {
  const works = worksOf(userId).filter(({ kind, isCollect }) =>
    query.isCollect ? isCollect : query.type ? kind === query.type : kind !== 'DSP',
  )
  const list = works.filter(({ running }) => running && !query.isCollect)
  return {
    list: list.map(({ id }) => ({ id })),
    ...pageOf(
      works.filter(({ running }) => !running),
      query,
    ),
    predictTime: list.length ? 3 : 0,
  }
}
answer(paintingCalls.minePaintPageList, (query, { user }) => listOf(user.userId, query))
answer(aiVideoCalls.mineVideoPageList, (query, { user }) => listOf(user.userId, query) as never)
const detail = ({ id }: { id: Id }, { user }: RequestSender) => {
  const work = findOwnRow(studio.works, id, user)
  return work ? { ...work, nickName: user.nickName } : GONE
}
answer(paintingCalls.getPaintById, detail)
answer(aiVideoCalls.getVideoById, detail as never)
const collect = ({ id }: { id: Id }, { user }: RequestSender) => {
  const work = findOwnRow(studio.works, id, user)
  if (!work) return GONE
  work.isCollect = work.isCollect ? 0 : 1
  return null
}
answer(paintingCalls.myPaintCollect, collect)
answer(aiVideoCalls.myVideoCollect, collect)
const remove =
  (onlyVideos: boolean) =>
  ({ ids }: { ids: string }, { user }: RequestSender) => {
    const removed = worksOf(user.userId).filter(
      ({ id, kind }) => ids.split(',').includes(String(id)) && (kind === 'DSP') === onlyVideos,
    )
    studio.works = studio.works.filter(work => !removed.includes(work))
    return removed.length > 0
  }
answer(paintingCalls.deleteMyPaintBatch, remove(false))
answer(aiVideoCalls.deleteMyVideoBatch, remove(true))
const urlAt = (urls: string | undefined, number: number) => urls?.split(',')[Number(number) - 1] ?? null
answer(paintingCalls.downloadForPainting, ({ paintingId, paintingPicIndex }, { user }) =>
  urlAt(findOwnRow(studio.works, paintingId, user)?.aiResponseImgUrls, paintingPicIndex),
)
answer(paintingCalls.downloadWork, ({ workId, workPicIndex }, caller) =>
  urlAt(findWorkToRemake(workId, caller)?.images.join(), workPicIndex),
)

answer(paintingCalls.createUserPaintingWorks, (order, { user }) =>
  spendPoints(user.userId, PAINTING_PRICE, 'AI绘画')
    ? startStudioWork(user.userId, order)
    : new Refusal(10018, '积分不足，请充值'),
)
answer(paintingCalls.paintingMixedlmage, ({ sceneSubjectId, imgUrl: photos, id }, { user }) => {
  if (!spendPoints(user.userId, 5, '合成图片')) return new Refusal(10018, '积分不足，请充值')
  const pictureSize = ['1:1', '16:9', '3:4'][Number(id) - 1] // the formats that the user can choose: a portrait, a business card or a post
  startStudioWork(user.userId, { sceneSubjectId, photos, pictureSize, ...BLENDED })
})
answerPage(paintingCalls.paintingMixedImageHistory, (_, { user }) =>
  worksOf(user.userId)
    .filter(({ paintType, running }) => paintType === 3 && !running)
    .map(({ id, aiResponseImgUrls, presetWordKeywordOriginal }) => ({
      id,
      responseImg: aiResponseImgUrls,
      wordKeyword: presetWordKeywordOriginal,
    })),
)

// --- making a work like another one (画同款) ---
export const WORD_ART_PRICE = 6
/** The studio's codes for pictures, word art and videos. Published works have the numbers 0, 1 and 2 instead, in the same order. */
const kinds = ['TW', 'YSZ', 'DSP'] as const
/** Returns the fields that a work gets when it is published. */
function publishedFields(studioWork: StudioWork) {
  const { kind, aiResponseImgUrls: urls, sceneSubjectId: theme, presetWordKeywordOriginal: promptText } = studioWork
  const isVideo = kind === 'DSP'
  const prompt = isVideo ? parseJson(promptText, { prompt: '' }).prompt : promptText // for a video, this text is JSON with the prompt and other settings
  const media: Pick<Work, 'images' | 'video'> = isVideo
    ? videoFields(urls)
    : { images: urls.split(',').filter(Boolean) }
  const order = omit(studioWork, [
    'aiResponseImgUrls',
    'createTime',
    'isCollect',
    'running',
    'paintStatus',
    'statusText',
  ])
  return { ...media, made: { kind: kinds.indexOf(kind) as Required<Work>['made']['kind'], theme, prompt, order } }
}
/** Finds a work that the user has made or can see. `order` contains the settings with which he can make a similar work. */
export function findWorkToRemake(id: Id, { user }: RequestSender) {
  const ownWork = findOwnRow(studio.works, id, user)
  const work = ownWork ? { id: ownWork.id, ...publishedFields(ownWork) } : aiWorkVisibleTo(user.userId, id)
  if (!work) return
  const { theme: sceneSubjectId, prompt, kind, order } = work.made
  const presetWordKeywordOriginal = kind === AiWorkKind.video ? JSON.stringify({ prompt }) : prompt
  const sample = { kind: kinds[kind], sceneSubjectId, presetWordKeywordOriginal }
  return { ...work, order: (order ?? sample) as Partial<StudioWork> }
}
/** Starts a new work that is similar to the work `id`. If another user has published the work `id`, its author gets `BONUS` points. */
export function makeSimilarWork(id: Id, caller: RequestSender, more: Partial<StudioWork> = {}) {
  const { user } = caller
  const published = aiWorkVisibleTo(user.userId, id)
  if (published) published.remakes++
  if (published && !sameId(published.userId, user.userId)) addPoints(published.userId, BONUS, '作品被画同款')
  startStudioWork(user.userId, { ...findWorkToRemake(id, caller)?.order, ...more })
}
const BONUS = 1
answer(getClickCreationWorkInfo, ({ id }, caller) => {
  const source = findWorkToRemake(id, caller)
  return source
    ? {
        workVO: { id: source.id, img: source.images.join(), videoUrl: source.video },
        bonusPoints: BONUS,
        totalPoints: source.made.kind === AiWorkKind.wordArt ? WORD_ART_PRICE : 3,
      }
    : (GONE as never)
})
answer(getPaintUserInfo, ({ userId }, { user }) => ({
  ...nameAndPortraitOf(userId),
  workTotal: worksBy(userId, user.userId).length,
  praised: countLikesReceivedBy(userId),
  vermicelli: countInteractions('follow', PERSON_TARGET_KIND, userId),
  attention: getFollowFlag(user.userId, userId),
  isFirst: 1,
}))
let nextBill = 60001
answer(paintingCalls.createOneClickAuthoringPaint, ({ id }, caller) => {
  const source = findWorkToRemake(id, caller)
  if (!source) return GONE
  // for word art, the app gets the settings of the original, and sends them back as a new order
  if (source.made.kind === AiWorkKind.wordArt) {
    const order = {
      textureStyle: 'material',
      outputImageRatio: '1280x1280',
      prompt: '',
      textContent: source.made.prompt,
      alphaChannel: false,
      fontName: 'dongfangdakai',
      sceneSubjectId: source.made.theme,
      psceneSubjectId: 1,
      modelSubjectId: 500,
      imageUrl: '',
      price: WORD_ART_PRICE,
      ...parseJson<object>(source.order.modelParameterPrompt, {}),
      source: source.id, // the app sends the id of the original back with the new order
    }
    return { data: { data: JSON.stringify(order) } }
  }
  const orderId = nextBill++
  unpaidWorks.open.set(String(orderId), { points: 3, start: () => makeSimilarWork(id, caller) })
  return { orderId, orderNo: `PT${orderId}` }
})
answerSuccess(updateIsFirst)

// --- descriptions of uploaded pictures, which users can use as prompts (图生词) ---
answer(paintingCalls.paintingLexicon, ({ imgUrl }, { user }) => {
  if (!spendPoints(user.userId, PAINTING_PRICE, '图生词')) return new Refusal(10018, '积分不足，请充值')
  const record = { ...promptRecord(count++), userId: user.userId, uploadImgUrl: imgUrl }
  startAiGeneration(`LE${record.id}`, () => {
    studio.prompts.unshift(record)
    return { transList: record.responsePromptCn, prompts: record.promptOriginal }
  })
  return { id: record.id }
})
answerPage(paintingCalls.paintingLexiconHistory, (_, { user }) => ownRows(studio.prompts, user))
answer(
  paintingCalls.paintingLexiconHistoryInfo,
  ({ id }, { user }) => findOwnRow(studio.prompts, id, user) ?? new Refusal(4001, '记录不存在'),
)
answerDeleteRequest(paintingCalls.delPaintingLexiconHistory, () => studio.prompts)

// --- publishing ---
answerPage(paintingCalls.topicRecommendationPage, () =>
  ['AI绘画', '国风', '治愈系', '我的第一幅画', '壁纸', '水墨', '插画', '日落', '山海', '春天', '极简', '童话'].map(
    (name, index) => ({ topic: `#${name}`, useNumber: 9800 - index * 640 }),
  ),
)
answer(paintingCalls.getFontStyleList, () =>
  ['上图下文', '左图右文', '满图标题'].map((title, index) => ({ id: index + 1, title })),
)
answer(paintingCalls.publishWork, ({ id, description: title, topic: label, status }, { user }) => {
  const work = findOwnRow(studio.works, id, user)
  if (!work) return GONE
  publishStudioWork(user.userId, title, { label, isPrivate: !status, ...publishedFields(work) })
})
