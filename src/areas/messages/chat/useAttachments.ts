import { ContentType } from '@/api/messages/message'
import { ref } from 'vue'
import { sendFile, uploadFiles, UploadStatus, type UploadFileItem } from '@/services/files/upload'
import type { DialogueRow } from '@/areas/messages/services/useDialogue'
import { chooseLocationSync, getLocation, type Position } from '@/utils/phone/location'
import { useBusy } from '@/utils/state/useBusy'
import { tell } from '@/utils/state/toast'
import { covered } from '@/utils/state/loadingCover'
import type { Chat, ChatRecord } from './useChat'

/** Pictures, videos, recordings and places that one sends. */
export function useAttachments(chat: Chat) {
  /** Shows each file as soon as it is on its way, and sends the stored ones in the order they were picked. */
  async function sendMedia(type: 'image' | 'video') {
    const under: { item: UploadFileItem; row: DialogueRow<ChatRecord> }[] = []
    const known = new Set<string>()
    const settled = ({ status }: UploadFileItem) => status !== UploadStatus.wait && status !== UploadStatus.uploading
    function changed(item: UploadFileItem) {
      if (!known.has(item._id) && !settled(item)) {
        known.add(item._id)
        under.push({
          item,
          row: chat.put(chat.own(ContentType[type === 'video' ? 'video' : 'picture'], '', { uploading: true }), 'note'),
        })
      }
      while (under[0] && settled(under[0].item)) {
        const { item, row } = under.shift()!
        if (item.status !== UploadStatus.success) {
          chat.remove(row)
          continue
        }
        const stored = chat.renew(row)
        Object.assign(stored.record, { message: item.path, uploading: false })
        chat.deliver(stored)
      }
    }
    await uploadFiles({ type, count: 3, fileLimit: 209715200 }, changed).catch(tell)
  }

  async function sendVoice(path: string, size: number) {
    const answer = await covered(() => sendFile(path), '语音发送中...')
    if (answer.code !== 200) throw answer
    chat.send(ContentType.voice, { url: answer.data, size })
  }

  const around = ref<Position>()
  const { run } = useBusy()
  /** Tells whether a place was chosen. */
  const sendPlace = () =>
    run(async () => {
      try {
        around.value ??= await getLocation()
        const { longitude, latitude, address, name } = await chooseLocationSync(around.value)
        around.value = { longitude, latitude }
        chat.send(ContentType.place, { longitude, latitude, detailAddress: address, name })
        return true
      } catch (failure) {
        tell(failure, '获取地理信息失败：')
        return false
      }
    })
  return { sendMedia, sendVoice, sendPlace }
}
