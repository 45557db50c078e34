// The application centre: the apps that it offers, and which of them each user has subscribed to and used
import * as calls from '@/api/home/apps'
import { sum } from 'es-toolkit'
import type { Id } from '@/utils/text/id'
import { answer, type RequestSender, requireRow, answerPublicly, answerPagePublicly } from '../answers'
import type { Icon } from '../drawings/svg'
import { commentsAbout } from '../shopping/comments'
import { isLiked, countLikes } from '../works/likes'
import { createSandboxData } from '../sandboxData'

const categories = ['学习', '写作', '办公', '法律', '生活'].map((title, place) => ({ id: place + 1, title }))
/**
 * Each app has a title, an icon, a description, a category and an address. The address is a page of the app, a web page of the platform (it
 * begins with `web:`), or empty. The last columns are labels that the app centre shows, such as 热门 (popular).
 */
const apps = (
  [
    ['拍照解题', 'ScanText', '拍道题就有思路，拍张照就成文章', 1, '/pages_AIAid/photoAnswer/photoAnswer', '热门'],
    ['AI写作助手', 'PencilLine', '公文、总结、发言稿，先有一版再打磨', 2, 'web:/office/markdown', '热门', 'AI'],
    ['AI绘画', 'Palette', '一句话画出你想的画面', 5, '/pages_draw/AIDraw/AIDraw', '', 'AI'],
    ['申论批改', 'NotebookPen', '逐句批改，给出得分点', 1, '/pages_adhibition/essayModule/essayModule'],
    ['文档核校', 'SpellCheck', '上传文档，找出错字和病句', 2, '/pages_editor/textCheck/textCheck', '', '新'],
    ['AI论文', 'GraduationCap', '给一个题目，写出完整的论文', 2, '/pages_AIThesis/home/home'],
    ['会议纪要', 'Mic', '录音变成条理清楚的纪要', 3, '/pages_AIAid/audioRecord/audioRecord'],
    ['法律评估', 'Scale', '几个问题，看清胜算与成本', 4, '/pages_AIAid/evaluate/evaluate'],
    ['我的文档', 'FileText', '写文档、找模板，随时接着改', 3, '/pages_editor/home/home'],
    ['AI文档', 'FolderOpen', '本地文件、收藏文档，一处打开', 3, '/pages_editor/editWord/editWord'],
    ['文件收集', 'Inbox', '一个链接，收齐大家的材料', 3, '/pages_editor/setTerm/setTerm'],
    ['公文排版', 'TextAlignCenter', '标题、正文、落款，一键排好', 3, '/pages_AIAid/typeSetting/typeSetting'],
    ['简历助手', 'FileUser', '挑一份模板，把经历写清楚', 3, '/pages_editor/moreResume/moreResume'],
    ['合伙人计划', 'Handshake', '邀请好友，一起赚取佣金', 3, '/pages_draw/partnerProject/partnerProject'],
    ['选品中心', 'ShoppingBag', '挑选服务来推广，每单都有佣金', 3, '/pages_draw/shoping/shoping'],
    ['文档工具', 'Wrench', 'PDF、表格、扫描件，一键转换', 3, '/pages_invoice/quick_tools/quick_tools'],
    ['AI短视频', 'Clapperboard', '一句话，一条短视频', 5, '/pages_AIAid/AiVideo/AiVideo'],
    ['AI生成PPT', 'Presentation', '一份文档、一个标题，几分钟成稿', 3, '/pages_ppt/generate/new', '', '新'],
    [
      'AI公文包',
      'BriefcaseBusiness',
      '起草、润色公文，积累自己的语料',
      2,
      '/pages_adhibition/AIBriefcase/AIBriefcase',
      '',
      'AI',
    ],
    ['名片识别', 'IdCard', '拍下纸质名片，变成电子名片', 3, '/pages_adhibition/ElectronicHome/ElectronicHome'],
    ['AI艺术字', 'Type', '六个字，一种风格，一幅作品', 5, '/pages_AIfont/AIFont/AIFont'],
    ['AI短视频创作', 'Film', '选一个主题，写一句画面', 5, '/pages_video/index/index'],
    ['AIGC检测', 'ScanSearch', '看看一段文字有多少出自AI', 2, '/pages_editor/textAnalyze/textAnalyze'],
    ['营销管理', 'ChartColumn', '平台的会员、销售与佣金', 3, '/pages_marketing/administrator/index/index'],
    ['收藏中心', 'Star', '收藏过、看过的，都在这里', 5, '/pages_invoice/collectCenter/collectCenter'],
    ['下载中心', 'Download', '下载过的文档，随时再打开', 5, '/pages_invoice/userPortfolio/userPortfolio'],
    ['语音识别', 'AudioLines', '说一句话，得到文字和译文', 3, '/pages_media/soundTransfer/soundTransfer'],
    ['同店共享', 'Store', '同店成员共享的职位', 3, '/pages_invoice/moreWorks/moreWorks'],
    ['更多功能', 'LayoutGrid', '全部小工具都在这里', 5, ''],
  ] as [string, Icon, string, number, string, string?, string?][]
).map(([title, icon, brief, category, address, hotText, tagText], index) => ({
  id: title === '更多功能' ? -91 : index + 1,
  title,
  icon,
  brief,
  category,
  address,
  hotText,
  tagText,
  heat: 9800 - index * 300,
  likes: 128 - index * 4,
  subscribers: 2300 - index * 70,
}))

/** The apps that users have subscribed to, and the apps that they have used. Each entry is "user id/app id". */
const initialUsage = (seeds: string[] = []) => ({ subscribed: new Set(seeds), used: new Set(seeds) })
const centre = createSandboxData(() => ({
  apps,
  ...initialUsage(['1002/2', '1002/5', ...apps.map(({ id }) => `1003/${id}`)]),
}))
const keyOf = ({ user }: RequestSender, id: Id) => `${user.userId}/${id}`

function appOf(
  { id, title, icon, brief, address, hotText, tagText, heat, likes, subscribers }: (typeof apps)[number],
  caller: RequestSender,
): calls.CentreApp {
  const key = keyOf(caller, id)
  const comments = commentsAbout({ type: 17, target: id })
  const stars = comments.flatMap(({ star }) => star ?? [])
  return {
    id,
    title,
    brief,
    hotText,
    tagText,
    storeImgUrl: `app${Math.abs(id)}-${icon}.png`,
    hot: heat,
    rankValue: heat,
    appUrl: address.replace('web:', caller.origin),
    urlType: address.startsWith('web:') ? 1 : 0,
    subscribeId: centre.subscribed.has(key) ? 700 + Math.abs(id) : 0,
    praiseId: isLiked(caller.user.userId, 17, id) ? 1 : 0,
    isUsed: centre.used.has(key) ? 0 : 1,
    praiseCount: likes + countLikes(17, id),
    subscribeCount: subscribers + [...centre.subscribed].filter(one => one.endsWith(`/${id}`)).length,
    commentCount: comments.length,
    star: stars.length ? Number((sum(stars) / stars.length).toFixed(1)) : 5,
    description: `<p><b>${title}</b>：${brief}。</p><p>打开就能用，不用安装。结果可以保存，也可以通过名片分享给客户。</p><img src="/files/works/cover-${encodeURIComponent(title)}.jpg">`,
  }
}
/** Returns the apps for this user. The app that shows the platform's own figures is only for the platform's staff. */
const appsOf = ({ user }: RequestSender) =>
  centre.apps.filter(({ address }) => user.admin || !address.includes('administrator'))
export const appsFor = (caller: RequestSender) => appsOf(caller).map(app => appOf(app, caller))

answerPublicly(calls.getAppTypeList, () => (centre.apps.length ? categories : []))
answerPagePublicly(calls.getAppDataList, (body, caller) =>
  appsOf(caller)
    .filter(({ category }) => !Number(body.categoryId) || category === Number(body.categoryId))
    .map(app => appOf(app, caller)),
)
answerPublicly(calls.getAppDataInfo, ({ appId }, caller) =>
  appOf(requireRow(centre.apps, appId, '应用不存在', 4004), caller),
)

answer(calls.addAppUserSubscribe, ({ subscribeAppId }, caller) => {
  centre.subscribed.add(keyOf(caller, subscribeAppId))
})
answer(calls.disAppuserSubscribe, ({ subscribeAppId }, caller) => {
  centre.subscribed.delete(keyOf(caller, subscribeAppId))
})
answerPagePublicly(calls.pageUserSubscribeList, (body, caller) =>
  centre.apps.filter(({ id }) => centre.subscribed.has(`${body.userId}/${id}`)).map(app => appOf(app, caller)),
)
answer(calls.addUsedLog, ({ target }, caller) => {
  centre.used.add(keyOf(caller, target))
})
