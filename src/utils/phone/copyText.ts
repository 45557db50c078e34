export const copyText = (data: string, title = '复制成功') =>
  uni.setClipboardData({ data, showToast: false, success: () => uni.showToast({ title, icon: 'none' }) })
