/** The guarantees of the platform for a service. An entry with a `tag` only applies to products that have this tag. */
export const serviceGuarantees = [
  {
    title: '7天无理由退货',
    tag: 6,
    text: '满足相应条件时，消费者可申请“7天无理由退货”,其中定制订单不支持“7天无理由退货”',
  },
  { title: '包邮', tag: 3, text: '该商品包邮' },
  { title: '放心购', tag: 5, text: '雇主付款托管到Yondrel平台，验收通过后服务商才可提现' },
  { title: '安全保障', text: '企业服务交易全流程线上保障，交易过程中或售后发生纠纷，官方100%介入' },
  { title: '不达标必赔', text: '若商家未按服务签约标准交付，则赔付' },
  { title: '爽约必赔', text: '因商家导致未完工，则赔付订单未验收金额的10%' },
]

export const purchaseNotices = [
  { title: '交易前须知', text: '确认宝贝细节并在购买前与卖家充分沟通，发货后支持7天无理由退款(协商除外)' },
  {
    title: '遇到纠纷/被骗怎么办',
    text: '若宝贝存在实质问题可退，退货运费由卖家承担，若与卖家协商未果,可申请维权,平台将会全力维护你的权益',
  },
]

export const purchaseSteps = [
  { label: '下单付款', icon: 'i-lucide-credit-card' },
  { label: '平台托管', icon: 'i-lucide-shield-check' },
  { label: '服务交付', icon: 'i-lucide-package-check' },
  { label: '验收确认', icon: 'i-lucide-circle-check' },
]
