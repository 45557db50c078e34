import { setShareParam, shareConsultCard, shareConsultPlacard } from '@/api/consult'
import { SharedCardConsumeType, getUUID } from '@/api/orders/order'
import { whileHere } from '@/utils/pages/page'
import { accepted } from '@/utils/calls/request'
import { sharePage } from '@/utils/pages/share'
import { storedUser } from '@/utils/calls/token'
import { withLoadingCover } from '@/utils/state/loadingCover'
import type { NormalizedConsultCard } from '@/areas/consult/services/useTopUpSheet'

/** Creates the key that a friend needs to receive a shared consultation card. Each link and each poster gets a new key. */
async function shareKey(cardNo: string) {
  const uuid = await accepted(getUUID())
  const share = {
    cardNo,
    buyUserId: storedUser().userId!,
    uuid,
    checkCode: Date.now(),
    consumeType: SharedCardConsumeType.all,
    customTime: 0,
    expireDays: 0,
  }
  return accepted(setShareParam(share))
}

/** Shares a consultation card as a link in a WeChat chat. */
export async function shareCardInWeChat({ id, cardNo, buyUserUserName, serviceIntroduction }: NormalizedConsultCard) {
  const prepare = async () => ({
    key: await shareKey(cardNo),
    imageUrl: await accepted(shareConsultCard({ cardNo })),
  })
  const { key, imageUrl } = await whileHere(withLoadingCover(prepare, '加载中'))
  await sharePage({
    title: `${buyUserUserName || storedUser().nickName || ''}给你分享了一张咨询卡`,
    summary: serviceIntroduction ?? '',
    imageUrl,
    href: '/pages_first_one/seekAdviceFromSharePage/seekAdviceFromSharePage',
    query: { key, cardId: id },
  })
}

/** Returns the picture of a poster with a QR code that leads to the shared consultation card. */
export async function createCardPoster({ id, cardNo }: NormalizedConsultCard) {
  const key = await shareKey(cardNo)
  return accepted(shareConsultPlacard({ cardNo, qrCodeParam: `key=${key}&cardId=${id}` }))
}
