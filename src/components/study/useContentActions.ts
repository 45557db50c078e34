import { type StudyContentItem, getContentById, praise } from '@/api/essays/study'
import { cancelCollect, clickCollect } from '@/api/library/saved'
import { AUTHOR_USER_TYPE } from '@/api/works/works'
import { userAttentionYxAdd } from '@/api/writing/document'
import { onChanged } from '@/store/changes'
import { requireLogin, updateFollow } from '@/services/works/useWorkActions'
import { useStore } from '@/store'
import { inBackground, type ApiResponse } from '@/utils/calls/request'
import { tellUser } from '@/utils/state/toast'
import { useToggle } from '@/utils/state/useToggle'
import { sameId } from '@/utils/text/id'

type Changes = Partial<StudyContentItem>

/**
 * Lets the user like and collect content and follow its author. All open lists show a change at once, and take it back if the platform
 * refuses it.
 */
export function useContentActions(items: () => StudyContentItem[]) {
  onChanged('content', ({ id, ...changes }) => {
    for (const item of items()) if (sameId(item.id, id)) Object.assign(item, changes)
  })
  onChanged('author', ({ id, isAttention }) => {
    for (const item of items()) if (sameId(item.commonTopicId, id)) item.isAttention = isAttention
  })
  const toggle = useToggle()

  async function change(
    item: StudyContentItem,
    before: Changes,
    after: Changes,
    send: () => Promise<ApiResponse<unknown>>,
  ) {
    if (!requireLogin()) return
    const names = Object.keys(after) as (keyof StudyContentItem)[]
    function announce(changes: Changes, hasFailed?: boolean) {
      useStore().setUpdateText({ content: { id: item.id, ...changes } })
      const { isAttention } = changes
      if (isAttention !== undefined && item.commonTopicId) updateFollow(item.commonTopicId, !!isAttention, hasFailed)
    }
    /**
     * Loads the state of the tapped button again, such as whether the user has liked the content. It is called when the answer to his tap
     * was lost: the platform may have stored the tap, and then the next tap would undo it.
     */
    async function readState() {
      const { id, commonTopicId } = item
      const { data } = await getContentById({ id, commonTopicId }, inBackground)
      announce(Object.fromEntries(names.map(name => [name, data[name]])))
      return !!data[names[0]!] !== !!before[names[0]!]
    }
    await toggle(`${names[0]}/${item.id}`, send, readState, {
      show: () => announce(after),
      undo: () => announce(before, true),
    })
  }
  const countAfterTap = (count: number | undefined, wasOn: unknown) => Math.max(0, (count ?? 0) + (wasOn ? -1 : 1))

  return {
    like: (item: StudyContentItem) =>
      change(
        item,
        { isPraise: item.isPraise, praiseNum: item.praiseNum },
        { isPraise: !item.isPraise, praiseNum: countAfterTap(item.praiseNum, item.isPraise) },
        () => praise({ type: 'QOWORKS', targetId: item.id }),
      ),
    collect: (item: StudyContentItem) =>
      change(
        item,
        { isCollection: item.isCollection, collectionNum: item.collectionNum },
        { isCollection: !item.isCollection, collectionNum: countAfterTap(item.collectionNum, item.isCollection) },
        () => (item.isCollection ? cancelCollect : clickCollect)({ bizType: 'AIQO', bizId: item.id, paramJson: '' }),
      ),
    follow: (item: StudyContentItem) =>
      change(item, { isAttention: item.isAttention }, { isAttention: !item.isAttention }, async () => {
        const answer = await userAttentionYxAdd({ toUserId: item.commonTopicId ?? '', toUserType: AUTHOR_USER_TYPE })
        if (answer.code === 200) tellUser(answer.data)
        return answer
      }),
  }
}
