// The AI assistants that answer customers in the name of a shop's owner, and their settings
import * as calls from '@/api/messages/message'
import { sameId, type Id } from '@/utils/text/id'
import { answer, answerSuccess, requireFound, Refusal } from '../answers'
import { now } from '../clock'
import { catalogue } from '../shopping/catalogue'
import { parseTable, createSandboxData } from '../sandboxData'

/**
 * With `openSetting` at 0 the assistant is on duty all day; the two times only matter once it is
 * switched on.
 */
const robot = (owner: Id, shop: string): calls.AiRobotInfo => ({
  robotNumber: `R${owner}`,
  control: true,
  welcomeMessage: `您好，我是${shop}的智能客服，有问题都可以先问我。`,
  openSetting: 0,
  startTime: '08:00:00',
  endTime: '20:00:00',
  userData: 1,
  officialQaData: 1,
  officialModelData: 1,
  customerUserIds: String(owner),
})
/** The assistants by the ids of their owners. `robotOf` creates them. */
const robots = createSandboxData<{ of: Record<string, calls.AiRobotInfo> }>(() => ({ of: {} }))
/** Returns the assistant of a shop's owner; `undefined` if the user has no shop. */
export function robotOf(owner: Id) {
  const shop = catalogue.shops.find(({ userId }) => sameId(userId, owner))
  // The first call stores the assistant and later calls return the same object, so changed
  // settings persist.
  return shop && (robots.of[owner] ??= robot(owner, shop.name))
}
/** Whether the user's assistant answers at this time of the day. */
export function isRobotOnDuty(owner: Id) {
  const { control, openSetting, startTime, endTime } = robotOf(owner) ?? {}
  // Without a shop, `control` is undefined and the result is false. Without `openSetting`,
  // `control` alone decides.
  if (!control || !openSetting) return !!control
  // Compares times as text, which works because they have leading zeros.
  const [began, ended] = [startTime!, endTime!].map(time => time <= now().slice(11))
  // Also handles hours that pass midnight. From 08:00 to 20:00, at noon only the start has passed:
  // true === true, on duty. From 22:00 to 06:00, at 23:00 both have passed: false === false, on
  // duty; at noon only the end has passed: true === false, off duty.
  return (began !== ended) === startTime! <= endTime!
}
const needRobot = (owner: Id) => requireFound(robotOf(owner), '暂未开通智能客服')
answer(calls.findRobotByUserId, ({ userId }) => needRobot(userId))
answer(calls.AssistantInfo, (_, { user }) => needRobot(user.userId))
// `robotNumber` is taken out of the change, so a request can't replace the assistant's number.
answer(calls.robotAnswerSet, ({ robotNumber: _, ...change }, { user }) => {
  const assistant = needRobot(user.userId)
  // Refuses before anything is assigned, so no part of the change is kept.
  if (change.welcomeMessage?.includes('违禁')) return new Refusal(415, '内容包含敏感词', '内容包含敏感词')
  const full = (time: string) => (time.length === 5 ? `${time}:00` : time)
  Object.assign(assistant, change)
  // Runs after the merge, so both times get seconds, whether sent or kept: "09:30" becomes
  // "09:30:00".
  Object.assign(assistant, { startTime: full(assistant.startTime), endTime: full(assistant.endTime) })
})

const skills = parseTable<[category: string, name: string, info: string, hint: string, examples: string]>(`
职场|工作总结|把做过的事写成清楚的总结|告诉我岗位和做过的事|销售主管的年度总结 行政专员的季度总结
职场|会议纪要|从零散记录整理要点和待办|把记录发给我|周例会的纪要 项目启动会的纪要
法律|律师函|说明事实、依据和要求|说明对方和事由|催收货款的律师函 停止侵权的律师函`)
// Ids come from the position in the whole table, so they are unique across categories: the only
// legal skill has id 3. A category without skills gets an empty list.
answer(calls.dialogue_catList, () =>
  ['职场', '法律', '生活'].map(catName => ({
    catName,
    pluginList: skills.flatMap(([category, name, info, hint, examples], index) => {
      const exampleLines = examples.split(' ').map(text => `* #${text}#`)
      const userMsg = `写作###${name}###\n# ${hint}，像这样：${exampleLines.join('')}`
      return category === catName ? { id: index + 1, name, info, icon: '', userMsg } : []
    }),
  })),
)
answerSuccess(calls.complaintAdd)
