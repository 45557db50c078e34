import { ContentType } from '@/api/messages/message'
import { ref } from 'vue'
import { sendFileToBackend, uploadFiles, UploadStatus, type UploadFileItem } from '@/services/files/upload'
import type { DialogueRow } from '@/areas/messages/services/useDialogue'
import { accepted } from '@/utils/calls/request'
import { chooseLocationSync, getLocation, type GeoPosition } from '@/utils/phone/location'
import { useBusy } from '@/utils/state/useBusy'
import { tellUser } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'
import type { Chat, ChatRecord } from './useChat'

/** Sends pictures, videos, voice messages and places into a chat. */
export function useAttachments(chat: Chat) {
  /** Shows each file as soon as its upload begins, and sends the uploaded files in the order in which the user picked them. */
  async function sendMedia(type: 'image' | 'video') {
    const uploads: { item: UploadFileItem; row: DialogueRow<ChatRecord> }[] = []
    const shownIds = new Set<string>()
    const isFinished = ({ status }: UploadFileItem) => status !== UploadStatus.wait && status !== UploadStatus.uploading
    function onChange(item: UploadFileItem) {
      if (!shownIds.has(item._id) && !isFinished(item)) {
        shownIds.add(item._id)
        uploads.push({
          item,
          row: chat.put(
            chat.newRecord(ContentType[type === 'video' ? 'video' : 'picture'], '', { uploading: true }),
            'note',
          ),
        })
      }
      while (uploads[0] && isFinished(uploads[0].item)) {
        const { item, row } = uploads.shift()!
        if (item.status !== UploadStatus.success) {
          chat.remove(row)
          continue
        }
        const uploadedRow = chat.renew(row)
        Object.assign(uploadedRow.record, { message: item.path, uploading: false })
        chat.deliver(uploadedRow)
      }
    }
    await uploadFiles({ type, count: 3, fileLimit: 209715200 }, onChange).catch(tellUser)
  }

  async function sendVoice(path: string, size: number) {
    const url = await accepted(withLoadingCover(() => sendFileToBackend(path), '语音发送中...'))
    chat.send(ContentType.voice, { url, size })
  }

  const lastPlace = ref<GeoPosition>()
  const { run } = useBusy()
  /** Lets the user choose a place on the map, and sends it. Returns whether he has chosen a place. */
  const sendPlace = () =>
    run(async () => {
      try {
        lastPlace.value ??= await getLocation()
        const { longitude, latitude, address, name } = await chooseLocationSync(lastPlace.value)
        lastPlace.value = { longitude, latitude }
        chat.send(ContentType.place, { longitude, latitude, detailAddress: address, name })
        return true
      } catch (failure) {
        tellUser(failure, '获取地理信息失败：')
        return false
      }
    })
  return { sendMedia, sendVoice, sendPlace }
}
