import type { SoundOptions } from './sound'

/**
 * Records sound in the browser, which asks the user for the microphone first. If he stops the recording before he has answered, nothing is
 * recorded.
 */
export function recordSound({ seconds, onStart }: SoundOptions) {
  let isStopped = false
  let recorder: MediaRecorder | undefined
  const stop = () => {
    isStopped = true
    if (recorder?.state === 'recording') recorder.stop()
  }
  async function record() {
    const microphone = await navigator.mediaDevices.getUserMedia({ audio: true }).catch(() => {
      throw new Error('未允许使用麦克风，请在设置中允许后重试')
    })
    const parts: Blob[] = []
    try {
      if (isStopped) throw new Error('cancel')
      const newRecorder = (recorder = new MediaRecorder(microphone))
      const recording = new Promise((resolve, reject) => {
        newRecorder.onstop = resolve
        newRecorder.onerror = () => reject(new Error('录音失败，请重试'))
      })
      newRecorder.ondataavailable = ({ data }) => parts.push(data)
      newRecorder.start()
      onStart()
      const limit = setTimeout(stop, seconds * 1000)
      await recording.finally(() => clearTimeout(limit))
    } finally {
      microphone.getTracks().forEach(track => track.stop())
    }
    const [type = ''] = recorder.mimeType.split(';')
    return URL.createObjectURL(new File(parts, `sound.${type.split('/')[1]}`, { type }))
  }
  return { file: record(), stop }
}
