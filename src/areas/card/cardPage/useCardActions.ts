import { chatPeer } from '@/store/handovers'
import { ref } from 'vue'
import {
  CARDS_EXCHANGED_STATUS,
  CardHomePageStyle,
  addCardFolder,
  exchange,
  folderList,
  getCardInfo,
  getCardQrCodeWithAvatar,
  getShareUrl,
  saveCard,
} from '@/api/card'
import { UserType } from '@/api/messages/message'
import { $previewPictures } from '@/globals'
import { $addRecordFunction } from '@/services/session/behaviour'
import { createDefaultShareTemplate, useCardStore } from '@/store/card'
import { failWith, ignoreFailure } from '@/utils/calls/reportFault'
import { accepted } from '@/utils/calls/request'
import { saveImageToPhotosAlbum } from '@/utils/files/download'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { confirm } from '@/utils/pages/confirm'
import { goBack, openPage, pageUrl, previousRoute, rememberCurrentPage, whileHere } from '@/utils/pages/page'
import { sharePage } from '@/utils/pages/share'
import { storedUser } from '@/utils/calls/token'
import { useBusy } from '@/utils/state/useBusy'
import { tellUser, toast } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'
import type { CardActionKey, CardControl } from './cardView'
import type { provideCard } from './useCard'

/** The platform answers with these codes if the users had already exchanged their cards, or if the card was already saved. */
const EXCHANGED_BEFORE = 5001
const SAVED_BEFORE = 5002

const QR_FAILED = '二维码下载失败，请稍后重试'

/** The actions of the card page. A tap on a button runs the action with the `key` of the button. */
export function useCardActions({
  card,
  service,
  sameStore,
  userId,
  viewer,
  own,
  isPreview,
  load,
}: ReturnType<typeof provideCard>) {
  const flags = useCardStore()
  const { run } = useBusy()
  /** Separate from `run`, which ignores taps while a request is running. So the user can still open other pages during a request. */
  const { run: runOpening } = useBusy()
  /** Whether the menu for sharing the card is open. */
  const isSharing = ref(false)
  const qrCode = ref('')

  const record = (actionName: string, actionKey: string, targetId: string | number = userId.value ?? '') =>
    $addRecordFunction({ actionName, actionKey, targetId })

  let folderId: string | number = ''
  async function save() {
    const target = card.value
    if (target.isAddFolder === 1) return '已添加到名片夹，请勿重复添加'
    if (!folderId) {
      const { code, data } = await folderList()
      if (code === 200 && !data?.length) return
      folderId = data?.[0]?.id ?? ''
    }
    const { code, data, message } = await addCardFolder({ businessCardId: target.id, folderId })
    if (code === 200 || code === SAVED_BEFORE) target.isAddFolder = 1
    if (code === 200) record('存入名片', 'SaveCard', data?.cardUserId)
    return code === 200 ? '添加成功' : message
  }

  async function suggestCard() {
    if (await confirm('您未创建名片,是否现在去创建名片?')) await openPage(pageUrl('/pages_card/myCard/editCard/index'))
  }
  async function askForExchange() {
    const target = card.value
    if (target.exchangeStatus === CARDS_EXCHANGED_STATUS) return '已互换名片'
    const ownCard = await whileHere(getCardInfo({ userId: viewer.value }))
    if (ownCard.code === -1) return void suggestCard()
    if (ownCard.code !== 200 || !ownCard.data) throw ownCard
    record('交换名片', 'ExchangeCard', viewer.value)
    const { code, message } = await exchange({ targetUserId: target.userId })
    if (code === EXCHANGED_BEFORE) Object.assign(target, { exchangeStatus: CARDS_EXCHANGED_STATUS, isAddFolder: 1 })
    return message
  }

  /** Opens a chat with the owner of the card, or with the customer service of his shop. */
  async function chat(toUserType: number) {
    if (card.value.styleId !== CardHomePageStyle.art)
      if (toUserType === UserType.shop) record('咨询小店客服', 'ConsultCustomerService')
      else record('咨询个人', 'ConsultPersonage')
    if (own.value || sameStore.value) return openPage(pageUrl('/pages_AIAid/centerMessage/centerMessage'))
    const { name, headImg } = card.value
    chatPeer.put({ name, headImg, userId: Number(userId.value) })
    return openPage(pageUrl('/pages_AIAid/centerMessage/msgdialogue', { toUserType }))
  }

  async function consult() {
    if (!card.value.mobile || !service.value) return
    await openPage(pageUrl('/pages_first_one/purchaseFromPage/purchaseFromPage', { userId: userId.value! }))
    record('付费咨询', 'ConsultPaid')
  }

  /** Opens the settings for sharing the card, and hands the card over to that page, because it shows the card. */
  function openSettings(tab?: 2) {
    const { id: cardId, shareTemplateId: id, welcomeText } = card.value
    const { isPosterPrivate, isWeChatPrivate, isHomePagePrivate, isPublicScoped } = card.value
    flags.setShareSetting(card.value)
    return openPage(
      pageUrl('/pages_card/shareSetting/shareSetting', {
        id,
        cardId,
        welcomeText,
        isPosterPrivate,
        isWeChatPrivate,
        isHomePagePrivate,
        isPublicScoped,
        tab,
      }),
    )
  }

  const codeOf = async () => {
    const answer = await getCardQrCodeWithAvatar({ userId: card.value.userId, isWhite: true }).finally(() =>
      record('打开二维码', 'OpenQR', card.value.userId),
    )
    if (!answer.data?.cardQrCodeUrl) throw answer
    return answer.data.cardQrCodeUrl
  }

  async function showCode() {
    const isStillHere = rememberCurrentPage()
    const code = await codeOf().catch(failWith(QR_FAILED))
    if (isStillHere()) qrCode.value = code
  }

  /**
   * Loads the greeting and the picture for sharing the card in WeChat. The greeting is empty if the owner hasn't changed the default one.
   */
  async function loadShareContent() {
    const { id, welcomeText } = card.value
    const shareContent = await accepted(getShareUrl({ cardId: id }))
      .catch(failWith('生成分享封面失败'))
      .catch(tellUser)
    const greeting = shareContent?.welcomeText || welcomeText
    return {
      welcomeText: greeting === createDefaultShareTemplate().welcomeText ? '' : greeting,
      cardUrl: shareContent?.cardUrl,
    }
  }

  /** Actions that send a request. Each returns the message to show afterwards, if there is one. */
  const requests = { exchange: askForExchange, save, code: showCode }
  type Request = keyof typeof requests
  const isRequest = (key: CardActionKey): key is Request => key in requests
  const actions: Record<Exclude<CardActionKey, Request>, (ratio?: number) => unknown> = {
    edit: () => openPage(pageUrl('/pages_card/myCard/editCard/index')),
    style: () => openPage(pageUrl('/pages_card/themeStyleSetting', { id: card.value.styleId, cardId: card.value.id })),
    chat: () => chat(UserType.person),
    shopChat: () => chat(UserType.shop),
    visits: () =>
      openPage(
        pageUrl('/pages_card/accessLogCenter/accessLogCenter', {
          userCardName: card.value.name,
          userCardAvatar: card.value.headImg,
        }),
      ),
    send: () => {
      isSharing.value = true
    },
    call: () => card.value.mobile && uni.makePhoneCall({ phoneNumber: String(card.value.mobile) }),
    consult,
    picture: () => card.value.headImg && $previewPictures([card.value.headImg], card.value.headImg),
    avatar: (ratio = 1) => {
      flags.setAvatarSetting({ headImg: card.value.headImg, ratio, id: card.value.id })
      return openPage(pageUrl('/pages_card/avatarSetting'))
    },
    score: () => openPage(pageUrl('/pages_card/creditScore/creditScore', { rank: card.value.rank ?? 0 })),
    back: goBack,
    eyes: () => flags.setCardReadyOnly(!flags.readonly),
    mine: () => {
      flags.setCardReadyOnly(false)
      isPreview.value = false
      flags.setCardPreview(false)
      return load('')
    },
    create: () => openPage(pageUrl('/pages_card/myCard/editCard/index')),
    folder: () => (isOpenedFromList() ? goBack() : openPage(pageUrl('/pages_card/cardFolder/cardFolder'))),
    settings: () => openSettings(2),
  }

  return {
    isSharing,
    qrCode,
    act({ key, tap }: CardControl, ratio?: number) {
      if (tap === 'login') showLoginModalSync().catch(ignoreFailure)
      if (tap !== 'run') return
      if (!isRequest(key)) return void runOpening(async () => actions[key](ratio))
      run(async () => {
        const message = await withLoadingCover<string | void>(requests[key], '', false)
        if (message) toast(message)
      })
    },

    // --- the menu for sharing ---
    shareWechat: () =>
      run(async () => {
        const { name, briefIntroduction, headImg, userId } = card.value
        const { welcomeText, cardUrl } = await whileHere(withLoadingCover(loadShareContent, '正在生成名片'))
        await sharePage({
          title: welcomeText || `${name}的个人名片`,
          summary: briefIntroduction,
          imageUrl: cardUrl || headImg,
          query: { userId, inviteCode: storedUser().promotionCode || undefined },
        })
      }),
    showPlacard: () =>
      runOpening(async () => {
        await openPage(pageUrl('/pages_card/posterSetting/posterSetting'))
        isSharing.value = false
      }),
    saveCode: () =>
      run(async () => {
        const save = async () => saveImageToPhotosAlbum(await codeOf())
        await withLoadingCover(save, '', false).catch(failWith(QR_FAILED))
      }),
    savePicture: () =>
      run(async () => {
        const save = async () => {
          const { code, data } = await saveCard({ cardId: card.value.id })
          if (code !== 200 || !data) throw new Error('网络异常')
          await saveImageToPhotosAlbum(data.cardUrl)
        }
        await withLoadingCover(save, '正在保存到相册').finally(() => record('存入相册', 'SavePic'))
      }),
    openSetting: () =>
      runOpening(async () => {
        await openSettings()
        isSharing.value = false
      }),
  }
}

const LISTS = ['pages_card/cardFolder/cardFolder', 'pages_card/swapCard/swapCard']
/** Whether the card was opened from a list of cards. The app then goes back to this list instead of opening a second one. */
export const isOpenedFromList = () => LISTS.includes(previousRoute())
