import { later } from '@/utils/page'

export default {
  'transferRoom/transferRoom': later(),
}
