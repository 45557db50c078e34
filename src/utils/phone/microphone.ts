/** Tells the user why a page can't record. `error` is the name of the browser's error. */
export function getMicrophoneProblem(error: string) {
  if (error === 'NotAllowedError') return '麦克风未授权'
  if (error === 'NotSupportedError') return '当前系统版本不支持录音，请更新系统'
  return '麦克风无法使用，可能正被其他应用占用'
}
