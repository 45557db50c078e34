// word art and short videos: their themes are those of painting, their models, sizes and prices their own
import * as video from '@/api/studio/aiVideo'
import type { PlazaWork } from '@/api/works/works'
import * as wordArt from '@/api/studio/wordArt'
import { sameId, type Id } from '@/utils/text/id'
import { answer, open, pageOf, Refusal } from '../answers'
import { spend } from './credits'
import { paint, WORD_ART_PRICE as PRICE } from './paintings'
import { classes, homeOf, matching, squareWorks, themePath, themes } from './themes'

// --- themes: one category without hot ones, one without any ---
answer(wordArt.getWordArtSceneSubjectList, (_, { user }) => homeOf(user.userId))
answer(video.getVideoSceneSubjectList, (_, { user }) => homeOf(user.userId))
answer(wordArt.getWordArtSceneSubjectSearch, ({ search, id }) => matching(search, id))
answer(video.getVideoSceneSubjectSearch, ({ search, id }) => matching(search, id))
answer(video.getVideoSceneSonSubject, ({ search, id }) => matching(search, id))
answer(video.getVideoSubjectType, () => classes)
answer(video.getVideoMoreTopics, ({ id }) => ({
  hotList: Number(id) === 2 ? [] : matching('', id).slice(0, 3),
  list: Number(id) === 3 ? [] : matching('', id),
}))
answer(video.getVideoCommonOrHotTopics, ({ type }) => matching().slice(0, Number(type) === 1 ? 8 : 2))
answer(video.getVideoSceneSubjectPSubject, ({ id }) => themePath(id))

// --- models: "free style" first, on two pages ---
const models = [
  '自由风格',
  '立体金属',
  '霓虹灯牌',
  '毛绒玩具',
  '奶油蛋糕',
  '剪纸窗花',
  '青花瓷',
  '冰雪',
  '火焰',
  '花草',
  '木刻',
  '星空',
  '积木',
  '水墨',
].map((title, index) => ({ id: 500 + index, title, imgPath: index ? `files/paintings/${index + 20}.png` : '' }))
answer(wordArt.sceneSubjectWordArtMapSubject, query => pageOf(models, query))
answer(video.sceneSubjectVideoMapSubject, query => pageOf(models.slice(0, 6), query))
answer(wordArt.getWordArtNames, () => [
  { value: 'dongfangdakai', text: '东方大楷' },
  { value: 'shuheiti', text: '数黑体' },
  { value: 'kuaileti', text: '快乐体' },
])

// --- orders ---
const isModel = (id: Id) => models.some(model => sameId(model.id, id))
answer(wordArt.generateAIArtWord, (order, { user }) => {
  if (Number(order.price) !== PRICE || !isModel(order.modelSubjectId) || (!order.imageUrl && !order.outputImageRatio))
    return new Refusal(4002, '参数错误')
  if (!spend(user.userId, PRICE, 'AI艺术字')) return new Refusal(10018, '积分不足，请充值')
  paint(user.userId, {
    kind: 'YSZ',
    paintType: 2,
    sceneSubjectId: order.sceneSubjectId,
    modelSubjectId: sameId(order.modelSubjectId, models[0]!.id) ? 0 : order.modelSubjectId,
    presetWordKeywordOriginal: order.textContent,
    imgUrl: order.imageUrl,
    modelParameterPrompt: JSON.stringify(order),
  })
  return null
})
answer(video.createUserVideoWorks, ({ videoParams, modelSubjectId, sceneSubjectId }, { user }) => {
  if (!isModel(modelSubjectId) || !videoParams.prompt) return new Refusal(4002, '参数错误')
  if (!spend(user.userId, PRICE, 'AI短视频')) return new Refusal(10018, '积分不足，请充值')
  const { prompt, aspectRatio, negativePrompt = '', mediaUrl = '', ...settings } = videoParams
  paint(user.userId, {
    kind: 'DSP',
    paintType: 5,
    sceneSubjectId,
    modelSubjectId,
    aiResponseImgUrls: '/files/clip.mp4',
    presetWordKeywordOriginal: JSON.stringify({ prompt, aspectRatio }),
    modelParameterPrompt: JSON.stringify(settings),
    negativeDescription: negativePrompt,
    imgUrl: mediaUrl,
  })
  return null
})
answer(video.createOneClickAuthoringVideo, (_, { user }) => {
  if (!spend(user.userId, 3, 'AI短视频')) return new Refusal(10018, '积分不足，请充值')
  paint(user.userId, { kind: 'DSP', paintType: 5, aiResponseImgUrls: '/files/clip.mp4' })
  return null
})

// --- works of a theme; the last one has none ---
const worksOf = (type: PlazaWork['type'], id: Id) =>
  sameId(id, themes.at(-1)!.id) ? [] : squareWorks.slice(0, 25).map(work => ({ ...work, type }))
answer(wordArt.getSceneSubjectWordArtWork, query => pageOf(worksOf(1, query.id), query))
answer(video.getVideoSceneSubjectWork, query => pageOf(worksOf(2, query.id), query))
const recommended = () => squareWorks.slice(0, 10)
answer(wordArt.getUserRecommendAIWordArtDataList, recommended)
answer(video.getUserRecommendVideoDataList, recommended)
answer(video.getGuestRecommendVideoDataPageList, recommended)

open(
  wordArt.getWordArtSceneSubjectList,
  wordArt.getWordArtSceneSubjectSearch,
  wordArt.sceneSubjectWordArtMapSubject,
  wordArt.getWordArtNames,
  wordArt.getSceneSubjectWordArtWork,
  video.getVideoSceneSubjectList,
  video.getVideoSceneSubjectSearch,
  video.getVideoSceneSonSubject,
  video.getVideoSubjectType,
  video.getVideoMoreTopics,
  video.getVideoCommonOrHotTopics,
  video.getVideoSceneSubjectPSubject,
  video.sceneSubjectVideoMapSubject,
  video.getVideoSceneSubjectWork,
  video.getGuestRecommendVideoDataPageList,
)
