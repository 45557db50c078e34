import dayjs from 'dayjs'
import { ref, watch } from 'vue'
import { deleteMyVideoBatch, mineVideoPageList } from '@/api/studio/aiVideo'
import { PaintStatus, PaintType, type PaintWork, deleteMyPaintBatch, minePaintPageList } from '@/api/studio/painting'
import { frameOf } from '@/components/media/mediaItems'
import { usePagedList } from '@/components/pages/usePagedList'
import { useBatchDelete } from '@/areas/studio/services/useBatchDelete'
import { useWorkProgress } from '@/areas/studio/services/useWorkProgress'
import { workPictures } from '@/services/works/workPictures'
import type { Id } from '@/utils/text/id'

export interface BoardWork extends Pick<PaintWork, 'paintType' | 'sceneSubjectId'> {
  id: Id
  cover: string
  isVideo: boolean
  failed: boolean
  reason?: string
  price?: { text: string; look: 'ok' | 'hot' | 'gold' }
}

interface BoardTab {
  label: string
  /** The works it lists; without it, the tab leads to the square. */
  works?: { type?: 'TW' | 'YSZ' | 'DSP'; isCollect?: 1 }
  /** The values of `PaintWork.type` that its works tell. */
  prices?: number[]
}
interface Board {
  title: string
  tabs: BoardTab[]
  /** The user's own works can be deleted. */
  removable?: boolean
  /** Said when the progress of a work is lost. */
  failure?: string
  /** Below a work in the making; `end` is empty while it is unknown. */
  note: (end: string) => string
}
export const boards: Record<'painting' | 'font', Board> = {
  painting: {
    title: '我的创作',
    tabs: [
      { label: '图文', works: { type: 'TW' } },
      { label: '艺术字', works: { type: 'YSZ' } },
      { label: '短视频', works: { type: 'DSP' } },
      { label: '收藏', works: { isCollect: 1 } },
      { label: '发现' },
    ],
    removable: true,
    note: end => end && `预计 ${end} 完成，离开不影响生成`,
  },
  font: {
    title: '画板',
    tabs: [
      { label: '全部', works: {}, prices: [3] },
      { label: '收藏', works: { isCollect: 1 }, prices: [1, 2, 3] },
      { label: '发现' },
    ],
    failure: '绘画连接失败',
    note: end => `${end && `预计在${end}完成绘画，`}离开不影响获取绘画结果`,
  },
}

const PRICES: Record<number, BoardWork['price']> = {
  1: { text: '免费', look: 'ok' },
  2: { text: '付费', look: 'hot' },
  3: { text: 'VIP', look: 'gold' },
}

function boardWork(work: PaintWork, { works, prices }: BoardTab): BoardWork {
  const [file = ''] = workPictures(work.aiResponseImgUrls)
  const { id, paintType, sceneSubjectId } = work
  const isVideo = works?.type === 'DSP' || paintType === PaintType.video
  return {
    id,
    paintType,
    sceneSubjectId,
    cover: isVideo ? work.imgUrl || (file && frameOf(file)) : file,
    isVideo,
    failed: work.paintStatus === PaintStatus.failed && !works?.isCollect,
    reason: work.statusText,
    price: prices?.includes(work.type) ? PRICES[work.type] : undefined,
  }
}

/** The user's works of one kind: those in the making, with their progress, and the finished ones. */
export function useBoard({ tabs, failure }: Board, first = 0) {
  const tab = ref(first)
  /** When the running works should be done. */
  const endTime = ref('')

  const { running, sync, renew, close } = useWorkProgress({
    prefix: () => (tabs[tab.value]!.works?.type === 'DSP' ? 'VIDEO' : ''),
    failure,
    onFinished: () => list.refresh(),
    onBack: () => list.refresh(),
  })
  const list = usePagedList({
    key: ({ id }: BoardWork) => id,
    query: () => tab.value,
    async load(page, limit, current) {
      const shown = tabs[current]!
      const { data, ...answer } =
        shown.works?.type === 'DSP'
          ? await mineVideoPageList({ page, limit, type: 'DSP' })
          : await minePaintPageList({ page, limit, ...shown.works })
      const { list: making, predictTime } = data ?? {}
      if (page === 1 && current === tab.value && answer.code === 200) {
        sync((!shown.works?.isCollect && making) || [])
        endTime.value = predictTime ? dayjs().add(predictTime, 'minute').format('HH:mm') : ''
      }
      const works = ((data?.data ?? []) as PaintWork[]).map(work => boardWork(work, shown))
      return { ...answer, data: { ...data, data: works } }
    },
  })

  const deletion = useBatchDelete(list, {
    question: count => `确定删除选中的${count}个作品？`,
    async send(ids, [first]) {
      const answer = await (first!.isVideo ? deleteMyVideoBatch : deleteMyPaintBatch)({ ids: ids.join() })
      if (!answer.data) throw answer
      return answer
    },
  })
  watch(tab, () => {
    deletion.edit(false)
    close()
    endTime.value = ''
    list.reload()
  })
  /** The page is seen again. */
  function comeBack() {
    renew()
    if (list.state.value !== 'loading') list.refresh()
  }
  return { tab, list, running, endTime, ...deletion, comeBack }
}
