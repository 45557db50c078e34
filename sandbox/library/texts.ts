// every text that one can open by its key: what it says, and its file
import type { LibraryText } from '@/api/writing/document'
import type { Id } from '@/utils/text/id'
import { word } from '../drawings/samples'

/** What follows the first sentence, line by line. */
const bodies: Record<string, string> = {
  关于进一步规范合同管理工作的通知:
    '一、签订前，由经办部门核对对方的营业执照与授权文件。\n二、金额在五万元以上的合同，须经法务书面审查。\n三、履行中出现变更的，应当签订补充协议，不得口头约定。\n本通知自印发之日起执行。',
  优化营商环境若干措施:
    '一、企业开办全程网上办理，一个工作日内办结。\n二、推行告知承诺制，减少重复提交的证明材料。\n三、每季度召开一次企业座谈会，问题逐条答复。',
  年度重点工作任务分解方案:
    '一季度完成调研与立项，二季度试点，三季度推开，四季度总结验收。\n各牵头部门每月二十五日前报送进展，未按期完成的说明原因和补救措施。',
  劳动争议调解办法:
    '申请可以书面提出，也可以口头提出。\n调解委员会应当自受理之日起十五日内结束调解。\n达成协议的，制作调解协议书，由双方签名后生效。',
  数据安全管理实施细则:
    '重要数据应当加密存储，访问须有记录。\n发生泄露的，应当在二十四小时内报告，并通知受影响的人。\n每年至少开展一次风险评估。',
  关于召开年度工作会议的通知:
    '各部门：\n定于____年__月__日上午9:00，在三楼会议室召开年度工作会议。\n一、内容：总结全年工作，部署明年任务。\n二、参加人员：各部门负责人。\n三、请于会前三日报送书面材料，不得迟到。',
  房屋租赁合同:
    '出租方（甲方）：________　承租方（乙方）：________\n一、房屋坐落于________，建筑面积____平方米，用于居住。\n二、租期自____年__月__日起，共__个月。\n三、月租金____元，押一付三，于每期首日前支付。\n四、提前解除合同的，应当提前三十日书面通知对方。',
  民事起诉状:
    '原告：________　被告：________\n诉讼请求：\n1. 判令被告支付欠款____元及逾期利息；\n2. 诉讼费用由被告承担。\n事实与理由：________\n此致\n________人民法院',
  迎新晚会策划方案:
    '一、时间地点：____年__月__日晚，学校礼堂。\n二、节目：歌舞六个、小品两个、抽奖三轮。\n三、分工：节目组、宣传组、后勤组各设一名负责人。\n四、预算：场地与设备____元，奖品____元。',
  办公用品领用登记表:
    '日期｜部门｜品名｜数量｜领用人｜经手人\n____｜____｜____｜____｜____｜____\n每月末由行政部汇总盘点。',
  简历模板:
    '姓名：________　电话：________　邮箱：________\n求职意向：________\n教育经历：起止时间，学校，专业，主修课程。\n工作经历：职位，做了什么，结果用数字说明。\n自我评价：三句话以内，只写与岗位有关的。',
}

const plainText = (textMd5: string, fileName: string, nodeText: string, more: Partial<LibraryText> = {}) =>
  ({ textMd5, fileName, nodeText, dataType: 'WK', topUserType: 1, tyxTopicId: 1, ...more }) as LibraryText
/** A judgement that assistants and assessments point to. */
export const judgement = (textMd5: string, fileName: string, more?: Partial<LibraryText>) =>
  plainText(
    textMd5,
    fileName,
    '法院经审理认为，当事人应当按照约定全面履行义务；主张损失的一方，应当就损失的数额提供证据。',
    more,
  )
/** What the web has about a word: three documents a page, two pages. */
export const foundFor = (word: string, page: number) =>
  page > 2
    ? []
    : ['实施办法', '工作方案', '政策解读'].map((ending, index) =>
        plainText(
          `found-${encodeURIComponent(word)}-${page}-${index}`,
          `${word}${ending}${page > 1 ? '（续）' : ''}`,
          `为做好${word}工作，明确目标、分工与时限，结合实际制定本文件。各单位按职责落实，每季度通报一次进展。`,
        ),
      )

/** The shelves of all subjects. */
export const shelves: (() => LibraryText[])[] = []
export const allTexts = () => shelves.flatMap(shelf => shelf())
export function textOf(key?: Id) {
  const [, word, page] = /^found-(.+)-(\d)-\d$/.exec(String(key)) ?? []
  const texts = word ? foundFor(decodeURIComponent(word), Number(page)) : allTexts()
  return texts.find(({ textMd5 }) => textMd5 === key)
}

const linesOf = ({ fileName, nodeText = '' }: LibraryText) => {
  const body = Object.keys(bodies).find(name => fileName.includes(name))
  return [nodeText, ...(body ? bodies[body]!.split('\n') : [])]
}
export const pageOfText = (text: LibraryText) =>
  `<h2>${text.fileName}</h2>${linesOf(text)
    .map(line => `<p>${line}</p>`)
    .join('')}`
export const fileOfText = (text: LibraryText) =>
  word([text.fileName, ...linesOf(text)].map(line => line.replace(/<[^>]+>|[<&]/g, '')))
