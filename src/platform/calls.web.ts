// Tells the other windows of this browser that a call is running, until `ended` resolves. For this, it holds a lock, which the browser also
// releases when the window is closed or crashes.
export const announceRunningCall = (name: string, ended: Promise<void>) =>
  void navigator.locks?.request(name, () => ended)
export async function isCallRunningInAnyWindow(name: string) {
  const locks = await navigator.locks?.query()
  return !!locks?.held?.some(lock => lock.name === name)
}
