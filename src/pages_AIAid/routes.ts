import { later } from '@/utils/page'

export default {
  'centerMessage/centerMessage': later(),
  'centerMessage/interactionMessage': later(),
  'centerMessage/msgdialogue': later(),
  'commonDownLoadPage/commonDownLoadPage': later(),
  'evaluate/evaluate': later(),
  'informationAi/dialogue': later(),
  'informationAi/informationAi': later(),
  'webView/webView': later(),
}
