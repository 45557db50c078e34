import { sharedMinutesCard } from '@/store/handovers'
import { watch } from 'vue'
import { type SharedMinutesCard, shareToFriend } from '@/api/orders/order'
import { useStore } from '@/store'
import { confirm } from '@/utils/pages/confirm'
import { parseJson } from '@/utils/text/text'
import { useBusy } from '@/utils/state/useBusy'
import { tellUser, toast } from '@/utils/state/toast'

/** Claims a consultation card that a friend has shared. A signed-in user is asked first; a visitor gets the card when he logs in. */
export function useSharedCardClaim() {
  const store = useStore()
  const { run } = useBusy()
  // the card from the link is also kept in memory, because a login by password clears the phone's storage
  let received: SharedMinutesCard | undefined

  const claim = () =>
    run(async () => {
      const card = received ?? sharedMinutesCard.read()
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
      if (answer.code !== 200) return tellUser(answer)
      sharedMinutesCard.drop()
      received = undefined
      toast('领取成功')
    })
  watch(
    () => store.isLogin,
    signedIn => {
      if (signedIn) claim()
    },
  )

  /** Asks a signed-in user whether he wants the consultation card that a friend shares. `text` comes from the friend's link. */
  return async function receive(text: string) {
    received = parseJson<SharedMinutesCard | undefined>(text, undefined)
    if (!received) return
    sharedMinutesCard.put(received)
    if (!store.isLogin) return
    const question = { title: '提示', message: '领取咨询卡', width: '600rpx', confirmTxtColor: '#f00' }
    if (await confirm(question)) claim()
  }
}
