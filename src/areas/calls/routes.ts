import { page, unbuiltPage } from '@/utils/pages/page'
import type { Id } from '@/utils/text/id'
import type { RecordingQuery } from './liveRecording/liveSocket'
import type { RoomQuery } from './meetingRoom/useMeetingRoom'
import { sampleTranscriptTask } from './recordingTranscript/sample'

/** The address of each page of this area, and the file that shows it. */
export default {
  'pages_AIAid/RecordingSetting/RecordingSetting': page<{ type: Id }>('recordingSettings/recordingSettings.vue', '', {
    sample: { type: 2 },
  }),
  'pages_AIAid/audioRecord/audioRecord': page('recordingKinds.vue'),
  'pages_AIAid/collectionPage/collectionPage': page<{ oid?: Id }>('collectFee/collectFee.vue', '', {
    sample: { oid: 9102 },
  }),
  'pages_AIAid/recordHistory/recordHistory': page<{ type: Id }>('recordings/recordings.vue', '', {
    sample: { type: 2 },
  }),
  'pages_AIAid/recordPage/recordPage': page<RecordingQuery>('liveRecording/liveRecording.vue', '会议记录', {
    sample: { key: 'cn', translateValue: 'en', price: '', type: 1 },
  }),
  'pages_AIAid/transferRoom/transferRoom': page('recordingTranscript/recordingTranscript.vue', '', {
    stored: { currentRecord: sampleTranscriptTask },
  }),
  'pages_media/meetingRoom/meetingRoom': page<RoomQuery>('meetingRoom/meetingRoom.vue', '', {
    sample: { roomId: 50001, userId: 4096, enableMic: true, enableCamera: true },
  }),
  'pages_media/meetingRoom/meetingRoomConfig': page<{ id?: string | number }>('meetingRoom/joinMeeting.vue'),
  'pages_media/soundTransfer/soundTransfer': page('speechRecognition/speechRecognition.vue', '语音识别'),
  'pages_media/transferRoom/transferRoom': page<{ billingId: string | number; userName?: string }>(
    'callTranscript.vue',
    '',
    { sample: { billingId: 8007 } },
  ),
  'pages_media/videoCall/videoCall': unbuiltPage('videoRoom.vue'),
  'pages_media/voiceRoom/voiceRoom': unbuiltPage('voiceRoom.vue'),
  'pages_video/video-call/video-call': page<Record<'roomId' | 'userId' | 'callUserId', string | number>>(
    'callScreen/callScreen.nvue',
    '',
    {
      style: { navigationBarTextStyle: 'white' },
      sample: {
        roomId: 4711,
        userId: 1002,
        callUserId: 1004,
      },
    },
  ),
}
