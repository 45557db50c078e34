// what the platform tells its users, by kind, and all unread counts
import { findUnReadTotal, messageRead } from '@/api/basics'
import * as calls from '@/api/messages/message'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPage } from '../answers'
import { readAll, unreadChats } from './conversations'
import { push } from '../sockets'
import type { Work } from '../works/works'
import { world } from '../world'
import { ago } from '../clock'

/** The tabs of the message centre; the first three are everybody's. */
const TYPES = ['消息', '订单', '资金', '工作台', '智能客服']
const TYPE_ICONS = ['message', 'order', 'money', 'briefcase', 'assistant']
/** The first tab's notices have kinds of their own. */
const CATEGORIES = [
  { id: 11, labelId: 'system', title: '系统通知' },
  { id: 12, labelId: 'interaction', title: '互动消息' },
]

// where a notice leads
const inTeam = (page: string) => ({ openPageUrl: `/pages_potential_stores/${page}` })
const userPage = (id: Id) => `/pages_first_one/userPage/userMyhome?userId=${id}`
export const workPage = ({ id, userId, made }: Pick<Work, 'id' | 'userId' | 'made'>) =>
  made
    ? `/pages_draw/searchList/searchList?workId=${id}&lookUserId=${userId}`
    : `/pages_first_one/videoList/videoList?isManageWorks=true&id=${id}`

/** The type of those about one's work in a shop. */
export const WORK = 4
let count = 0
export const notice = (
  userId: number,
  typeId: number,
  title: string,
  content: string | [string, string][],
  hoursAgo: number,
  more: Partial<calls.NoticeMessage> = {},
): calls.NoticeMessage => {
  const body: calls.NoticeContent =
    typeof content === 'string'
      ? { string: content }
      : { array: content.map(([dataKey, dataValue]) => ({ dataKey, dataValue })) }
  return {
    id: ++count + 500,
    userId,
    typeId,
    labelId: CATEGORIES.find(({ id }) => id === typeId)?.labelId ?? '',
    title,
    img: '',
    createTime: ago(hoursAgo, 'hour'),
    content: JSON.stringify(body),
    isRead: 1,
    ...more,
  }
}
export const notices = world<{ rows: calls.NoticeMessage[] }>(() => {
  count = 0
  return {
    rows: [
      notice(1002, 11, '实名认证', '您的实名认证已通过审核', 1, { isRead: 0 }),
      notice(1002, 11, '版本更新', '新版本已发布，消息和通话更稳定了。', 50),
      notice(1002, 12, '收到新的赞', '欧阳若曦 赞了您的作品', 17, {
        openPageUrl: workPage({ id: 708, userId: 1002 }),
      }),
      notice(1002, 12, '新的关注', '顾南乔 关注了您', 90, { openPageUrl: userPage(1102) }),
      notice(1002, 3, '红包到账', '您有一个100元红包，满1000元可用。', 40),
      notice(1003, 3, '结算到账', '已完成订单的货款可以提现了。', 400, { isRead: 0 }),
      notice(1003, WORK, '待办提醒', '今天有两份合同需要交付。', 2),
      ...[1003, 1301, 1302].flatMap(userId => [
        notice(userId, WORK, '任务提醒', '任务“整理客户资料”后天到期', 3, inTeam('taskManager/taskManager?index=2')),
        notice(userId, WORK, '绩效公告', '“新员工培训资料”的绩效点数已核定', 7, inTeam('performance/performance')),
        notice(userId, WORK, '店铺公告', '每周一上午九点例会，请带上本周的案件进展', 70),
      ]),
      notice(1003, 11, '店铺认证', '您的店铺认证已通过年审。', 5, { isRead: 0 }),
    ],
  }
})

export const noticesTo = (userId: Id) => notices.rows.filter(row => sameId(row.userId, userId))
export const unread = (rows: calls.NoticeMessage[]) => rows.filter(({ isRead }) => !isRead).length
const isOfType = (typeId: Id, type: Id) =>
  sameId(typeId, type) || (Number(type) === 1 && CATEGORIES.some(({ id }) => sameId(id, typeId)))

answer(findUnReadTotal, (_, { user }) => ({
  noticeCount: unread(noticesTo(user.userId)),
  userMsgCount: unreadChats(user.userId),
}))
answer(calls.messageTypeList, ({ msgType }, { user, origin }) =>
  TYPES.slice(0, Number(msgType) === 1 ? 5 : 3).map((fullName, index) => ({
    id: index + 1,
    fullName,
    img: `${origin}/files/yx/${TYPE_ICONS[index]}_tab_un_active.png`,
    selectImg: `${origin}/files/yx/${TYPE_ICONS[index]}_tab_active.png`,
    unreadCount: unread(noticesTo(user.userId).filter(({ typeId }) => isOfType(typeId, index + 1))),
  })),
)
answer(calls.childMessageList, (_, { user }) =>
  CATEGORIES.flatMap(category => {
    const rows = noticesTo(user.userId).filter(({ typeId }) => sameId(typeId, category.id))
    const [latest] = rows
    if (!latest) return []
    const { content, createTime } = latest
    return [{ ...category, img: '', content, unreadCount: unread(rows), createTime, updateTime: createTime }]
  }),
)
answerPage(calls.messagePageList, (query, { user }) =>
  noticesTo(user.userId).filter(({ typeId }) => sameId(typeId, query.typeId)),
)
answer(messageRead, (which, { user }) => {
  for (const row of noticesTo(user.userId))
    if ('msgId' in which ? sameId(row.id, which.msgId) : row.labelId && sameId(row.labelId, which.labelId))
      row.isRead = 1
})
answer(calls.batchRead, (_, { user }) => {
  for (const row of noticesTo(user.userId)) row.isRead = 1
  readAll(user.userId)
})

/** Something happens that a user hears of. */
export function notify(
  userId: number,
  typeId: number,
  title: string,
  content: string | [string, string][],
  openPageUrl?: string,
) {
  const row = notice(userId, typeId, title, content, 0, { isRead: 0, openPageUrl })
  notices.rows.unshift(row)
  push(userId, { ...row, labelId: String(row.labelId), classType: 1 })
}

/** Whose work or page it is hears what somebody else does there. The notice leads to it, or else to whoever has done it. */
export function tellAuthor(
  by: { userId: Id; nickName: string },
  author: Id | undefined,
  title: string,
  deed: string,
  page = userPage(by.userId),
) {
  if (author && !sameId(author, by.userId)) notify(Number(author), 12, title, `${by.nickName} ${deed}`, page)
}
