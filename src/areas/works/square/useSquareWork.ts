import { computed, ref } from 'vue'
import { type SquareWork, addVideoReport, videoDetail, videoPageSlide, videoTrample } from '@/api/studio/aiVideo'
import { addPaintingReport, paintingDetail, paintingPageSlide, paintingTrample } from '@/api/works/plaza'
import { requireLogin, useWorkActions } from '@/services/works/useWorkActions'
import { marksOfWork } from '@/services/works/workMarks'
import { getWorkPictureUrls } from '@/services/works/workPictures'
import { showMarks } from '@/utils/state/marks'
import { tellUser } from '@/utils/state/toast'
import { useRecord } from '@/services/pages/useRecord'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { useToggle } from '@/utils/state/useToggle'
import type { Id } from '@/utils/text/id'
import { extractPromptText } from './promptOf'

export type SquareWorkKind = 'paint' | 'font' | 'video'

function workOf({ id, userId, nickName, headImg, referenceImg, follow, dislike, ...row }: SquareWork) {
  const work = {
    ...row,
    id,
    text: extractPromptText(row.presetWordKeywordOriginal),
    pictures: getWorkPictureUrls(referenceImg),
    author: { id: userId ?? '', name: nickName ?? '', avatar: headImg ?? '' },
    isAttention: String(follow) === '0',
    trampled: dislike !== undefined && dislike !== null && String(dislike) !== '1',
  }
  return showMarks(work, marksOfWork(work))
}

/** Loads a published AI work and similar works. The user can dislike or report the work, and follow its author. */
export function useSquareWork() {
  const id = ref<Id>('')
  const kind = ref<SquareWorkKind>('font')
  const isVideo = computed(() => kind.value === 'video')
  const dataType = computed(() => (kind.value === 'paint' ? 0 : 1))

  const detail = useRecord(async () => {
    const { data, ...answer } = await (isVideo.value ? videoDetail : paintingDetail)({ id: id.value })
    if (answer.code !== 200) tellUser(answer)
    return { ...answer, data: data && workOf(data) }
  })
  const { record } = detail
  const similar = ref<ReturnType<typeof workOf>[]>([])
  async function findSimilar() {
    const query = { id: id.value, limit: 10, page: 1 }
    const answer = await (
      isVideo.value ? videoPageSlide(query) : paintingPageSlide({ ...query, dataType: dataType.value })
    ).catch(ignoreFailure)
    if (query.id !== id.value || !answer) return
    if (answer.code === 200) similar.value = (answer.data?.data ?? []).map(workOf)
    else tellUser(answer)
  }
  /** Shows another work on this page, in place of the current work. */
  async function open(work: Id, type = kind.value) {
    id.value = work
    kind.value = type
    findSimilar()
    await detail.renew()
  }

  const { follow } = useWorkActions('painting')
  const toggle = useToggle()
  async function trample() {
    const work = record.value
    if (!work || !requireLogin()) return
    await toggle(
      'trample',
      () =>
        isVideo.value
          ? videoTrample({ id: Number(id.value) })
          : paintingTrample({ id: Number(id.value), dataType: dataType.value }),
      detail.reload,
      [work, { trampled: !work.trampled }],
    )
  }
  const report = (content: string) =>
    isVideo.value
      ? addVideoReport({ content, imgUrl: '', videoId: Number(id.value) })
      : addPaintingReport({ content, imgUrl: '', paintingId: Number(id.value) })

  const followAuthor = (work: Parameters<typeof follow>[0]) => follow(work, detail.reload)
  return { id, kind, detail, similar, open, follow: followAuthor, trample, report }
}
