import { ref } from 'vue'
import { createUserVideoWorks, getVideoById, sceneSubjectVideoMapSubject } from '@/api/aiVideo'
import { useModels } from '@/areas/studio/services/useModels'
import { useOptions } from '@/areas/studio/services/useOptions'
import type { useTopic } from '@/areas/studio/services/useTopic'
import { emptyVideoForm, UPLOADING, videoFormOf, videoRequest } from '@/areas/studio/services/workOrder'
import { startCreation } from '@/areas/studio/services/startCreation'
import { openBoard } from '@/areas/studio/services/studioPages'
import { useCredits } from '@/services/payment/useCredits'
import { useStore } from '@/store'
import { handover } from '@/utils/pages/handover'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { quiet } from '@/utils/calls/request'
import { covered, tell, useBusy } from '@/utils/state/useBusy'

type Id = string | number
const VIDEO = 1
const BOARD = 2
const MOST = 500
const toast = (title: string) => void uni.showToast({ title, icon: 'none' })

export function useVideoForm({ topic }: Pick<ReturnType<typeof useTopic>, 'topic'>) {
  const { refresh, afford } = useCredits()
  const { busy, run } = useBusy()
  const form = ref(emptyVideoForm())
  /** The platform writes a longer prompt. */
  const writing = ref(false)
  /** The reference picture is on its way to the storage. */
  const uploading = ref(false)
  const {
    model,
    list,
    load: loadModels,
    isFirst,
  } = useModels(
    () => topic.value?.sceneSubjectId ?? '',
    query => sceneSubjectVideoMapSubject(query, quiet),
  )

  const { sizes, sizesState, price, loadSizes, showPrice } = useOptions(VIDEO)

  let former: Id | undefined
  async function loadOptions() {
    const wanted = former
    former = undefined
    await Promise.all([list.rows.value.length && wanted === undefined ? undefined : loadModels(wanted), loadSizes()])
  }
  /** Takes over a former video that its page has handed over; gives its theme. */
  async function takeFormer() {
    const handed = handover<{ id: Id }>('againOrder-aiPaint').take()
    if (!handed) return
    const answer = await covered(() => getVideoById({ id: handed.id }, quiet)).catch(failure => failure)
    if (answer.code !== 200 || !answer.data) return void tell(answer)
    form.value = videoFormOf(answer.data)
    former = answer.data.modelSubjectId
    return answer.data.sceneSubjectId as Id
  }

  const create = () =>
    run(async () => {
      if (!useStore().isLogin) return showLoginModalSync()
      const { prompt, aspectRatio } = form.value
      if (!prompt.trim()) return toast('请输入画面描述')
      if (prompt.length > MOST) return toast('最多500字符')
      if (writing.value) return
      if (model.value === undefined) return toast('请选择模型主题')
      const cost = price.value
      if (cost === undefined) return showPrice()
      if (isFirst.value && uploading.value) return toast(UPLOADING)
      if (!topic.value || !afford(cost)) return
      const request = videoRequest(form.value, { isFirst: isFirst.value, model: model.value, theme: topic.value })
      uni.showLoading({ title: '作品生成中', mask: true })
      uni.setStorageSync('againOrder_pictureSize', aspectRatio)
      await startCreation(createUserVideoWorks as never, request, 'video').finally(() => uni.hideLoading())
      refresh()
      await openBoard(BOARD)
    })
  return {
    form,
    writing,
    uploading,
    model,
    list,
    isFirst,
    sizes,
    sizesState,
    loadSizes,
    price,
    loadOptions,
    takeFormer,
    create,
    busy,
  }
}
