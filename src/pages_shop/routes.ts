import { later, page } from '@/utils/page'
import type { PublishQuery } from './publish/useListing'

export default {
  'fastOpenShop/fastOpenShop': later(),
  'openShop/shopStatus': later(),
  'publish/components/imageTailor': page('裁剪图片'),
  'publish/preview': page('预览专业服务商品'),
  'publish/publish': page<PublishQuery>(
    '发布服务商品',
    { editId: 501, back: true },
    { 'app-plus': { popGesture: 'none' } },
  ),
  'storeCenter/storeCenter': later(),
}
