/** What the user changed on an application's page, for the list below it: both keys are empty when there is nothing new. */
export const subscriptionChange = {
  put(id: string | number, subscribed: boolean) {
    uni.setStorageSync('xqId', id)
    uni.setStorageSync('dyStatus', subscribed ? 1 : 2)
  },
  take() {
    const [id, status] = ['xqId', 'dyStatus'].map(key => uni.getStorageSync(key))
    if (!id || !status) return
    for (const key of ['xqId', 'dyStatus']) uni.setStorageSync(key, '')
    return { id: String(id), subscribed: Number(status) === 1 }
  },
}
