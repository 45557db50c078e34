import { later } from '@/utils/page'

export default {
  'webView/webView': later(),
}
