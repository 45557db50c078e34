// The works that people publish: their own photos, videos and texts, and what they have made with AI.
import type { Id } from '@/utils/text/id'
import { ago, now } from '../clock'
import { sceneFor } from '../drawings/scenes'
import { parseTable } from '../sandboxData'

/** The kinds of works that the AI makes. */
export const AiWorkKind = { picture: 0, wordArt: 1, video: 2 } as const
export interface Work {
  id: number
  userId: number
  /** The text of the work. For works of the AI it is the title. */
  content: string
  images: string[]
  video?: string
  music?: string
  /** The product that the work recommends. */
  productId?: number
  /** The topics, each after a "#". */
  label?: string
  createTime: string
  /**
   * The number of likes in the sample data. The likes of the sandbox's own users are stored elsewhere and added to it. The same is true of
   * `kept` and `views`.
   */
  likes: number
  kept: number
  views: number
  shares: number
  comments: number
  remakes: number
  /** Whether only the author can see the work. */
  isPrivate?: boolean
  /**
   * Only for works of the AI: their kind, theme and prompt. `order` contains the settings with which a user made the work. Samples have no
   * `order`.
   */
  made?: { kind: (typeof AiWorkKind)[keyof typeof AiWorkKind]; theme: Id; prompt: string; order?: object }
}

/** Creates a work that nobody has seen yet. */
export const createWork = (id: number, userId: Id, content: string, more: Partial<Work> = {}): Work => ({
  images: pictures(content, id),
  createTime: now(),
  likes: 0,
  kept: 0,
  views: 0,
  shares: 0,
  comments: 0,
  remakes: 0,
  ...more,
  id,
  userId: Number(userId),
  content,
})
const pictures = (about: string, id: number, count = 1) =>
  Array.from({ length: count }, (_, index) => `/files/works/${sceneFor(about)}-${id}-${index}.jpg`)
/** The end of a picture's file name, for a ratio such as "16:9". */
export const getRatioSuffix = (ratio: string) => ratio && `-${ratio.replace(':', 'x')}`
/** The paths of the pictures that the AI paints for a text. If the text doesn't say what to draw, the theme does. */
export const paintingPathsFor = (about: string, id: Id, theme = '', ratio = '') =>
  [0, 1].map(index => `/files/paintings/${sceneFor(about, theme)}-${id}-${index}${getRatioSuffix(ratio)}.png`)
/** The path of a word art: a picture that consists of this text. */
export const wordArtPathsFor = (text: string, id: Id, ratio = '') => [
  `/files/paintings/word-${encodeURIComponent(text)}-${id}${getRatioSuffix(ratio)}.png`,
]
/** The path of a video that fits a text or, if the text doesn't say what to show, a theme. */
export const videoPathFor = (about: string, theme = '', ratio = '3:4') =>
  `/files/clips/${sceneFor(about, theme)}${getRatioSuffix(ratio)}.mp4`
/** The fields of a work that is a video. Its cover is one of the video's pictures. */
export const videoFields = (video: string) => ({ video, images: [`${video}?frame`] })

/** The figures of a sample work. */
const sampleFigures = (hours: number, likes: number, comments: number) => ({
  createTime: ago(hours, 'hour'),
  likes,
  comments,
  kept: Math.floor(likes / 8),
  views: likes * 9 + 40,
  shares: Math.floor(likes / 16),
})

const photoWorks: [content: string, userId: number, count: number][] = [
  ['西湖边的第一场雪，拍给没来得及看的你', 1101, 3],
  ['新做的茶叶包装，绿得刚刚好', 1102, 4],
  ['一张图看懂劳动合同的五个坑', 1003, 1],
  ['开店第一百天，谢谢每一位老客户', 1004, 2],
  ['今天的早餐：燕麦、鸡蛋和一点阳光', 1106, 2],
  ['给孩子的十二个安静练习', 1103, 1],
  ['工地日记：把预算做细的那一周', 1105, 3],
  ['周末市集，我们的摊位在第三排', 1102, 5],
  ['把需求画成一张纸，会议少开一半', 1002, 2],
  ['傍晚六点的工作室', 1002, 3],
  ['访谈笔记：用户说的和做的', 1002, 1],
  ...'违约金写多少才算数 试用期的三个误会 签字之前，先看这一页 口头约定，怎样留下证据 合伙开店，先分好这几件事'
    .split(' ')
    .flatMap(title => ['上', '中', '下'].map(part => `${title}（${part}）`))
    .concat('律所的一天')
    .map((title): [string, number, number] => [title, 1003, 1]),
]
/** The texts of sample works for the discover feed, by topic. A third of these works are videos. */
const talks = parseTable(`
摄影|雨后的老街，灯刚刚亮起来|把阳光装进一只玻璃杯|凌晨四点的菜市场，比谁都热闹|同一扇窗，拍了一整年
手作|第三次烧窑，终于没有裂|一块旧木头，做成了孩子的小板凳|扎染的蓝，每一块都不一样|给奶奶织的围巾，收尾了
开店日记|今天只来了三位客人，聊得都很久。下雨天的小店有下雨天的好：水开得慢，话说得慢，连账也算得慢。谢谢你们冒雨过来，明天继续开门。|打包到晚上十点，腰酸，开心|新招牌挂上去了|一个人看店的下午
运动|晨跑第二百天|山顶的风很大，值得|教爸爸学会了自由泳|周三的羽毛球，谁也没迟到
美食|妈妈的红烧肉，终于学会了|一碗面的十五分钟|秋天就要吃栗子|失败了四次的可颂
学习|一周读完的三本书|把公式写成故事|零基础学剪辑的第十天|给初学者的配色小抄`)

/** Works of the AI, by theme: the titles of two pictures, of a video and of a word art. */
const worksByTheme = parseTable<[theme: string, kind: string, ...titles: [string, string, string, string]]>(`
11|水墨山水|云海之上|春山可望|山里的一天，从雾开始|山高水长
12|工笔花鸟|枝头的客人|花开时节|一只鸟飞过|花鸟
13|古代仕女|月下归人|等一封信|长安的早晨|佳人
14|敦煌飞天|反弹琵琶|壁画里的舞者|丝路的风|敦煌
21|治愈风景|晚风与海|远方的灯|海浪拍打礁石|晚安
22|童话绘本|森林里的面包店|雾里的小镇：清晨五点，雾从山谷里漫上来，远处的村庄只剩下几点灯火。画了三遍才留住这一刻的安静。|小镇的一天|童话
23|扁平插画|慢慢来|周末的晴天|日出|你好
24|等距城市|赛博朋克的雨夜|下班路上|霓虹灯下|未来
31|商品主图|茶叶礼盒|新杯子的第一张照片|新品亮相|新品
32|节日海报|春节海报：回家|中秋灯会|开业那天|福
33|包装背景|山茶花礼盒|茶罐的新衣裳|拆开一份礼物|良品
41|二次元头像|国风头像：青衣|同学的新头像|换一个发型|早安
42|复古肖像|外婆的旧照片|婚礼请柬上的我们|老照片动起来|囍
43|宠物肖像|猫在窗台上|三花猫的证件照|猫的午后|喵
51|客厅设计|朝南的客厅|书架围成的角落|一天的光线|家
52|新中式庭院|庭院里的月亮门|茶室一角|雨落庭院|静
61|立春|第一枝梅|风筝与柳|冰化了|立春
62|谷雨|檐下听雨|采茶的清晨|雨后的田埂|谷雨
63|冬至|第一场雪|等雪的人|雪落无声|冬至`)
const AUTHORS = [1102, 1101, 1103, 1004, 1105]
const KINDS = [AiWorkKind.picture, AiWorkKind.picture, AiWorkKind.video, AiWorkKind.wordArt]

/** Creates the works of the AI. It goes through the themes four times, and uses another title of each theme every time. */
const aiWorks = () =>
  Array.from({ length: worksByTheme.length * KINDS.length }, (_, n): Work => {
    const index = n % worksByTheme.length
    const [theme, name, ...titles] = worksByTheme[index]!
    const column = (index + Math.floor(n / worksByTheme.length)) % KINDS.length
    const [id, kind, title] = [7100 + n, KINDS[column]!, titles[column]!]
    const words = `${name}，${title.split('：')[0]}，柔和的光线，细腻的笔触`
    return createWork(id, AUTHORS[n % AUTHORS.length]!, title, {
      ...sampleFigures(5 + n * 9, 700 - n * 8, n === 1 ? 0 : n ? 3 : 50),
      remakes: 90 - n,
      images:
        kind === AiWorkKind.wordArt
          ? wordArtPathsFor(title, id)
          : paintingPathsFor(/风景|插画/.test(name) ? title : name, id),
      label: `#AI绘画 #${name}`,
      made: { kind, theme: Number(theme), prompt: kind === AiWorkKind.wordArt ? title : words },
      ...(kind === AiWorkKind.video && videoFields(videoPathFor(title, name))),
      ...(n % 3 === 0 && { music: '/files/yx/music.mp3' }),
    })
  })

export const createSampleWorks = () => [
  ...photoWorks.map(([content, userId, count], n) =>
    createWork(700 + n, userId, content, {
      ...sampleFigures(200 + n * 40, 18 + ((n * 37) % 370), n ? 1 + n : 27),
      images: pictures(content, n, count),
      ...(n === 1 && { productId: 502, label: '#包装设计#茶叶' }),
      ...(n % 3 === 0 && { label: '#生活记录' }),
    }),
  ),
  ...Array.from({ length: 24 }, (_, n) => {
    const [topic, ...texts] = talks[n % 6]!
    const content = texts[Math.floor(n / 6)]!
    const isVideo = (Math.floor(n / 6) + n) % 3 === 2
    return createWork(760 + n, 1101 + ((n * 5) % 6), content, {
      ...sampleFigures(190 - n * 7, (n * 53) % 400, n === 2 ? 12 : n % 5),
      label: `#${topic}${n % 4 ? '' : '#周末去哪儿'}`,
      images: pictures(content + topic, 30 + n, 1 + (n % 4)),
      ...(isVideo && videoFields(videoPathFor(content + topic))),
    })
  }),
  ...aiWorks(),
]
