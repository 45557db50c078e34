// what one can paint: themes, models, sizes and styles
import * as calls from '@/api/studio/painting'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPage, open, openAnswer, Refusal, type Caller, says } from '../answers'
import { paintings } from '../works/works'
import { balanceOf, spend } from './credits'
import { world } from '../world'

const names: Record<string, string[]> = {
  国风: ['水墨山水', '工笔花鸟', '古代仕女', '敦煌飞天'],
  插画: ['治愈风景', '童话绘本', '扁平插画', '等距城市'],
  电商: ['商品主图', '节日海报', '包装背景'],
  头像: ['二次元头像', '复古肖像', '宠物肖像'],
  家居: ['客厅设计', '新中式庭院'],
  节气: ['立春', '谷雨', '冬至'],
}
export const classes = Object.keys(names).map((title, index) => ({ id: index + 1, title }))
export const themes = classes.flatMap(({ id: pid, title: parent }) =>
  names[parent]!.map((title, index) => ({
    id: pid * 10 + index + 1,
    pid,
    title,
    content: `${parent}风格的${title}，一句话就能画出来`,
    coverImg: paintings(title, pid * 10 + index)[0]!,
    useNumber: 12800 - pid * 900 - index * 310,
  })),
)
/** `used`: what each user has painted on, the latest first. */
const known = world(() => ({ themes, used: { 1002: [12, 13] } as Record<Id, Id[]> }))
export const noteTheme = (userId: Id, id: Id) =>
  void (known.used[userId] = [id, ...(known.used[userId] ?? []).filter(other => !sameId(other, id))].slice(0, 2))
const commonOf = (userId: Id) =>
  (known.used[userId] ?? []).flatMap(id => known.themes.filter(theme => sameId(theme.id, id)))
export const matching = (search = '', pid: unknown = '') =>
  known.themes.filter(theme => says(search, theme.title, theme.content) && (!pid || sameId(theme.pid, pid)))

export const homeOf = (userId: Id) => ({
  hotTopicList: known.themes.slice(0, 4),
  commonTopicList: commonOf(userId),
  subjectList: known.themes.length ? classes : [],
  hotCreativetopicList: matching('', 1),
})
openAnswer(calls.getSceneSubjectList, (_, { user }) => homeOf(user.userId))
openAnswer(calls.getSceneSubjectClass, ({ pid }) => (Number(pid) ? matching('', pid) : classes))
openAnswer(calls.getSubjectType, () => classes)
openAnswer(calls.getSceneSonSubject, ({ search, id }) => matching(search, id))
openAnswer(calls.getSceneSubjectSearch, ({ search, id }) => matching(search, id))
openAnswer(calls.getMoreTopics, ({ id }) => ({ hotList: matching('', id).slice(0, 3), list: matching('', id) }))
export const hotOrCommon = ({ type }: { type: Id }, { user }: Caller) =>
  Number(type) === 1 ? known.themes.slice(0, 8) : commonOf(user.userId)
openAnswer(calls.getCommonOrHotTopics, hotOrCommon)
export function themePath(id: unknown) {
  const theme = themes.find(one => sameId(one.id, id)) ?? themes[0]!
  return {
    sceneSubjectId: theme.id,
    sceneSubjectTitle: theme.title,
    psceneSubjectId: theme.pid,
    psceneSubjectTitle: classes[theme.pid - 1]!.title,
  }
}
openAnswer(calls.getSceneSubjectPSubject, ({ id }) => themePath(id))

export const models =
  '通用写实 国风水墨 日系动漫 3D卡通 油画质感 水彩手绘 赛博朋克 极简线稿 复古胶片 粘土玩偶 像素游戏 剪纸艺术 浮世绘'
    .split(' ')
    .map((title, index) => ({ id: 300 + index, title, imgPath: paintings(title, 40 + index)[0]!.slice(1) }))
export const styles =
  '明亮 柔和 梦幻 极简 复古 写实 电影感 暖色 冷色 高对比 留白 细腻 厚涂 印象派 波普 手绘 光影 逆光 雾气 雪景 雨夜 星空 金色 黑白'
    .split(' ')
    .map((titleCn, index) => ({ id: 400 + index, titleCn }))
answerPage(calls.sceneSubjectMapSubject, () => models)
answerPage(calls.dimensionPageList, () => styles)
const size = (remark: string, explain: string) => ({ code: remark, remark, explain, img: '' })
export const PRICE = 2
openAnswer(calls.getIndexData, (asked, { user }) => [
  {
    screenSize: [
      size('1:1', '头像图'),
      size('4:3', '文章配图'),
      size('3:4', '社交媒体'),
      size('16:9', '电脑壁纸'),
      size('9:16', '宣传海报'),
    ],
    price: Number((asked as { dataType?: number })?.dataType) ? 6 : PRICE,
    points: balanceOf(user.userId),
  },
])
openAnswer(calls.dropDownSelection, () => ['肖像', '广场', '景观'].map((nameCn, index) => ({ id: index + 1, nameCn })))
answer(calls.mjCallWord, ({ presetWordKeywordOriginal: text }, { user }) =>
  spend(user.userId, 2, '智能扩写')
    ? [
        `${text}，清晨的薄雾，柔和的逆光，细腻的笔触`,
        `${text}，广角构图，层次分明，电影感色调`,
        `${text}，极简留白，淡雅配色，高清细节`,
      ]
    : new Refusal(10018, '积分不足'),
)
open(calls.sceneSubjectMapSubject, calls.dimensionPageList)
