import { sharedCard } from '@/store/handovers'
import { watch } from 'vue'
import { type SharedCardClaim, shareToFriend } from '@/api/orders/order'
import { useStore } from '@/store'
import { confirm } from '@/utils/pages/confirm'
import { parseJson } from '@/utils/text/text'
import { useBusy } from '@/utils/state/useBusy'
import { tell, toast } from '@/utils/state/toast'

/** Takes a shared card for the user: who is signed in is asked first, everybody else gets it with the login. */
export function useSharedCard(claimed: () => void) {
  const store = useStore()
  const { run } = useBusy()
  let received: SharedCardClaim | undefined // kept here too, as a login by password empties the storage

  const claim = () =>
    run(async () => {
      const card = received ?? sharedCard.read()
      if (!card) return
      const { buyUserId, consumeType, customTime, cardNo, checkCode, shareDate, expireDays, uuid } = card
      const answer = await shareToFriend({
        buyUserId,
        consumeType,
        customTime,
        cardNo,
        checkCode,
        shareDate,
        expireDays,
        uuid,
      })
      if (answer.code !== 200) return tell(answer)
      sharedCard.drop()
      received = undefined
      toast('领取成功')
      claimed()
    })
  watch(
    () => store.isLogin,
    signedIn => {
      if (signedIn) claim()
    },
  )

  /** Takes the text that the link carries. */
  return async function receive(text: string) {
    received = parseJson<SharedCardClaim | undefined>(text, undefined)
    if (!received) return
    sharedCard.put(received)
    if (!store.isLogin) return
    const question = { title: '提示', message: '领取咨询卡', width: '600rpx', confirmTxtColor: '#f00' }
    if (await confirm(question)) claim()
  }
}
