export const tradeFlow = [
  { label: '下单付款', icon: 'i-lucide-credit-card' },
  { label: '平台托管', icon: 'i-lucide-shield-check' },
  { label: '服务交付', icon: 'i-lucide-package-check' },
  { label: '验收确认', icon: 'i-lucide-circle-check' },
]
