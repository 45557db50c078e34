import { computed, ref, type Ref } from 'vue'
import type { CentreApp } from '@/api/home/apps'
import { type ProductReview, type ProductReviews, findPageCommentsByTarget } from '@/api/shopping/shopping'
import { ReactionTargetKind, createWorkComment } from '@/api/works/works'
import { usePagedList } from '@/components/pages/usePagedList'
import { countSameComments } from '@/components/works/WorkComments/useThread'
import { keepDraft } from '@/services/pages/keepDraft'
import { $addRecordFunction } from '@/services/session/behaviour'
import { accepted } from '@/utils/calls/request'
import { addEntryOnce } from '@/utils/state/sendOnce'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import type { Id } from '@/utils/text/id'

type Score = 0 | 1 | 2 | 3
const ratingNames = ['一般', '推荐', '强烈推荐']

/** The comments about an application, filtered by rating, and the form for the user's own comment. */
export function useAppComments(id: Id, app: Ref<CentreApp | undefined>) {
  const score = ref<Score>(0)
  const latestAnswer = ref<Partial<ProductReviews>>({})
  const list = usePagedList<ProductReview, Score>({
    query: () => score.value,
    async load(page, limit, score) {
      const answer = await findPageCommentsByTarget({
        target: app.value!.id,
        type: ReactionTargetKind.app,
        score,
        page,
        limit,
      })
      if (answer.code === 200 && answer.data) {
        latestAnswer.value = answer.data
        app.value!.commentCount = answer.data.commentNum
      }
      return { ...answer, data: answer.data?.commentList }
    },
    key: ({ nickName, createTime, content }) => [nickName, createTime, content].join(),
  })
  const scores = computed(() => {
    const { commonCommentNum, betterCommentNum, bestCommentNum } = latestAnswer.value
    const counts = [commonCommentNum, betterCommentNum, bestCommentNum]
    return [
      { id: 0 as Score, value: '全部' },
      ...ratingNames.map((name, index) => ({ id: (index + 1) as Score, value: `${name}(${counts[index] ?? 0})` })),
    ]
  })

  const { busy, run } = useBusy()
  const isWriting = ref(false)
  const form = ref({ star: 5, content: '' })
  const { drop } = keepDraft(
    `appComment/${id}`,
    () => (form.value.content ? form.value : undefined),
    (kept = { star: 5, content: '' }) => {
      form.value = kept
    },
  )
  const rating = computed(() => ratingNames[Math.max(form.value.star - 3, 0)])
  const publish = () =>
    run(async () => {
      const { star, content } = form.value
      if (!content.trim()) throw new Error('请先输入评论！')
      const target = app.value!.id
      $addRecordFunction({ actionName: '评论应用', actionKey: 'App-007', targetId: target })
      const comment = { content, star, target, type: ReactionTargetKind.app }
      const ownCount = countSameComments(list.rows.value, content)
      await accepted(addEntryOnce('应用评论', comment, createWorkComment, ownCount))
      toast('发表成功')
      isWriting.value = false
      drop()
      form.value = { star: 5, content: '' }
    })

  return { score, scores, list, isWriting, form, rating, busy, publish }
}
