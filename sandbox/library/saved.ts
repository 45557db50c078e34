// The collection centre: everything that a user has collected or viewed
import * as calls from '@/api/library/saved'
import { ReactionTargetKind } from '@/api/works/works'
import { sameId, type Id } from '@/utils/text/id'
import { answer, pageOf } from '../answers'
import { removeInteractions, interactionsOfUser, setInteraction } from '../interactions'
import { serviceOf, workVisibleTo } from '../shopping/catalogue'
import { workFiguresOf } from '../works/likes'
import { textByKey } from './texts'

const collectionInteractions = (userId: Id, bizId: Id) =>
  interactionsOfUser('keep', userId).filter(({ target }) => sameId(target, bizId))
export const isSaved = (userId: Id, bizId: Id) => collectionInteractions(userId, bizId).length > 0

answer(calls.clickCollect, ({ bizId, bizType, paramJson }, { user }) => {
  // The page 收藏中心 sends the type BZFW when the user saves a service. The sandbox stores the type that all other pages send for services.
  const isService = bizType === 'BZFW' && serviceOf(bizId)
  setInteraction('keep', user.userId, isService ? ReactionTargetKind.service : bizType, bizId, true, paramJson)
})
answer(calls.cancelCollect, ({ bizId }, { user }) => {
  removeInteractions(collectionInteractions(user.userId, bizId))
})

type Row = calls.CollectionEntry & calls.HistoryEntry
const PICTURES = 3
const rowsOf = (act: 'keep' | 'see', viewer: Id) =>
  interactionsOfUser(act, viewer).flatMap(({ kind, target, time, item }): Row[] => {
    const row = (kind: string, thing: object): Row[] => [
      {
        ...thing,
        bizId: target,
        bizType: kind,
        dataType: kind,
        paramJson: JSON.stringify(thing),
        createTime: time,
        bizCreateTime: time,
      },
    ]
    const service = Number(kind) === ReactionTargetKind.service && serviceOf(target)
    if (service) {
      const { productId, name, about, image, price, sold } = service
      const item = { productId, servicesId: productId, servicesName: name, brief: about, img: image }
      return row(act === 'keep' ? 'BZFW' : 'ZYFW', { ...item, minPrice: price, salesVolume: sold })
    }
    const work = Number(kind) === ReactionTargetKind.work && workVisibleTo(viewer, target)
    if (work) {
      const { id, userId, content: titleName, images: imgs, video, comments: commemtNum } = work
      const look = { titleName, imgs, commemtNum, readNum: workFiguresOf(work).views }
      // The app has a separate page for works that were made with AI. This page needs the field `aiImgWorkId`.
      if (work.made)
        return row('YC', { ...look, aiImgWorkId: id, tyxTopicId: userId, dataType: 'YC', showType: PICTURES })
      return row('YC', { ...look, workId: id, showType: video ? 4 : PICTURES })
    }
    const text = textByKey(target)
    if (text) {
      const { fileName, nodeText, hot } = text
      const names = { title: fileName, titleName: fileName, content: nodeText, readNum: hot, showType: 1 }
      return row(text.dataType as string, { ...text, ...names })
    }
    return item ? row(kind, JSON.parse(item) as object) : []
  })
const CHIPS: Record<string, string> = { MB: 'MB', YC: 'YC', BZFW: 'FW', ZYFW: 'FW', YJCW: 'FW' }
const filterByChip = (rows: Row[], chip: string) =>
  rows.filter(
    ({ bizType, showType }) =>
      !chip || (chip === 'TW' ? bizType === 'YC' && showType === PICTURES : (CHIPS[bizType] ?? 'ZH') === chip),
  )
answer(calls.getCollectList, ({ bizType, ...query }, { user }) =>
  pageOf(filterByChip(rowsOf('keep', user.userId), bizType), query),
)
answer(calls.getAllBrowsingHistory, ({ bizType, ...query }, { user }) =>
  pageOf(filterByChip(rowsOf('see', user.userId), bizType), query),
)
