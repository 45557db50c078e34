import { type ContentItem, getContentById, praise } from '@/api/essays/study'
import { cancelCollect, clickCollect } from '@/api/library/saved'
import { AUTHOR } from '@/api/works/works'
import { userAttentionYxAdd } from '@/api/writing/document'
import { onChanged } from '@/store/changes'
import { mayAct } from '@/services/works/useWorkActions'
import { useStore } from '@/store'
import { silent, type ApiResponse } from '@/utils/calls/request'
import { tell } from '@/utils/state/toast'
import { useToggle } from '@/utils/state/useToggle'
import { sameId } from '@/utils/text/id'

type Changes = Partial<ContentItem>

/** Liking, collecting and following in the contents feed. A change shows at once in all open lists, and goes again if the platform refuses it. */
export function useContent(items: () => ContentItem[]) {
  onChanged('content', ({ id, ...changes }) => {
    for (const item of items()) if (sameId(item.id, id)) Object.assign(item, changes)
  })
  const toggle = useToggle()

  async function change(item: ContentItem, before: Changes, after: Changes, send: () => Promise<ApiResponse<unknown>>) {
    if (!mayAct()) return
    const names = Object.keys(after) as (keyof ContentItem)[]
    const announce = (changes: Changes) => useStore().setUpdateText({ content: { id: item.id, ...changes } })
    /** Reads the state after a lost answer: the call may have worked, and the next tap would undo it. */
    async function look() {
      const { id, commonTopicId } = item
      const { data } = await getContentById({ id, commonTopicId }, silent)
      announce(Object.fromEntries(names.map(name => [name, data[name]])))
      return !!data[names[0]!] !== !!before[names[0]!]
    }
    let changed = false
    const done = await toggle(
      `${names[0]}/${item.id}`,
      () => {
        const sent = send() as Promise<ApiResponse>
        announce(after)
        changed = true
        return sent
      },
      look,
    )
    if (changed && !done) announce(before)
  }
  const counted = (count: number | undefined, on: unknown) => Math.max(0, (count ?? 0) + (on ? -1 : 1))

  return {
    like: (item: ContentItem) =>
      change(
        item,
        { isPraise: item.isPraise, praiseNum: item.praiseNum },
        { isPraise: !item.isPraise, praiseNum: counted(item.praiseNum, item.isPraise) },
        () => praise({ type: 'QOWORKS', targetId: item.id }),
      ),
    collect: (item: ContentItem) =>
      change(
        item,
        { isCollection: item.isCollection, collectionNum: item.collectionNum },
        { isCollection: !item.isCollection, collectionNum: counted(item.collectionNum, item.isCollection) },
        () => (item.isCollection ? cancelCollect : clickCollect)({ bizType: 'AIQO', bizId: item.id, paramJson: '' }),
      ),
    follow: (item: ContentItem) =>
      change(item, { isAttention: item.isAttention }, { isAttention: !item.isAttention }, async () => {
        const answer = await userAttentionYxAdd({ toUserId: item.commonTopicId ?? '', toUserType: AUTHOR })
        if (answer.code === 200) tell(answer.data)
        return answer
      }),
  }
}
