// Word art and short videos. They have the same themes as AI paintings, but models, sizes and prices of their own.
import * as video from '@/api/studio/aiVideo'
import * as wordArt from '@/api/studio/wordArt'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPublicly, pageOf, Refusal, type RequestSender } from '../answers'
import { spendPoints } from './credits'
import { aiWorksVisibleTo, worksOnTheme, plazaRowOf } from '../works/aiWorks'
import { wordArtPathsFor, AiWorkKind } from '../works/works'
import { startStudioWork, makeSimilarWork, findWorkToRemake, WORD_ART_PRICE as PRICE } from './paintings'
import { themeCategories, themesHomePageFor, getHotOrRecentThemes, findThemes, getThemeWithCategory } from './themes'

// --- themes: one category has no popular themes, and another one has only popular themes ---
answerPublicly(wordArt.getWordArtSceneSubjectList, (_, { user }) => themesHomePageFor(user.userId))
answerPublicly(video.getVideoSceneSubjectList, (_, { user }) => themesHomePageFor(user.userId))
answerPublicly(wordArt.getWordArtSceneSubjectSearch, ({ search, id }) => findThemes(search, id))
answerPublicly(video.getVideoSceneSubjectSearch, ({ search, id }) => findThemes(search, id))
answerPublicly(video.getVideoSceneSonSubject, ({ search, id }) => findThemes(search, id))
answerPublicly(video.getVideoSubjectType, () => themeCategories)
answerPublicly(video.getVideoMoreTopics, ({ id }) => ({
  hotList: Number(id) === 2 ? [] : findThemes('', id).slice(0, 3),
  list: Number(id) === 3 ? [] : findThemes('', id),
}))
answerPublicly(video.getVideoCommonOrHotTopics, getHotOrRecentThemes)
answerPublicly(video.getVideoSceneSubjectPSubject, ({ id }) => getThemeWithCategory(id))

// --- models, which give a work its style; the first one (自由风格) leaves the style open ---
const models = '自由风格 立体金属 霓虹灯牌 毛绒玩具 奶油蛋糕 剪纸窗花 青花瓷 冰雪 火焰 花草 木刻 星空 积木 水墨'
  .split(' ')
  .map((title, index) => ({ id: 500 + index, title, imgPath: index ? wordArtPathsFor(title, index)[0]!.slice(1) : '' }))
answerPublicly(wordArt.sceneSubjectWordArtMapSubject, query => pageOf(models, query))
answerPublicly(video.sceneSubjectVideoMapSubject, query => pageOf(models.slice(0, 6), query))
answerPublicly(wordArt.getWordArtNames, () => [
  { value: 'dongfangdakai', text: '东方大楷' },
  { value: 'shuheiti', text: '数黑体' },
  { value: 'kuaileti', text: '快乐体' },
])

// --- orders for word art and videos ---
const modelOf = (id: Id) => models.find(model => sameId(model.id, id))
answer(wordArt.generateAIArtWord, (order, caller) => {
  const { user } = caller
  if (Number(order.price) !== PRICE || !modelOf(order.modelSubjectId) || (!order.imageUrl && !order.outputImageRatio))
    return new Refusal(4002, '参数错误')
  if (!spendPoints(user.userId, PRICE, 'AI艺术字')) return new Refusal(10018, '积分不足，请充值')
  const { source = 0 } = order as { source?: Id }
  makeSimilarWork(source, caller, {
    kind: 'YSZ',
    sceneSubjectId: order.sceneSubjectId,
    modelSubjectId: sameId(order.modelSubjectId, models[0]!.id) ? 0 : order.modelSubjectId,
    modelSubject: modelOf(order.modelSubjectId)!.title,
    presetWordKeywordOriginal: order.textContent,
    pictureSize: order.outputImageRatio,
    imgUrl: order.imageUrl,
    modelParameterPrompt: JSON.stringify(order),
  })
})
answer(video.createUserVideoWorks, ({ videoParams, modelSubjectId, sceneSubjectId }, { user }) => {
  if (!modelOf(modelSubjectId) || !videoParams.prompt) return new Refusal(4002, '参数错误')
  if (!spendPoints(user.userId, PRICE, 'AI短视频')) return new Refusal(10018, '积分不足，请充值')
  const { prompt, aspectRatio, negativePrompt = '', mediaUrl = '', ...settings } = videoParams
  startStudioWork(user.userId, {
    kind: 'DSP',
    sceneSubjectId,
    modelSubjectId,
    modelSubject: modelOf(modelSubjectId)!.title,
    pictureSize: aspectRatio,
    presetWordKeywordOriginal: JSON.stringify({ prompt, aspectRatio }),
    modelParameterPrompt: JSON.stringify(settings),
    negativeDescription: negativePrompt,
    imgUrl: mediaUrl,
  })
})
answer(video.createOneClickAuthoringVideo, ({ id }, caller) => {
  if (!findWorkToRemake(id, caller)) return new Refusal(4001, '作品不存在')
  if (!spendPoints(caller.user.userId, 3, 'AI短视频')) return new Refusal(10018, '积分不足，请充值')
  makeSimilarWork(id, caller)
})

// --- works of a theme, and recommended works ---
answerPublicly(wordArt.getSceneSubjectWordArtWork, (query, { user }) =>
  worksOnTheme(AiWorkKind.wordArt, query, user.userId),
)
answerPublicly(video.getVideoSceneSubjectWork, (query, { user }) => worksOnTheme(AiWorkKind.video, query, user.userId))
const recommended =
  (kind: Id) =>
  (_: unknown, { user }: RequestSender) =>
    aiWorksVisibleTo(user.userId)
      .filter(({ made }) => made.kind === kind)
      .slice(0, 10)
      .map(work => plazaRowOf(work, user.userId))
answer(wordArt.getUserRecommendAIWordArtDataList, recommended(AiWorkKind.wordArt))
answer(video.getUserRecommendVideoDataList, recommended(AiWorkKind.video))
answerPublicly(video.getGuestRecommendVideoDataPageList, recommended(AiWorkKind.video))
