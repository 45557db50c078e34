import dayjs from 'dayjs'
import { ref, watch } from 'vue'
import { deleteMyVideoBatch, mineVideoPageList } from '@/api/studio/aiVideo'
import { PaintStatus, PaintType, type PaintWork, deleteMyPaintBatch, minePaintPageList } from '@/api/studio/painting'
import { getVideoFrameUrl } from '@/components/media/mediaItems'
import { usePagedList } from '@/components/pages/usePagedList'
import { useBatchDelete } from '@/areas/studio/services/useBatchDelete'
import { useWorkProgress } from '@/areas/studio/services/useWorkProgress'
import { getWorkPictureUrls } from '@/services/works/workPictures'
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
  /** The filter for the user's works that this tab lists. Without `works`, a tap on the tab opens the works of other users. */
  works?: { type?: 'TW' | 'YSZ' | 'DSP'; isCollect?: 1 }
  /** The price types (`PaintWork.type`) that this tab shows as a tag on a work: 1 is free, 2 is paid, 3 is "VIP". */
  prices?: number[]
}
interface Board {
  title: string
  tabs: BoardTab[]
  /** Whether the user can delete his own works. */
  removable?: boolean
  /** The message to the user when the connection that reports the progress of his works is lost. */
  failure?: string
  /**
   * Returns the text below a work that is being generated. `end` is the time when the work should be finished, or empty while this time is
   * unknown.
   */
  note: (end: string) => string
}
export const ownWorksBoards: Record<'painting' | 'font', Board> = {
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
  const [file = ''] = getWorkPictureUrls(work.aiResponseImgUrls)
  const { id, paintType, sceneSubjectId } = work
  const isVideo = works?.type === 'DSP' || paintType === PaintType.video
  return {
    id,
    paintType,
    sceneSubjectId,
    cover: isVideo ? work.imgUrl || (file && getVideoFrameUrl(file)) : file,
    isVideo,
    failed: work.paintStatus === PaintStatus.failed && !works?.isCollect,
    reason: work.statusText,
    price: prices?.includes(work.type) ? PRICES[work.type] : undefined,
  }
}

/** The user's works in the chosen tab: those that are being generated, with their progress, and the finished ones. */
export function useOwnWorksBoard({ tabs, failure }: Board, first = 0) {
  const tab = ref(first)
  /** The time when the works that are being generated should be finished. */
  const endTime = ref('')

  const { running, sync, renew, close } = useWorkProgress({
    prefix: () => (tabs[tab.value]!.works?.type === 'DSP' ? 'VIDEO' : ''),
    failure,
    onFinished: () => list.reload(),
    onBack: () => list.reload(),
  })
  const list = usePagedList({
    key: ({ id }: BoardWork) => id,
    query: () => tab.value,
    async load(page, limit, current) {
      const shownTab = tabs[current]!
      const { data, ...answer } =
        shownTab.works?.type === 'DSP'
          ? await mineVideoPageList({ page, limit, type: 'DSP' })
          : await minePaintPageList({ page, limit, ...shownTab.works })
      const { list: unfinished, predictTime } = data ?? {}
      if (page === 1 && current === tab.value && answer.code === 200) {
        sync((!shownTab.works?.isCollect && unfinished) || [])
        endTime.value = predictTime ? dayjs().add(predictTime, 'minute').format('HH:mm') : ''
      }
      const works = ((data?.data ?? []) as PaintWork[]).map(work => boardWork(work, shownTab))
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
  /** Updates the works. To be called when the user comes back to the page with the board. */
  function comeBack() {
    renew()
    if (list.state.value !== 'loading') list.reload()
  }
  return { tab, list, running, endTime, ...deletion, comeBack }
}
