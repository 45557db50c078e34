import type { PickedFile } from './files'

/**
 * Whether a link can save the file at this address. With other addresses, which can come from another user, the browser would run a script
 * or leave the app.
 */
const isLocal = (address: string) =>
  /^data:image\//i.test(address) || new URL(address, location.href).origin === location.origin
const fileNameIn = (address: string) =>
  address
    .split('/')
    .pop()!
    .replace(/[?#].*$/, '')

/** Converts an SVG drawing to a PNG picture, because a phone's album can't store SVG files. Other pictures are returned unchanged. */
export async function convertSvgToPng(address: string) {
  const { type } = await (await fetch(address)).blob()
  if (!type.includes('svg')) return address
  const image = new Image()
  image.src = address
  await image.decode()
  const { naturalWidth: width, naturalHeight: height } = image
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  canvas.getContext('2d')!.drawImage(image, 0, 0)
  return canvas.toDataURL()
}
/** Downloads the file, because a browser has no album. */
export async function saveToAlbum(filePath: string, name = '') {
  if (!isLocal(filePath)) throw new Error('无法打开此文件')
  const link = document.createElement('a')
  link.href = filePath
  link.download = name || (filePath.startsWith('data:') ? 'picture.png' : fileNameIn(filePath))
  link.click()
}

export const pickDocument = (extensions: string[]) =>
  new Promise<PickedFile>((resolve, reject) =>
    uni.chooseFile({
      count: 1,
      extension: extensions.length ? extensions.map(name => `.${name.replace(/^\./, '')}`) : undefined,
      success: ({ tempFiles }) => {
        const { name, size, path } = (tempFiles as (File & { path: string })[])[0]!
        resolve({ name, size, path })
      },
      fail: () => reject(new Error('cancel')),
    }),
  )

export async function readFileStart(path: string) {
  const file = await (await fetch(path)).blob()
  return file.slice(0, 10000).text()
}
export async function readBase64(path: string) {
  const file = await (await fetch(path)).blob()
  return new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => resolve(String(reader.result))
    reader.onerror = reject
    reader.readAsDataURL(file)
  })
}

export async function shrinkPicture(path: string, width: number) {
  const picture = await createImageBitmap(await (await fetch(path)).blob())
  const canvas = document.createElement('canvas')
  const scale = Math.min(1, width / picture.width)
  Object.assign(canvas, { width: picture.width * scale, height: picture.height * scale })
  canvas.getContext('2d')!.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const smaller = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.8))
  if (!smaller) throw new Error('图片处理失败')
  return URL.createObjectURL(smaller)
}
