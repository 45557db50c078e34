import { computed, ref } from 'vue'
import { isVerified } from '@/api/account/user'
import { activationPromotion, addRealnameForSignatureImg, fillSignatureImg } from '@/api/partners/commissions'
import { findNameProblem } from '@/areas/partners/services/realName'
import { storeFileByBackend } from '@/services/files/upload'
import { fetchUserRecord } from '@/services/session/userInfo'
import { pageUrl, rememberCurrentPage } from '@/utils/pages/page'
import { useFormCheck } from '@/utils/pages/useFormCheck'
import { useBusy } from '@/utils/state/useBusy'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { useRecord } from '@/services/pages/useRecord'

const ALREADY_ACTIVE = 6000

/**
 * Makes the user a promoter. He signs with his finger, and enters his name and ID number unless the platform has checked them before. After
 * a failure, the steps that have succeeded aren't repeated.
 */
export function usePromoterActivation() {
  const user = useRecord(fetchUserRecord)
  user.reload()
  const verified = computed(() => isVerified(user.record.value))

  const cardName = ref('')
  const idNumber = ref('')
  const isPadOpen = ref(false)
  const hasDrawn = ref(false)
  let signatureImg = ''
  let isSignatureSubmitted = false
  const { busy, run } = useBusy()
  const isComplete = useFormCheck(() =>
    isSignatureSubmitted || verified.value ? undefined : findNameProblem(cardName.value, idNumber.value),
  )

  async function submitSignature() {
    if (isSignatureSubmitted) return
    const answer = await (
      verified.value
        ? fillSignatureImg({ realnameType: 1, signatureImg })
        : addRealnameForSignatureImg({
            signatureImg,
            cardName: cardName.value,
            realnameType: 1,
            idNumber: idNumber.value,
          })
    ).catch(async (failure: unknown) => {
      await user.renew() // loads the user's record again, because the platform may have accepted his name although the answer was lost
      throw failure
    })
    if (answer.code !== 200) throw answer
    isSignatureSubmitted = true
  }
  async function activate() {
    const isHere = rememberCurrentPage()
    await withLoadingCover(async () => {
      await submitSignature()
      const answer = await activationPromotion({ isConsentPromotion: 1 })
      if (answer.code !== 200 && answer.code !== ALREADY_ACTIVE) throw answer
    })
    if (isHere()) uni.redirectTo({ url: pageUrl('/pages_draw/partner/partner') })
  }

  return {
    user,
    verified,
    cardName,
    idNumber,
    isPadOpen,
    /** Whether the user has drawn something on the pad for his signature. */
    hasDrawn,
    busy,
    start() {
      if (!isComplete()) return
      if (signatureImg) return run(activate)
      hasDrawn.value = false
      isPadOpen.value = true
    },
    /**
     * Uploads the signature, whose path is `picture`, and activates the user. The pad stays open until the upload has succeeded, so that
     * the user can try again.
     */
    sign: (picture: string) =>
      run(async () => {
        signatureImg = await withLoadingCover(() => storeFileByBackend(picture, '上传图片失败'))
        isPadOpen.value = false
        await activate()
      }),
  }
}
