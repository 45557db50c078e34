// the assistants that answer in their owners' place: their settings
import {
  type AiRobotInfo,
  AssistantInfo,
  complaintAdd,
  dialogue_catList,
  findRobotByUserId,
  robotAnswerSet,
} from '@/api/messages/message'
import { answer, done, Refusal } from '../answers'
import { world } from '../world'

const robot = (robotNumber: string, more: Partial<AiRobotInfo> = {}): AiRobotInfo => ({
  robotNumber,
  control: true,
  welcomeMessage: '您好，我是知衡法律的智能客服，合同、劳动、公司事务都可以先问我。',
  openSetting: 1,
  startTime: '08:00:00',
  endTime: '20:00:00',
  userData: 1,
  officialQaData: 1,
  officialModelData: 1,
  customerUserIds: '',
  ...more,
})
/** By owner. */
export const robots = world<{ of: Record<string, AiRobotInfo> }>(() => ({
  of: { 1003: robot('R1003', { customerUserIds: '1003' }) },
}))
const none = () => new Refusal(4001, '暂未开通智能客服')
answer(findRobotByUserId, ({ userId }) => robots.of[userId] ?? none())
answer(AssistantInfo, (_, { user }) => robots.of[user.userId] ?? none())
answer(robotAnswerSet, ({ robotNumber, ...change }, { user }) => {
  const own = robots.of[user.userId]
  if (!own || own.robotNumber !== robotNumber) return none()
  if (change.welcomeMessage?.includes('违禁')) return new Refusal(415, '内容包含敏感词', '内容包含敏感词')
  const full = (time: string) => (time.length === 5 ? `${time}:00` : time)
  Object.assign(own, change)
  Object.assign(own, { startTime: full(own.startTime), endTime: full(own.endTime) })
})

/** What a skill shows when it is chosen. */
const template = (title: string, subtitle: string, ...examples: string[]) =>
  `写作###${title}###\n# ${subtitle}${examples.map(text => `* #${text}#`).join('')}`
const skill = (id: number, name: string, info: string, userMsg: string) => ({ id, name, info, icon: '', userMsg })
answer(dialogue_catList, () => [
  {
    catName: '职场',
    pluginList: [
      skill(
        1,
        '工作总结',
        '把做过的事写成清楚的总结',
        template('工作总结', '告诉我岗位和做过的事，像这样：', '销售主管的年度总结', '行政专员的季度总结'),
      ),
      skill(
        2,
        '会议纪要',
        '从零散记录整理要点和待办',
        template('会议纪要', '把记录发给我，像这样：', '周例会的纪要', '项目启动会的纪要'),
      ),
    ],
  },
  {
    catName: '法律',
    pluginList: [
      skill(
        3,
        '律师函',
        '说明事实、依据和要求',
        template('律师函', '说明对方和事由，像这样：', '催收货款的律师函', '停止侵权的律师函'),
      ),
    ],
  },
  { catName: '生活', pluginList: [] },
])
done(complaintAdd)
