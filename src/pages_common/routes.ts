import { later } from '@/utils/page'

export default {
  'cropperImage/cropperImage': later(),
}
