import { later } from '@/utils/page'

export default {
  'AIFont/aiPaint/aiPaint': later(),
}
