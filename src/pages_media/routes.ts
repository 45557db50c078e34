import { page } from '@/utils/page'

export default {
  'soundTransfer/soundTransfer': page('语音识别'),
  'transferRoom/transferRoom': page<{ billingId: string | number; userName?: string }>('', { billingId: 7101 }),
}
