/** The steps of a recommendation for a position, as the pages explain them to the user. */
export const recommendationSteps = [
  { label: '支付推荐费', icon: 'i-lucide-credit-card', text: '求职者支付推荐费，由平台托管' },
  { label: '推荐面试', icon: 'i-lucide-users-round', text: '负责人与求职者沟通，并推荐给招工单位' },
  { label: '成功入职', icon: 'i-lucide-badge-check', text: '进入试用期，即视为推荐入职成功' },
  { label: '不成功退款', icon: 'i-lucide-undo-2', text: '没有进入试用期，全额退款或重新推荐' },
]
