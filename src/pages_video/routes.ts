import { later, page } from '@/utils/page'

export default {
  'addVideo/addVideo': later(),
  'index/index': later(),
  'video-call/video-call': page<Record<'roomId' | 'userId' | 'callUserId', string | number>>('', {
    roomId: 4711,
    userId: 1002,
    callUserId: 1004,
  }),
}
