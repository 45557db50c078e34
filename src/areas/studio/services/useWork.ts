import { computed, ref } from 'vue'
import { getVideoById, type VideoParams, type VideoWork } from '@/api/aiVideo'
import { getPaintById, type PaintWork } from '@/api/painting'
import { handover } from '@/utils/pages/handover'
import { quiet } from '@/utils/calls/request'
import { parseJson, reasonOf } from '@/utils/text/text'
import { covered, tell } from '@/utils/state/useBusy'
import { onLogin } from '@/services/session/signals'
import { workPictures } from '@/services/works/workPictures'

/** One of the user's own works as its pages read it; videos keep some of it as JSON text. */
export type OwnWork = PaintWork & Partial<Pick<VideoWork, 'modelParameterPrompt'>> & { style?: string }

export function useWork(id: () => string | number, isVideo: () => boolean) {
  const work = ref<OwnWork>()
  const failed = ref(false)
  const pictures = computed(() => (isVideo() ? [] : workPictures(work.value?.aiResponseImgUrls)))
  const prompt = computed(() => {
    const text = work.value?.presetWordKeywordOriginal ?? ''
    return isVideo() ? (parseJson<Partial<VideoParams>>(text, {}).prompt ?? '') : text
  })
  async function load() {
    failed.value = false
    uni.showLoading({ mask: true })
    const answer = await (isVideo() ? getVideoById : getPaintById)({ id: id() }, quiet).catch(failure => failure)
    uni.hideLoading()
    if (answer.code === 200 && answer.data) return void (work.value = answer.data as OwnWork)
    failed.value = true
    uni.showToast({ title: reasonOf(answer) || '数据错误，稍后再试', icon: 'none' })
  }
  onLogin(() => {
    if (id()) load()
  })
  return { work, pictures, prompt, failed, load }
}

/** The work that its page hands to a form, to be made once more. */
export async function formerWork(): Promise<PaintWork | undefined> {
  const handed = handover<{ id: string | number }>('againOrder-aiPaint').take()
  if (!handed) return
  const answer = await covered(() => getPaintById({ id: handed.id }, quiet)).catch(failure => failure)
  if (answer.code === 200 && answer.data) return answer.data
  tell(answer)
}
