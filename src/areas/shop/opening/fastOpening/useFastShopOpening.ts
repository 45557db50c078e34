import { onShow } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { AuthenticationStatus, addRealname } from '@/api/account/user'
import { queryMyStore } from '@/api/basics'
import { getCardInfo, queryStoreService } from '@/api/card'
import { fastOpenStoreAddOrder } from '@/api/shop/opening'
import { StoreStatus } from '@/api/shop/shop'
import { useShopPackages } from '@/areas/shop/opening/usePackages'
import { useFormFields } from '@/services/pages/useFormFields'
import { useCertification } from '@/services/shops/certification'
import { loadCurrentServicePlace } from '@/services/shops/publishPlace'
import { onUserChange } from '@/services/session/signals'
import { getInvitationCode, storeInvitation } from '@/utils/pages/invitation'
import { goBackAfter, pageUrl, rememberCurrentPage, whileHere } from '@/utils/pages/page'
import { useFormCheck } from '@/utils/pages/useFormCheck'
import { inBackground } from '@/utils/calls/request'
import { isMobileNumber } from '@/utils/text/text'
import { storedUser } from '@/utils/calls/token'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { useShopOpening } from '@/areas/shop/opening/useShopOpening'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { findShopOpeningProblem, type ConsultForm, type ShopForm } from './openingProblem'

/** The form that opens a shop and, if the user wants it, a consultation service. */
export function useFastShopOpening(inviteCode?: string) {
  const shop = useFormFields<ShopForm>({
    begin: {
      storeName: '',
      mobile: '',
      introductionText: '',
      currentLabelList: [],
      name: '',
      reccode: '',
    },
    draft: 'fastOpening',
    secret: ['name', 'reccode'],
  })
  const { form } = shop
  const isAgree = ref(false)
  const isOpenConsul = ref(true)
  const consult = useFormFields<ConsultForm>({
    begin: {
      detailedDescription: '',
      categoryId: '',
      categoryName: '',
      userName: '',
      price: 1,
      publishAddress: '',
      publishLongitude: '',
      publishLatitude: '',
      businessDays: [],
    },
    draft: 'openingConsultation',
  })
  const { form: formData } = consult
  const offer = useShopPackages()
  const { certification, load: queryCertification } = useCertification('open')
  const { busy: openLoading, run } = useBusy()
  const { confirming, open } = useShopOpening(
    pageUrl('/pages_card/myCard/cardDetail/index', { userId: '', tab: 'consultancy' }),
  )

  /**
   * The details that are missing on the user's business card, so that the form has to ask for them. Undefined until the card is loaded.
   */
  const missing = ref<Record<'mobile' | 'introduction' | 'labels', boolean>>()
  async function queryHasCard() {
    const { userId } = storedUser()
    const cardStatus = userId && (await queryStoreService({ userId }, inBackground).catch(ignoreFailure))
    const answer =
      cardStatus &&
      cardStatus.data?.hasBusinessCard &&
      (await getCardInfo({ userId }, inBackground).catch(ignoreFailure))
    const card = answer && answer.code === 200 ? answer.data : undefined
    const { mobile = '', briefIntroduction = '', professionInfo } = card ?? {}
    const labels = (professionInfo ?? []).map(({ content, id, professionId }) => ({ content, id, professionId }))
    // the details on the business card replace what the user has typed before, because the form only shows fields for missing details
    const cardValues: Partial<ShopForm> = {
      ...(mobile && { mobile }),
      ...(briefIntroduction && { introductionText: briefIntroduction }),
      ...(labels.length && { currentLabelList: labels }),
    }
    Object.assign(form.value, cardValues)
    shop.fill(cardValues)
    missing.value = {
      mobile: !isMobileNumber(mobile),
      introduction: !briefIntroduction,
      labels: !labels.length,
    }
  }

  /** Leaves the page if the user has a shop already. A shop that he is just ordering on this page doesn't count. */
  async function queryShop() {
    const isHere = rememberCurrentPage()
    const answer = await queryMyStore(undefined, inBackground).catch(ignoreFailure)
    if (openLoading.value || answer?.code !== 200 || !answer.data || answer.data.storeStatus === StoreStatus.none)
      return
    if (isHere()) toast('您已开通小店')
    goBackAfter(1500, isHere)
  }

  if (inviteCode) storeInvitation({ inviteCode })
  offer.packages.reload()
  queryHasCard()
  loadCurrentServicePlace().then(place => place && consult.fill(place))
  onUserChange(queryHasCard)
  onShow(() => {
    if (openLoading.value) return
    queryCertification()
    queryShop()
  })

  const verified = computed(() => certification.authenticationStatus === AuthenticationStatus.verified)
  async function verify() {
    const { name, reccode } = form.value
    const answer = await addRealname({ cardName: name.trim(), realnameType: 1, idNumber: reccode.trim() })
    if (answer.code !== 200) {
      queryCertification() // the platform may have refused because the user's identity is verified already, so the app checks this again
      throw answer
    }
    // a second try must not verify the user again, because the platform would refuse that
    certification.authenticationStatus = AuthenticationStatus.verified
  }
  const isComplete = useFormCheck(() =>
    findShopOpeningProblem(form.value, isOpenConsul.value ? formData.value : undefined, verified.value, isAgree.value),
  )
  const toOpen = () =>
    run(async () => {
      if (!isComplete()) return
      if (!verified.value) await whileHere(verify())
      const ordered = await open(
        fastOpenStoreAddOrder,
        {
          storeName: form.value.storeName.trim(),
          mobile: form.value.mobile.trim(),
          client: 'XCX_VX' as const,
          productSpecificationId: offer.cardId.value!,
          customInviteCode: getInvitationCode(),
          briefIntroduction: form.value.introductionText,
          professionInfo: form.value.currentLabelList,
          ...(isOpenConsul.value && { consultancyAddDTO: formData.value }),
        },
        offer.cardItem.value?.price ?? 0,
      )
      // the order may have failed because the user's identity is no longer verified, so the app checks this again
      if (!ordered) return void queryCertification()
      shop.accept()
      consult.accept()
    })

  return { form, isAgree, missing, isOpenConsul, formData, offer, verified, openLoading, confirming, toOpen }
}
