import { later } from '@/utils/page'

export default {
  'home/home': later(),
}
