// every text that one can open by its key, and what the platform writes about any subject
import type { LibraryText } from '@/api/writing/document'
import type { Id } from '@/utils/text/id'
import { documentOf } from '../drawings/documents'

/** What a text says after its first sentence, line by line; a name that holds another stands before it. */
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
  章程学习辅导提纲:
    '第一讲讲总纲，弄清宗旨和目标；第二讲讲权利与义务，对照自己找差距。\n每讲留一道思考题，下次会前交流。',
  基层组织生活工作指引: '每月固定一天，先学习、再议事。\n会议有记录，决定有人落实，下次会上报告结果。',
  干部选拔任用工作流程: '动议、推荐、考察、讨论决定、公示、任职，六步依次进行。\n公示期不少于五个工作日。',
  纪律处分案例选编: '每个案例写明事实、定性与依据。\n读后对照本单位的制度，查找同类漏洞。',
  巡视整改工作方案: '逐条列出问题、措施、责任人和时限。\n整改一件，销号一件，结果在单位内公开。',
  合同法律常用条文摘录:
    '要约可以撤回，撤回的通知应当先于要约或者同时到达。\n约定的违约金过分高于损失的，可以请求适当减少。',
  商标注册申请指南: '先查询有无近似商标，再确定类别，准备图样和主体证明。\n初步审定后公告三个月，无人异议即予注册。',
  小微企业税费优惠汇编: '符合条件的企业自行申报即可享受，资料留存备查。\n不确定是否符合的，可以向主管税务机关咨询。',
  稳岗返还申领办法: '上年度足额缴纳失业保险费、裁员率不高于规定标准的企业可以申领。\n多数地区免申请，资金直接到账。',
  政府工作报告起草要点: '回顾用数字说话，部署用动词开头。\n每项任务写清做什么、谁来做、何时做完。',
  部门年度总结范例: '今年办了三件大事，服务满意率比上年提高四个百分点。\n不足在于跨部门协作偏慢，明年建立周例会制度。',
  关于召开年度工作会议的通知:
    '各部门：\n定于____年__月__日上午9:00，在三楼会议室召开年度工作会议。\n一、内容：总结全年工作，部署明年任务。\n二、参加人员：各部门负责人。\n三、请于会前三日报送书面材料，不得迟到。',
  关于元旦放假安排的通知:
    '各部门：\n元旦放假一天，与周末连休。\n一、放假前关闭电源、锁好门窗。\n二、值班人员保持电话畅通，名单见附件。',
  关于干部任免的通知: '经研究决定：\n任命________为________，试用期一年。\n免去________的________职务。',
  关于增加工作经费的请示:
    '________：\n因________工作需要，原有经费不足，拟申请增加____万元，用于________。\n妥否，请批示。',
  调研情况报告: '一、基本情况：走访____户，发放问卷____份。\n二、主要问题：________\n三、建议：________',
  季度工作计划:
    '一、目标：本季度完成________，比上季度增长____%。\n二、措施：每周一碰头，每月末复盘。\n三、分工：________负责________。',
  年度工作总结:
    '一、完成情况\n全年交付项目42个，按期交付率96%，客户续约率由78%提高到85%。\n二、主要做法\n把需求确认提前到签约前，返工减少了三分之一；每周五整理常见问题，新人两周就能独立接待。\n三、不足与打算\n跨部门沟通仍靠口头，明年一季度上线任务看板，重要事项一律留下记录。',
  年会致辞:
    '各位同事：\n这一年，我们走过的路都写在客户的笑脸上。\n感谢每一位把小事做好的人。新的一年，愿我们继续并肩。',
  劳动合同:
    '甲方（用人单位）：________　乙方（劳动者）：________\n一、合同期限自____年__月__日起，共__年，试用期__个月。\n二、乙方担任________，工作地点在________。\n三、每日工作八小时，每周不超过四十小时。\n四、月工资____元，每月__日前支付；甲方依法缴纳社会保险。\n五、解除和终止按照劳动合同法办理。',
  实习协议:
    '甲方：________　乙方：________（在校学生）\n一、实习期为__个月，每周到岗__天。\n二、甲方指定带教老师，每日补贴____元，并购买意外保险。',
  房屋租赁合同:
    '出租方（甲方）：________　承租方（乙方）：________\n一、房屋坐落于________，建筑面积____平方米，用于居住。\n二、租期自____年__月__日起，共__个月。\n三、月租金____元，押一付三，于每期首日前支付。\n四、提前解除合同的，应当提前三十日书面通知对方。',
  车位租赁合同:
    '出租方：________　承租方：________\n一、车位位于________，编号____。\n二、月租金____元，按季支付；车内物品由承租方自行保管。',
  货物买卖合同:
    '出卖人：________　买受人：________\n一、货物名称、规格、数量与单价见附表。\n二、交货日期____年__月__日，买受人收货后七日内验收。\n三、验收合格后十日内付清货款，逾期每日按万分之五支付违约金。',
  民事起诉状:
    '原告：________　被告：________\n诉讼请求：\n1. 判令被告支付欠款____元及逾期利息；\n2. 诉讼费用由被告承担。\n事实与理由：________\n此致\n________人民法院',
  民事答辩状:
    '答辩人：________\n就________一案，答辩如下：\n1. 原告所称________与事实不符；\n2. 款项已于____年__月__日付清，有转账记录为证。\n请求驳回原告的诉讼请求。',
  迎新晚会策划方案:
    '一、时间地点：____年__月__日晚，学校礼堂。\n二、节目：歌舞六个、小品两个、抽奖三轮。\n三、分工：节目组、宣传组、后勤组各设一名负责人。\n四、预算：场地与设备____元，奖品____元。',
  社区公益集市方案:
    '一、摊位三十个，居民凭闲置物品报名。\n二、上午布置，下午两点开市，五点清场。\n三、所得的一成捐给社区图书角。',
  暑期社会实践报告:
    '一、实践单位与时间：________\n二、做了什么：________\n三、收获：书本上的知识，要到现场才知道怎么用。',
  应届毕业生求职信:
    '尊敬的招聘负责人：\n我是________大学________专业的应届毕业生，应聘________岗位。\n在校期间我完成了________，结果是________。\n期待与您面谈。',
  办公用品领用登记表:
    '日期｜部门｜品名｜数量｜领用人｜经手人\n____｜____｜____｜____｜____｜____\n每月末由行政部汇总盘点。',
  咖啡店商业计划书:
    '一、选址：写字楼一层，日均人流____。\n二、投入：装修与设备____万元，首批原料____万元。\n三、收益：日售____杯、客单价____元，预计__个月回本。',
  简历模板:
    '姓名：________　电话：________　邮箱：________\n求职意向：________\n教育经历：起止时间，学校，专业，主修课程。\n工作经历：职位，做了什么，结果用数字说明。\n自我评价：三句话以内，只写与岗位有关的。',
  新品发布会主持词:
    '各位来宾，大家下午好！\n欢迎来到新品发布会。过去三百天，团队改了四十七稿，只为把一件小事做得更顺手。\n下面有请产品负责人上台，揭晓今天的主角。\n（演示结束）\n掌声送给他们，也送给一路等候的每一位朋友。茶歇区可以亲手试用，欢迎提出意见。',
  客户例会纪要:
    '时间：周三上午十点　参加：市场部、交付部、客户方两人\n一、首页改版按第二稿推进，下周一给出可点击的样稿。\n二、合同付款节点由三次改为两次，法务本周内出补充协议。\n三、下次例会仍在周三，由客户方主持。',
  采购需求说明:
    '一、采购内容：人体工学椅二十把，升降桌六张。\n二、要求：质保不少于三年，送货上门并安装。\n三、预算：四万元以内，三家比价。\n四、时间：下月十日前到货。',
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

/** What stands in a text of this name. */
export const bodyOf = (fileName: string) => {
  const name = Object.keys(bodies).find(name => fileName.includes(name))
  return name ? bodies[name]!.split('\n') : []
}
const linesOf = ({ fileName, nodeText = '' }: LibraryText) => [nodeText, ...bodyOf(fileName)]

/** What is asked for in "帮我写一篇关于环保的发言稿": 环保的发言稿. */
const wishOf = (query: string) =>
  query
    .trim()
    .replace(/^.{0,6}?(写|起草|拟|生成|来)(一?[篇份个封段则]|(?=关于|有关))/, '')
    .replace(/^(关于|有关)|[。！？!?]+$|\.(docx?|pdf|xlsx?|pptx?)$/g, '')
/** Texts of a kind, by the end of their name. The first line is what they are about unless one says so: "*" in the others. */
const forms: Record<string, string> = {
  '(发言|讲话|演讲|致辞|主持)[稿词]?$':
    '我们共同的事业\n各位来宾，大家上午好！\n感谢大家在百忙之中来到这里，一起谈谈*。\n说起*，我们一直抱着一个朴素的想法：把复杂的事情讲简单，把简单的事情做扎实。一路走来，有过彻夜讨论的争执，也有过方案通过时的欢呼；有过不被理解的低谷，也有过雪中送炭的感动。\n未来的路还很长。*不靠一次动员，靠的是把每一件小事做好，把每一次交付当成第一次交付。\n最后，祝愿各位身体健康、工作顺利。谢谢大家！',
  '(通知|公告)$':
    '近期重点\n各部门：\n为做好*工作，现将有关事项通知如下。\n一、各部门指定一名联系人，名单于本周五前报办公室。\n二、月底前完成准备，下月第一周开始实施。\n三、遇到问题及时反馈，不得拖延。\n特此通知。',
  '(合同|协议|约定书)$':
    '本文件所列\n甲方：________　乙方：________\n一、双方本着平等、自愿的原则，就*事项达成一致。\n二、内容、交付时间与费用以双方确认的清单为准。\n三、任何一方需要变更的，应当提前五个工作日书面通知对方。\n四、因履行产生争议的，双方先行协商；协商不成的，由平台调解。\n五、本文件一式两份，双方各执一份，自签字之日起生效。',
  '(工作)?总结$':
    '全年\n一、完成情况\n回顾*工作，重点任务全部按期完成，客户满意度比上期提高四个百分点。\n二、主要做法\n把需求确认提前，返工减少三分之一；每周五整理常见问题，新人两周就能上手。\n三、不足与打算\n跨部门沟通仍靠口头，下一步重要事项一律留下记录。',
  信$: '\n尊敬的________：\n您好！一直想给您写这封*信，今天终于动笔。\n这段时间得到您很多帮助：您耐心听我把话说完，也在我拿不定主意时给过中肯的建议。\n接下来，我会把答应的事一件件做好，有进展及时告诉您。\n此致\n敬礼',
  '(清单|明细表?|报价单|预算)$':
    '本次\n项目｜说明｜金额（元）\n准备｜*所需的材料｜960\n实施｜人工与差旅｜3280\n验收｜检查与整理｜1475',
  $: '这项工作\n一、背景\n*关系到每天的工作，也关系到每一位参与者。目前基础已经具备，做法还不统一。\n二、主要问题\n一是目标说得多、拆得少；二是各环节信息不通；三是做完之后缺少复盘。\n三、建议\n先选一处试点，用一个季度验证；再把有效的做法写成清单，逐步推开；每月公布一次进展，让结果看得见。\n四、结语\n把*做实，靠的不是一次动员，而是一次次把小事做完。',
}
/** What the platform writes about a topic, or for a wish. */
export function textAbout(wish: string) {
  const known = bodyOf(wish)
  if (known.length) return known
  const name = wishOf(wish).replace(/（[^（）]*）$/, '')
  const form = Object.keys(forms).find(form => new RegExp(form).test(name))!
  const [usual, ...lines] = forms[form]!.split('\n')
  const topic = name.replace(new RegExp(`的?${form}`), '') || usual!
  return lines.map(line => line.replace(/\*/g, () => topic))
}
/** The same with its title. */
export const writtenFor = (wish: string) => [wishOf(wish), ...textAbout(wish)]

const PARTS = '目标 分工 投入 流程 培训 沟通 标准 监督 成本 反馈 风险 数据'.split(' ')
const OPENERS =
  '总的来看 进一步说 值得注意的是 与此同时 换个角度看 具体而言 也要看到 就目前而言 由此可见 实践表明 另一方面'.split(
    ' ',
  )
const claims = (topic: string, part: string) => [
  `${part}决定了${topic}能走多远，做在前面比事后补救省力得多`,
  `多数参与者把${part}列为最先要解决的事`,
  `现有做法大多凭经验，${part}缺少可以检查的依据`,
  `把${part}写成一页清单，新来的人也能照着做`,
  `条件相近的两个地方，差距往往就出在${part}上`,
  `投入并不是越多越好，${part}跟不上时，多出来的投入很难见效`,
  `每季度回看一次${part}，问题通常能在变大之前被发现`,
  `大家说得最多的不是缺钱，而是${part}说不清、没人管`,
  `从已有研究看，${part}与最终效果的关系最为稳定`,
  `${part}改进最明显的三个试点，满意度也最高`,
  `谈${topic}不能只讲道理，还要落到${part}的细节`,
  `${part}的改变不需要等条件齐备，可以从一个小组、一条流程开始`,
  `与其把${part}交给一个部门，不如让用得着它的人一起定规则`,
]
/** Chapters that have at least `length` characters together. Openers and claims have no common divisor, so that sentences hardly repeat. */
export function paperAbout(topic: string, chapters: string[], length: number) {
  let at = 0
  return chapters.flatMap((chapter, place) => {
    const lines = [`第${'一二三四五六'[place]}章 ${chapter}`]
    for (let section = 1; lines.join('').length < length / chapters.length; section++) {
      const part = PARTS[(at / 5) % PARTS.length]!
      const sentences = Array.from({ length: 5 }, () => {
        at++
        return `${OPENERS[at % OPENERS.length]}，${claims(topic, part)[at % 13]}。`
      })
      lines.push(`${place + 1}.${section} ${part}`, sentences.join(''))
    }
    return lines
  })
}

export const titled = (text: LibraryText) => [text.fileName, ...linesOf(text)]
export const fileOfText = (text: LibraryText) => documentOf('docx', titled(text))!
/** The file of what the platform writes about a topic. */
export const fileAbout = (topic: string) => `/files/texts/${encodeURIComponent(topic)}.docx`
/** Its first sentence and what it comes to. */
export const summaryOf = (text: LibraryText) =>
  `《${text.fileName}》：${[linesOf(text)[0]!, ...bodyOf(text.fileName).slice(0, 2)].join('').replace(/<[^>]+>/g, '')}`
export const pageOfText = (text: LibraryText) =>
  `<h2>${text.fileName}</h2>${linesOf(text)
    .map(line => `<p>${line}</p>`)
    .join('')}`
