import { later, page } from '@/utils/page'

export default {
  'meetingRoom/meetingRoom': page<{
    roomId: string | number
    userId: string | number
    enableMic?: boolean
    enableCamera?: boolean
  }>('', { roomId: 50001, userId: 4096, enableMic: true, enableCamera: true }),
  'meetingRoom/meetingRoomConfig': page<{ id?: string | number }>(),
  'soundTransfer/soundTransfer': page('语音识别'),
  'transferRoom/transferRoom': page<{ billingId: string | number; userName?: string }>('', { billingId: 7101 }),
  'videoCall/videoCall': later(),
  'voiceRoom/voiceRoom': later(),
}
