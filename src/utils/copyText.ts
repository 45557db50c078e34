export const copyText = (data: string) =>
  uni.setClipboardData({ data, showToast: false, success: () => uni.showToast({ title: '复制成功', icon: 'none' }) })
