import { callIosPlugin, openBroadcastScreen } from '@/platform/plugins'
import { isIos } from '@/platform/system'
import { pageUrl, rememberCurrentPage } from '@/utils/pages/page'
import { getToken } from '@/utils/calls/token'
import { type LiveRoom, LiveStatus, LiveType, liveInfo } from '@/api/home/live'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { tellUser, toast } from '@/utils/state/toast'
import { writeStorage } from '@/platform/phoneStorage'

const opener = (url: string) => () => uni.navigateTo({ url })
const toastAction = (title: string) => () => toast(title)

function androidAction(room: LiveRoom) {
  const {
    id,
    viewerShip,
    liveName,
    likeNum,
    isLike,
    mainImage,
    recordUrl,
    liveUrl,
    chargeType,
    havePaid,
    introduction,
    prices,
    originalPrices,
    userId,
    liveType,
    roleType,
  } = room
  const shared = { chargeType, havePaid, introduction, prices, originalPrices, userId }
  const head = { id, viewerShip, liveName, likeNum, isLike, mainImage }
  if (Number(room.liveStatus) === LiveStatus.ended || Number(liveType) === LiveType.recorded)
    return opener(
      pageUrl('/pages_three_level/libraryHome/components/liveVodPlayer/liveVodPlayer', {
        ...head,
        recordUrl,
        ...shared,
        liveType,
        roleType,
      }),
    )
  if (roleType === 'ROLE_ANCHOR') return () => openBroadcastScreen(room)
  return opener(
    pageUrl('/pages_three_level/libraryHome/components/livePlayer/livePlayer', { ...head, liveUrl, ...shared }),
  )
}

async function openOnIos(room: LiveRoom, replay: boolean) {
  const status = Number(room.liveStatus)
  const token = getToken() && `bearer ${getToken()}`
  if (replay || (room.roleType === 'ROLE_ANCHOR' && status === LiveStatus.ended)) {
    await callIosPlugin('openPVZBDemanWith', {
      PlayUrl: room.recordUrl,
      RoomId: JSON.stringify(room.id),
      MainImage: room.mainImage,
      nickName: room.liveName,
      token,
      mobile: ' ',
    })
    return
  }
  if (room.roleType === 'ROLE_ANCHOR') {
    if ([0, 1, 4].includes(status))
      await callIosPlugin('openPVZBZhuBoWith', {
        userId: String(room.userId),
        Qulity: '1',
        nickName: room.liveName,
        StreamId: String(room.id),
        token,
      })
    return status === LiveStatus.expired ? toastAction('直播过期关闭!') : undefined
  }
  if (room.roleType !== 'ROLE_AUDIENCE') return toastAction('未知主播身份类型!')
  const recorded = Number(room.liveType) === LiveType.recorded
  writeStorage(recorded ? 'iOSRecordLiveData' : 'iOSLiveData', JSON.stringify(room))
  return opener(
    recorded
      ? pageUrl('/pages_three_level/RecordAudienceComponentView/RecordAudienceComponentView', { dat: 'iOSdataStr' })
      : pageUrl('/pages_three_level/iOSCompment/iOSCompment', { dat: 'iOSdataStr' }),
  )
}

/** Loads a live room and opens it in the player for this phone and this user. */
export async function openLiveRoom(id: string | number, replay = false) {
  const isHere = rememberCurrentPage()
  const answer = await withLoadingCover(() => liveInfo({ id }), '加载中').catch(
    failure => failure as Awaited<ReturnType<typeof liveInfo>>,
  )
  const isRefused = answer.code !== 200
  const room = !isRefused && isHere() ? answer.data : undefined
  const next = room && (isIos() ? await openOnIos(room, replay) : androidAction(room))
  if (isRefused) tellUser(answer)
  next?.()
}
