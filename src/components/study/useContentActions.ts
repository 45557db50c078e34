import { pick } from 'es-toolkit'
import { type StudyContentItem, getContentById, praise } from '@/api/essays/study'
import { cancelCollect, clickCollect } from '@/api/library/saved'
import { AUTHOR_USER_TYPE } from '@/api/works/works'
import { userAttentionYxAdd } from '@/api/writing/document'
import { requireLogin } from '@/services/works/useWorkActions'
import { inBackground, type ApiResponse } from '@/utils/calls/request'
import { marksOfFields, useMarks } from '@/utils/state/marks'
import { tellUser } from '@/utils/state/toast'
import { useToggle } from '@/utils/state/useToggle'

const MARKS = ['isPraise', 'praiseNum', 'isCollection', 'collectionNum', 'commentNum']

/**
 * Lets the user like and collect content and follow its author. All open lists show a change at once, and take it back if the platform
 * refuses it.
 */
export function useContentActions(items: () => StudyContentItem[]) {
  useMarks(items, ({ id, commonTopicId }) => ({
    ...marksOfFields(MARKS, `content/${id}`),
    isAttention: `author/${commonTopicId}`,
  }))
  const toggle = useToggle()

  async function change(
    item: StudyContentItem,
    changes: Partial<StudyContentItem>,
    send: () => Promise<ApiResponse<unknown>>,
  ) {
    if (!requireLogin()) return
    const fields = Object.keys(changes) as (keyof StudyContentItem)[]
    const flag = fields[0]!
    /**
     * Loads the state of the tapped button again, such as whether the user has liked the content. It is called when the answer to his tap
     * was lost: the platform may have stored the tap, and then the next tap would undo it.
     */
    async function readState() {
      const { id, commonTopicId } = item
      const { data } = await getContentById({ id, commonTopicId }, inBackground)
      Object.assign(item, pick(data, fields))
      return !!data[flag] === changes[flag]
    }
    await toggle(`${flag}/${item.id}`, send, readState, [item, changes])
  }
  const countAfterTap = (count: number | undefined, wasOn: unknown) => Math.max(0, (count ?? 0) + (wasOn ? -1 : 1))

  return {
    like: (item: StudyContentItem) =>
      change(item, { isPraise: !item.isPraise, praiseNum: countAfterTap(item.praiseNum, item.isPraise) }, () =>
        praise({ type: 'QOWORKS', targetId: item.id }),
      ),
    collect: (item: StudyContentItem) =>
      change(
        item,
        { isCollection: !item.isCollection, collectionNum: countAfterTap(item.collectionNum, item.isCollection) },
        () => (item.isCollection ? cancelCollect : clickCollect)({ bizType: 'AIQO', bizId: item.id, paramJson: '' }),
      ),
    follow: (item: StudyContentItem) =>
      change(item, { isAttention: !item.isAttention }, async () => {
        const answer = await userAttentionYxAdd({ toUserId: item.commonTopicId ?? '', toUserType: AUTHOR_USER_TYPE })
        if (answer.code === 200) tellUser(answer.data)
        return answer
      }),
  }
}
