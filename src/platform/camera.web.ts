import type { Camera } from './camera'

export async function openCamera(id: string): Promise<Camera> {
  const stream = await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } })
  const video = document.createElement('video')
  Object.assign(video, { srcObject: stream, muted: true, playsInline: true })
  video.style.cssText = 'width:100%;height:100%;object-fit:cover'
  document.getElementById(id)?.append(video)
  await video.play()
  return {
    async takePhoto() {
      const canvas = document.createElement('canvas')
      Object.assign(canvas, { width: video.videoWidth, height: video.videoHeight })
      canvas.getContext('2d')!.drawImage(video, 0, 0)
      const photo = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.9))
      if (!photo) throw new Error('拍照失败，请重试')
      return URL.createObjectURL(photo)
    },
    close() {
      stream.getTracks().forEach(track => track.stop())
      video.remove()
    },
  }
}
