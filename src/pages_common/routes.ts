import { page } from '@/utils/page'

export default {
  'cropperImage/cropperImage': page('裁剪图片'),
}
