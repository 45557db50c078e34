interface FeedbackKind {
  title: string
  icon: string
  /** Explains this kind of feedback on the page where the user chooses one. */
  note: string
  /** A note above the feedback form. With `help`, a link to the customer service follows. */
  notice?: { title: string; text: string; help?: boolean }
  text?: { label: string; placeholder: string; missing: string }
  needsMedia?: boolean
  asksContact?: boolean
}

const complaint = { label: '请描述您的投诉内容', placeholder: '请填写您的投诉内容', missing: '请输入投诉内容' }
const complaintNotice = (what: string) => `本渠道仅为收集${what}投诉，平台会根据您提交的信息进行核实，如有其他问题，`

/** The platform's `type` of a kind of feedback is its position in this list, counted from 1. */
export const feedbackKinds: FeedbackKind[] = [
  {
    title: '功能异常',
    icon: 'i-lucide-wrench',
    note: '页面出现白屏、无法打开、内容报错、卡顿错位等问题',
    text: { label: '问题描述', placeholder: '请填写您遇到的问题，感谢您的支持', missing: '请输入问题描述' },
    needsMedia: true,
    asksContact: true,
  },
  {
    title: '产品建议',
    icon: 'i-lucide-lightbulb',
    note: '向开发者反馈产品及服务相关优化建议',
    text: { label: '建议内容', placeholder: '请填写您的建议内容，感谢您的支持', missing: '请输入建议内容' },
    asksContact: true,
  },
  {
    title: '抄袭投诉',
    icon: 'i-lucide-copy',
    note: '反馈商品抄袭信息',
    notice: { title: '商品投诉指引', text: complaintNotice('品牌商品抄袭'), help: true },
    text: complaint,
  },
  {
    title: '算法推荐专项举报',
    icon: 'i-lucide-flag',
    note: '反馈存在算法推荐滥用的情形',
    needsMedia: true,
    notice: {
      title: '算法推荐专项举报',
      text: '亲爱的用户，如果您认为本网站存在算法推荐滥用的情形，请如实进行反馈，我们将竭力维护正常的市场秩序、传播秩序和社会秩序。',
    },
  },
  {
    title: '聊天内容投诉',
    icon: 'i-lucide-message-square-warning',
    note: '发布色情、违法信息、欺诈钱等行为',
    notice: { title: '聊天内容投诉', text: complaintNotice('聊天内容'), help: true },
    text: complaint,
  },
]

export const feedbackKindOf = (type: number) => feedbackKinds[type - 1] ?? feedbackKinds[4]!

/** The faults of the app that users can report. The platform's `functionExceptionType` is the position in this list, counted from 1. */
export const appFaults = [
  '支付功能异常',
  '界面无法打开/报错',
  '闪退/卡顿',
  '界面加载慢',
  '界面错位',
  '黑屏/白屏',
  '拍摄发布',
  '卡顿/卡死',
  '其他功能异常',
]
/** The abuses of recommendations that users can report. The platform's id is the position in this list, counted from 1. */
export const recommendationAbuses = ['大数据杀熟', '流量造假', '诱导沉迷', '其他']
