import type { NetworkCardRow } from '@/api/home/home'
import { $addRecordFunction } from '@/services/session/behaviour'
import { pageUrl } from '@/utils/pages/page'

export function openBusinessCard({ userId }: NetworkCardRow) {
  $addRecordFunction({ actionName: '认识TA', actionKey: 'CardHome002', targetId: userId })
  uni.navigateTo({ url: pageUrl('/pages_card/myCard/cardDetail/index', { userId }) })
}
