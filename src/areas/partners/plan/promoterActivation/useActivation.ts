import { computed, ref } from 'vue'
import { isVerified } from '@/api/account/user'
import { activationPromotion, addRealnameForSignatureImg, fillSignatureImg } from '@/api/partners/commissions'
import { nameProblem } from '@/areas/partners/services/realName'
import { sendFile } from '@/services/files/upload'
import { fetchUserRecord } from '@/services/session/userInfo'
import { pageUrl, stillHere } from '@/utils/pages/page'
import { useProblems } from '@/utils/pages/useProblems'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { covered } from '@/utils/state/loadingCover'
import { useRecord } from '@/services/pages/useRecord'

const ACTIVE_ALREADY = 6000

/** A user becomes a promoter by his signature, and by his name where that is not verified yet. A step that was accepted is not sent again. */
export function useActivation() {
  const user = useRecord(fetchUserRecord)
  user.reload()
  const verified = computed(() => isVerified(user.record.value))

  const cardName = ref('')
  const idNumber = ref('')
  const padOpen = ref(false)
  const signed = ref(false)
  let signatureImg = ''
  let recorded = false
  const { busy, run } = useBusy()
  const isComplete = useProblems(() =>
    recorded || verified.value ? undefined : nameProblem(cardName.value, idNumber.value),
  )

  async function record() {
    if (recorded) return
    const answer = await (
      verified.value
        ? fillSignatureImg({ realnameType: 1, signatureImg })
        : addRealnameForSignatureImg({
            signatureImg,
            cardName: cardName.value,
            realnameType: 1,
            idNumber: idNumber.value,
          })
    ).catch(async (lost: unknown) => {
      await user.renew() // the name may be proved all the same
      throw lost
    })
    if (answer.code !== 200) throw answer
    recorded = true
  }
  async function activate() {
    const isHere = stillHere()
    await covered(async () => {
      await record()
      const answer = await activationPromotion({ isConsentPromotion: 1 })
      if (answer.code !== 200 && answer.code !== ACTIVE_ALREADY) throw answer
    })
    if (isHere()) uni.redirectTo({ url: pageUrl('/pages_draw/partner/partner') })
  }

  return {
    user,
    verified,
    cardName,
    idNumber,
    padOpen,
    /** Something has been drawn. */
    signed,
    busy,
    start() {
      if (!isComplete()) return
      if (signatureImg) return run(activate)
      signed.value = false
      padOpen.value = true
    },
    /** The drawing, as a file. It stays on the pad until it is stored. */
    sign: (picture: string) =>
      run(async () => {
        const answer = await covered(() => sendFile(picture)).catch(() => undefined)
        if (answer?.code !== 200 || !answer.data) return toast('上传图片失败', { mask: true })
        signatureImg = answer.data
        padOpen.value = false
        await activate()
      }),
  }
}
