import dayjs from 'dayjs'
import { ref, watch } from 'vue'
import { deleteMyVideoBatch, mineVideoPageList } from '@/api/aiVideo'
import { deleteMyPaintBatch, minePaintPageList, type PaintWork } from '@/api/painting'
import { usePagedList } from '@/components/PagedList/usePagedList'
import { useBusy } from '@/utils/useBusy'
import { useWorkProgress } from '@/services/useWorkProgress'
import { workPictures } from '@/services/workPictures'
import { quiet } from '@/utils/request'

type Id = string | number
export interface BoardWork {
  id: Id
  cover: string
  isVideo: boolean
  failed: boolean
  reason?: string
}

export const TABS = [
  { label: '图文', type: 'TW' },
  { label: '艺术字', type: 'YSZ' },
  { label: '短视频', type: 'DSP' },
  { label: '收藏' },
  { label: '发现' },
]
const VIDEOS = 2
const COLLECTED = 3

const ofPainting = ({ id, aiResponseImgUrls, paintStatus, paintType, statusText }: PaintWork): BoardWork => ({
  id,
  cover: workPictures(aiResponseImgUrls)[0] ?? '',
  isVideo: paintType === 5,
  failed: paintStatus === 3,
  reason: statusText,
})

/** The user's works of one kind: those in the making, with their progress, and the finished ones. */
export function useBoard(first = 0) {
  const tab = ref(first)
  /** When the running works should be done. */
  const endTime = ref('')
  const marked = ref(new Set<Id>())
  const editing = ref(false)
  const { run } = useBusy()

  const { running, sync, renew, close } = useWorkProgress({
    prefix: () => (tab.value === VIDEOS ? 'VIDEO' : ''),
    onFinished: () => list.refresh(),
    onBack: () => list.refresh(),
  })
  const list = usePagedList({
    key: ({ id }: BoardWork) => id,
    query: () => tab.value,
    async load(page, limit, current) {
      const { data, ...answer } =
        current === VIDEOS
          ? await mineVideoPageList({ page, limit, type: 'DSP' }, quiet)
          : await minePaintPageList(
              { page, limit, ...(current === COLLECTED ? { isCollect: 1 } : { type: TABS[current]!.type }) },
              quiet,
            )
      const { list: making, predictTime } = data ?? {}
      const rows = (data?.data ?? []) as PaintWork[]
      if (page === 1 && current === tab.value && answer.code === 200) {
        sync((current !== COLLECTED && making) || [])
        endTime.value = predictTime ? dayjs().add(predictTime, 'minute').format('HH: mm') : ''
      }
      const works =
        current === VIDEOS
          ? rows.map(work => ({ ...ofPainting(work), cover: work.imgUrl || work.aiResponseImgUrls, isVideo: true }))
          : rows.map(ofPainting)
      return { ...answer, data: { ...data, data: works } }
    },
  })

  function edit(on: boolean) {
    editing.value = on
    marked.value.clear()
  }
  watch(tab, () => {
    edit(false)
    close()
    endTime.value = ''
    list.rows.value = []
    list.reload()
  })
  const mark = (id: Id) => void (marked.value.delete(id) || marked.value.add(id))
  function markAll() {
    const all = list.rows.value.map(({ id }) => id)
    marked.value = new Set(marked.value.size === all.length ? [] : all)
  }
  const remove = () =>
    run(async () => {
      const ids = [...marked.value]
      if (!ids.length) return
      const videos = list.rows.value.find(({ id }) => id === ids[0])?.isVideo
      const answer = await (videos ? deleteMyVideoBatch : deleteMyPaintBatch)({ ids: ids.join() }, quiet)
      if (!answer.data) throw answer
      uni.showToast({ title: '删除成功', icon: 'success', duration: 1000 })
      marked.value.clear()
      list.drop(({ id }) => ids.includes(id))
      await list.refresh()
      if (!list.rows.value.length) edit(false)
    })
  /** The page is seen again. */
  function comeBack() {
    renew()
    if (list.state.value !== 'loading') list.refresh()
  }
  return { tab, list, running, endTime, editing, marked, edit, mark, markAll, remove, comeBack }
}
