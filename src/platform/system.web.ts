let screenLock: Promise<WakeLockSentinel | undefined> | undefined
export function keepScreenOn(on: boolean) {
  screenLock?.then(lock => lock?.release())
  screenLock = on ? navigator.wakeLock?.request('screen').catch(() => undefined) : undefined
}

export const closeApp = () => uni.showModal({ title: '提示', content: '您可以关闭此页面离开', showCancel: false })
