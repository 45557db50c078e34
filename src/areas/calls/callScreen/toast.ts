export const toast = (title: string) => void uni.showToast({ title, icon: 'none' })
