import { sendSignal } from '@/api/calls/call'
import { env } from '@/env'
import { FrameType, createBindMessage, PONG_MESSAGE } from '@/services/calls/connectWebSocket'
import { pickPhoto, storeFileByBackend } from '@/services/files/upload'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { inBackground } from '@/utils/calls/request'
import { createLastingSocket } from '@/utils/calls/socket'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { parseJson } from '@/utils/text/text'
import { getToken } from '@/utils/calls/token'

const RECONNECTIONS = 49

/**
 * Answers the platform's web editor while the app shows it: the editor can ask for a photo or for the text on the clipboard.
 * The app and the web page send each other messages through the platform. There, the address of the app is the user's id with "/1", and the
 * address of the web page is this id with "/2". Requests from other senders are ignored.
 */
export function answerWebEditorRequests(userId: string | number) {
  const [app, webPage] = [`${userId}/1`, `${userId}/2`]
  let tries = 0
  const { run } = useBusy()

  const answer = (content: string) =>
    sendSignal({ receiver: webPage, sender: app, action: 0, content }, inBackground).catch(ignoreFailure)

  const requests: Record<string, () => void> = {
    复制: () =>
      uni.getClipboardData({
        showToast: false,
        success: ({ data }) => void answer(data),
        fail: () => toast('剪贴板暂无内容'),
      } as UniApp.GetClipboardDataOptions),
    takePhoto: () =>
      void run(async () => {
        const { path } = await pickPhoto(20)
        await answer(await storeFileByBackend(path, '文件上传失败！'))
      }),
  }

  const socket = createLastingSocket({
    url: () => {
      tries++
      return `${env.WS_URL}/cim/wss/?token=${getToken()}`
    },
    isWanted: () => getToken() !== '' && tries <= RECONNECTIONS,
    heartbeat: PONG_MESSAGE,
    onOpen: () => socket.send(createBindMessage(app, 'weixin')),
    onMessage(text) {
      const { type, content } = parseJson<{ type?: number; content?: string }>(text, {})
      if (type === FrameType.ping) return void socket.send(PONG_MESSAGE)
      const record = parseJson<{ code?: number; sender?: string; content?: string } | undefined>(content, undefined)
      if (type === FrameType.bound) {
        if (record?.code === 200) tries = 1
        else socket.refused()
      }
      if (type === FrameType.signal && record && (record.sender ?? webPage) === webPage)
        requests[record.content ?? '']?.()
    },
  })
  socket.open()
  return socket
}
