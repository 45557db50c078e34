// The platform's notices to its users, and the numbers of unread messages
import { findUnReadTotal, messageRead } from '@/api/basics'
import * as calls from '@/api/messages/message'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerPage } from '../answers'
import { markAllRead, countUnreadMessages } from './conversations'
import { sendToPhones } from '../sockets'
import type { Work } from '../works/works'
import { createSandboxData } from '../sandboxData'
import { ago } from '../clock'

/** The tabs of the message centre. The last two are only for those who work in a shop. */
const TYPES = ['消息', '订单', '资金', '工作台', '智能客服']
/**
 * Matches TYPES by position: the tab list builds both icon addresses of a tab from the same index,
 * so a new tab needs an entry at the same place in both arrays.
 */
const TYPE_ICONS = ['message', 'order', 'money', 'briefcase', 'assistant']
/** The categories of notices in the first tab. */
const CATEGORIES = [
  { id: 11, labelId: 'system', title: '系统通知' },
  { id: 12, labelId: 'interaction', title: '互动消息' },
]

// these functions return the address of the page that a notice opens
const inTeam = (page: string) => ({ openPageUrl: `/pages_potential_stores/${page}` })
const userPage = (id: Id) => `/pages_first_one/userPage/userMyhome?userId=${id}`
export const addressOfWorkPage = ({ id, userId, made }: Pick<Work, 'id' | 'userId' | 'made'>) =>
  made
    ? `/pages_draw/searchList/searchList?workId=${id}&lookUserId=${userId}`
    : `/pages_first_one/videoList/videoList?isManageWorks=true&id=${id}`

/** The type of notices about the user's work in a shop. */
export const WORKPLACE_NOTICE_TYPE = 4
/**
 * Shared by the sample notices and those sent later, so that ids keep rising: the first notice
 * gets 501, the next 502.
 */
let count = 0
/**
 * Only builds the row; the caller has to put it into `notices.rows`. A notice counts as read
 * unless `more` says otherwise, because `more` is spread last and overrides the defaults.
 */
export const createNotice = (
  userId: number,
  typeId: number,
  title: string,
  content: string | [string, string][],
  hoursAgo: number,
  more: Partial<calls.NoticeMessage> = {},
): calls.NoticeMessage => {
  // Plain text becomes `{ string }`, and a list of pairs becomes `{ array }`: `[['a', 'b']]` turns
  // into `[{ dataKey: 'a', dataValue: 'b' }]`. The row holds this object as JSON text.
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
/**
 * Within a type, the sample notices of each user stand from newest to oldest. Keep that order when
 * adding samples, since the list of categories takes the first matching row as the latest.
 */
export const notices = createSandboxData<{ rows: calls.NoticeMessage[] }>(() => {
  // Restarts the ids before the sample rows are built, so that they are the same whenever this
  // function runs.
  count = 0
  return {
    rows: [
      createNotice(1002, 11, '实名认证', '您的实名认证已通过审核', 1, { isRead: 0 }),
      createNotice(1002, 11, '版本更新', '新版本已发布，消息和通话更稳定了。', 50),
      createNotice(1002, 12, '收到新的赞', '欧阳若曦 赞了您的作品', 17, {
        openPageUrl: addressOfWorkPage({ id: 708, userId: 1002 }),
      }),
      createNotice(1002, 12, '新的关注', '顾南乔 关注了您', 90, { openPageUrl: userPage(1102) }),
      createNotice(1002, 3, '红包到账', '您有一个100元红包，满1000元可用。', 40),
      createNotice(1003, 3, '结算到账', '已完成订单的货款可以提现了。', 400, { isRead: 0 }),
      createNotice(1003, WORKPLACE_NOTICE_TYPE, '待办提醒', '今天有两份合同需要交付。', 2),
      ...[1003, 1301, 1302].flatMap(userId => [
        createNotice(
          userId,
          WORKPLACE_NOTICE_TYPE,
          '任务提醒',
          '任务“整理客户资料”后天到期',
          3,
          inTeam('taskManager/taskManager?index=2'),
        ),
        createNotice(
          userId,
          WORKPLACE_NOTICE_TYPE,
          '绩效公告',
          '“新员工培训资料”的绩效点数已核定',
          7,
          inTeam('performance/performance'),
        ),
        createNotice(userId, WORKPLACE_NOTICE_TYPE, '店铺公告', '每周一上午九点例会，请带上本周的案件进展', 70),
      ]),
      createNotice(1003, 11, '店铺认证', '您的店铺认证已通过年审。', 5, { isRead: 0 }),
    ],
  }
})

/**
 * The array is new but the rows are the stored objects, so setting `isRead` on them changes the
 * stored notices.
 */
export const noticesTo = (userId: Id) => notices.rows.filter(row => sameId(row.userId, userId))
export const countUnread = (rows: calls.NoticeMessage[]) => rows.filter(({ isRead }) => !isRead).length
/**
 * The first tab also covers the categories: a notice of type 12 belongs to tab 1 as well as to
 * type 12, but not to tab 2.
 */
const isOfType = (typeId: Id, type: Id) =>
  sameId(typeId, type) || (Number(type) === 1 && CATEGORIES.some(({ id }) => sameId(id, typeId)))

answer(findUnReadTotal, (_, { user }) => ({
  noticeCount: countUnread(noticesTo(user.userId)),
  userMsgCount: countUnreadMessages(user.userId),
}))
// Tab ids are positions plus one, which makes the fourth tab equal to WORKPLACE_NOTICE_TYPE.
// Moving an entry of TYPES would therefore count other notices under it.
answer(calls.messageTypeList, ({ msgType }, { user, origin }) =>
  TYPES.slice(0, Number(msgType) === 1 ? 5 : 3).map((fullName, index) => ({
    id: index + 1,
    fullName,
    img: `${origin}/files/yx/${TYPE_ICONS[index]}_tab_un_active.png`,
    selectImg: `${origin}/files/yx/${TYPE_ICONS[index]}_tab_active.png`,
    unreadCount: countUnread(noticesTo(user.userId).filter(({ typeId }) => isOfType(typeId, index + 1))),
  })),
)
// A category in which the user has no notices is left out, because `flatMap` drops the empty
// array.
answer(calls.childMessageList, (_, { user }) =>
  CATEGORIES.flatMap(category => {
    const rows = noticesTo(user.userId).filter(({ typeId }) => sameId(typeId, category.id))
    const [latest] = rows
    if (!latest) return []
    const { content, createTime } = latest
    return [{ ...category, img: '', content, unreadCount: countUnread(rows), createTime, updateTime: createTime }]
  }),
)
// Compares the exact type, unlike the tab counts: a query for type 11 returns only the system
// notices.
answerPage(calls.messagePageList, (query, { user }) =>
  noticesTo(user.userId).filter(({ typeId }) => sameId(typeId, query.typeId)),
)
answer(messageRead, (which, { user }) => {
  // A request with `msgId` marks one notice, any other a whole category. Rows without a label are
  // skipped, so notices outside the categories can't match by label.
  for (const row of noticesTo(user.userId))
    if ('msgId' in which ? sameId(row.id, which.msgId) : row.labelId && sameId(row.labelId, which.labelId))
      row.isRead = 1
})
// The unread total adds up notices and conversations, so both have to be marked here.
answer(calls.batchRead, (_, { user }) => {
  for (const row of noticesTo(user.userId)) row.isRead = 1
  markAllRead(user.userId)
})

/** Sends a notice to a user. */
export function sendNotice(
  userId: number,
  typeId: number,
  title: string,
  content: string | [string, string][],
  openPageUrl?: string,
) {
  const row = createNotice(userId, typeId, title, content, 0, { isRead: 0, openPageUrl })
  // New notices go to the front, which keeps the latest one first for the list of categories.
  notices.rows.unshift(row)
  // The phones get a copy with two adapted fields; the stored row stays as it is.
  sendToPhones(userId, { ...row, labelId: String(row.labelId), classType: 1 })
}

/**
 * Sends a user a notice about an action of another user, for example that he has liked a work. The notice opens `page`. Without `page`, it
 * opens the page of the other user.
 */
export function notifyAboutUserAction(
  by: { userId: Id; nickName: string },
  recipient: Id | undefined,
  title: string,
  deed: string,
  page = userPage(by.userId),
) {
  // Nothing is sent without a recipient or when users act on their own things, such as 1002 liking
  // a work of 1002. Type 12 puts the notice into the interaction category.
  if (recipient && !sameId(recipient, by.userId))
    sendNotice(Number(recipient), 12, title, `${by.nickName} ${deed}`, page)
}
