import { ref } from 'vue'
import { type LibraryDocument, homePraise, yxhomeTopicContent } from '@/api/library/reader'
import { cancelCollect, clickCollect } from '@/api/library/saved'
import { type LibraryTextIds, ReaderTextType } from '@/api/writing/document'
import { $addRecordFunction } from '@/services/session/behaviour'
import { onUserChange } from '@/services/session/signals'
import { requireLogin } from '@/services/works/useWorkActions'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { inBackground, type ApiResponse } from '@/utils/calls/request'
import { useToggle } from '@/utils/state/useToggle'
import { toast } from '@/utils/state/toast'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'
import { documentKindOf, type ReaderQuery } from './documentKinds'

const NEWS_KIND = 'MDPV'

/** Lets the user like a document and add it to his collection. */
export function useDocumentActions(type: ReaderQuery['type'], md5: string, topic?: LibraryTextIds) {
  const isNews = Number(type) === ReaderTextType.news
  const document = ref<LibraryDocument>({ textMd5: md5, dataType: documentKindOf(type).dataType })
  const toggle = useToggle()
  /** Whether the app knows if the user has liked the document or added it to his collection (收藏). */
  const isStateKnown = ref(false)
  const startRequest = trackLatestRequest()

  async function load() {
    if (!topic) return
    const isLatest = startRequest()
    const { tyxTopicId: topicId, ...about } = topic
    const answer = await yxhomeTopicContent({ ...about, topicId }, inBackground)
    if (answer.code !== 200 || !answer.data) throw answer
    if (!isLatest()) return
    document.value = answer.data
    isStateKnown.value = true
  }
  onUserChange(() => {
    isStateKnown.value = false
    load().catch(ignoreFailure)
  })
  /**
   * Likes or collects the document, or undoes that. The same request does both, so the app first loads whether the user has liked or
   * collected the document.
   */
  const switchState = (name: 'praise' | 'collection', send: () => Promise<ApiResponse>) =>
    toggle(
      name,
      async () => {
        if (!isStateKnown.value) await load()
        return send()
      },
      async () => {
        const before = !!document.value[name]
        await load() // The request may have succeeded although its answer was lost. With an old state, the next tap would undo the change.
        return !!document.value[name] !== before
      },
    )
  function change(changes: Partial<LibraryDocument>, actionName: string, actionKey: string) {
    Object.assign(document.value, changes)
    $addRecordFunction({ actionName, actionKey, targetId: document.value.textMd5 })
  }
  const kind = () => (isNews ? NEWS_KIND : document.value.dataType)

  async function praise() {
    if (!requireLogin()) return
    const done = await switchState('praise', () => homePraise({ targetId: document.value.textMd5, type: kind() }))
    if (!done) return
    const { praise: isPraised, praiseNum: count = 0 } = document.value
    if (isPraised) change({ praise: false, praiseNum: Math.max(count - 1, 0) }, '取消点赞资料', 'Datum-014')
    else change({ praise: true, praiseNum: count + 1 }, '点赞资料', 'Datum-006')
  }
  async function collect() {
    if (!requireLogin()) return
    const done = await switchState('collection', () => {
      const { textMd5, collection, contentValidity: remark, tyxTopicId } = document.value
      const request = {
        bizId: textMd5,
        bizType: kind(),
        paramJson: JSON.stringify(document.value),
        ...(isNews ? { remark } : { tyxTopicId }),
      }
      return (collection ? cancelCollect : clickCollect)(request)
    })
    if (!done) return
    const { collection: isCollected, collectNum: count = 0 } = document.value
    if (isCollected)
      return change({ collection: false, collectNum: Math.max(count - 1, 0) }, '取消收藏资料', 'Datum-015')
    toast('收藏成功')
    change({ collection: true, collectNum: count + 1 }, '收藏资料', 'Datum-007')
  }
  return { document, isStateKnown, load, praise, collect }
}
