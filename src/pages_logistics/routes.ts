import { later } from '@/utils/page'

export default {
  'index/index': later(),
}
