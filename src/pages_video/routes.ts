import { later } from '@/utils/page'

export default {
  'addVideo/addVideo': later(),
  'index/index': later(),
  'video-call/video-call': later(),
}
