// The choices that users have for a painting: themes, models, sizes and styles.
import * as calls from '@/api/studio/painting'
import { sameId, type Id } from '@/utils/text/id'
import {
  answer,
  answerPage,
  allowVisitors,
  answerPublicly,
  Refusal,
  type RequestSender,
  matchesSearch,
} from '../answers'
import { paintingPathsFor } from '../works/works'
import { pointsBalanceOf, spendPoints } from './credits'
import { createSandboxData } from '../sandboxData'

const themeNames: Record<string, string[]> = {
  国风: ['水墨山水', '工笔花鸟', '古代仕女', '敦煌飞天'],
  插画: ['治愈风景', '童话绘本', '扁平插画', '等距城市'],
  电商: ['商品主图', '节日海报', '包装背景'],
  头像: ['二次元头像', '复古肖像', '宠物肖像'],
  家居: ['客厅设计', '新中式庭院'],
  节气: ['立春', '谷雨', '冬至'],
}
export const themeCategories = Object.keys(themeNames).map((title, index) => ({ id: index + 1, title }))
export const themes = themeCategories.flatMap(({ id: pid, title: parent }) =>
  themeNames[parent]!.map((title, index) => ({
    id: pid * 10 + index + 1,
    pid,
    title,
    content: `${parent}风格的${title}，一句话就能画出来`,
    coverImg: paintingPathsFor(title, pid * 10 + index)[0]!,
    useNumber: 12800 - pid * 900 - index * 310,
  })),
)
/** `used` contains the themes that each user has chosen for his last works, the latest first. */
const state = createSandboxData(() => ({ themes, used: { 1002: [12, 13] } as Record<Id, Id[]> }))
/** Remembers the two themes that a user has chosen last. */
export const rememberTheme = (userId: Id, id: Id) =>
  void (state.used[userId] = [id, ...(state.used[userId] ?? []).filter(other => !sameId(other, id))].slice(0, 2))
const commonOf = (userId: Id) =>
  (state.used[userId] ?? []).flatMap(id => state.themes.filter(theme => sameId(theme.id, id)))
export const findThemes = (search = '', pid: unknown = '') =>
  state.themes.filter(theme => matchesSearch(search, theme.title, theme.content) && (!pid || sameId(theme.pid, pid)))

export const themesHomePageFor = (userId: Id) => ({
  hotTopicList: state.themes.slice(0, 4),
  commonTopicList: commonOf(userId),
  subjectList: state.themes.length ? themeCategories : [],
  hotCreativetopicList: findThemes('', 1),
})
answerPublicly(calls.getSceneSubjectList, (_, { user }) => themesHomePageFor(user.userId))
answerPublicly(calls.getSceneSubjectClass, ({ pid }) => (Number(pid) ? findThemes('', pid) : themeCategories))
answerPublicly(calls.getSubjectType, () => themeCategories)
answerPublicly(calls.getSceneSonSubject, ({ search, id }) => findThemes(search, id))
answerPublicly(calls.getSceneSubjectSearch, ({ search, id }) => findThemes(search, id))
answerPublicly(calls.getMoreTopics, ({ id }) => ({ hotList: findThemes('', id).slice(0, 3), list: findThemes('', id) }))
export const getHotOrRecentThemes = ({ type }: { type: Id }, { user }: RequestSender) =>
  Number(type) === 1 ? state.themes.slice(0, 8) : commonOf(user.userId)
answerPublicly(calls.getCommonOrHotTopics, getHotOrRecentThemes)
export function getThemeWithCategory(id: unknown) {
  const theme = themes.find(one => sameId(one.id, id)) ?? themes[0]!
  return {
    sceneSubjectId: theme.id,
    sceneSubjectTitle: theme.title,
    psceneSubjectId: theme.pid,
    psceneSubjectTitle: themeCategories[theme.pid - 1]!.title,
  }
}
answerPublicly(calls.getSceneSubjectPSubject, ({ id }) => getThemeWithCategory(id))

export const paintingModels =
  '通用写实 国风水墨 日系动漫 3D卡通 油画质感 水彩手绘 赛博朋克 极简线稿 复古胶片 粘土玩偶 像素游戏 剪纸艺术 浮世绘'
    .split(' ')
    .map((title, index) => ({ id: 300 + index, title, imgPath: paintingPathsFor(title, 40 + index)[0]!.slice(1) }))
export const paintingStyles =
  '明亮 柔和 梦幻 极简 复古 写实 电影感 暖色 冷色 高对比 留白 细腻 厚涂 印象派 波普 手绘 光影 逆光 雾气 雪景 雨夜 星空 金色 黑白'
    .split(' ')
    .map((titleCn, index) => ({ id: 400 + index, titleCn }))
answerPage(calls.sceneSubjectMapSubject, () => paintingModels)
answerPage(calls.dimensionPageList, () => paintingStyles)
const size = (remark: string, explain: string) => ({ code: remark, remark, explain, img: '' })
export const PAINTING_PRICE = 2
answerPublicly(calls.getIndexData, (query, { user }) => [
  {
    screenSize: [
      size('1:1', '头像图'),
      size('4:3', '文章配图'),
      size('3:4', '社交媒体'),
      size('16:9', '电脑壁纸'),
      size('9:16', '宣传海报'),
    ],
    price: Number((query as { dataType?: number })?.dataType) ? 6 : PAINTING_PRICE,
    points: pointsBalanceOf(user.userId),
  },
])
answerPublicly(calls.dropDownSelection, () =>
  ['肖像', '广场', '景观'].map((nameCn, index) => ({ id: index + 1, nameCn })),
)
answer(calls.mjCallWord, ({ presetWordKeywordOriginal: text }, { user }) =>
  spendPoints(user.userId, 2, '智能扩写')
    ? [
        `${text}，清晨的薄雾，柔和的逆光，细腻的笔触`,
        `${text}，广角构图，层次分明，电影感色调`,
        `${text}，极简留白，淡雅配色，高清细节`,
      ]
    : new Refusal(10018, '积分不足'),
)
allowVisitors(calls.sceneSubjectMapSubject, calls.dimensionPageList)
