import { computed } from 'vue'
import { type VideoParams, type VideoWork, getVideoById } from '@/api/studio/aiVideo'
import { type PaintWork, getPaintById } from '@/api/studio/painting'
import { workToRepeat } from '@/store/handovers'
import type { ApiResponse } from '@/utils/calls/request'
import { parseJson } from '@/utils/text/text'
import { showLoadFailure, tellUser } from '@/utils/state/toast'
import { withLoadingCover } from '@/utils/state/loadingCover'
import { useRecord } from '@/services/pages/useRecord'
import { getWorkPictureUrls } from '@/services/works/workPictures'
import type { CreationName } from './creationKinds'

/** A work that the user has created in the studio. For videos, some fields contain JSON text. */
export type OwnWork = PaintWork & Partial<Pick<VideoWork, 'modelParameterPrompt'>> & { style?: string }

const requestWork = (id: string | number, isVideo: boolean) =>
  withLoadingCover((): Promise<ApiResponse> => (isVideo ? getVideoById : getPaintById)({ id }), '加载中') as Promise<
    ApiResponse<OwnWork>
  >

/** Loads one of the user's own works, with its pictures and its prompt. */
export function useOwnWork(id = '', isVideo = false) {
  const loaded = useRecord(() => showLoadFailure(requestWork(id, isVideo), '数据错误，稍后再试'))
  const work = loaded.record
  const pictures = computed(() => (isVideo ? [] : getWorkPictureUrls(work.value?.aiResponseImgUrls)))
  const prompt = computed(() => {
    const text = work.value?.presetWordKeywordOriginal ?? ''
    return isVideo ? (parseJson<Partial<VideoParams>>(text, {}).prompt ?? '') : text
  })
  if (id) loaded.reload()
  else loaded.state.value = 'ready'
  return { work, pictures, prompt, loaded }
}

/** Returns the work that another page has passed to a form, so that the user can create it again. */
export async function loadWorkToRepeat(kind: CreationName = 'painting'): Promise<OwnWork | undefined> {
  const passedWork = workToRepeat.take()
  if (!passedWork) return
  const answer = await requestWork(passedWork.id, kind === 'video').catch(failure => failure)
  if (answer.code === 200 && answer.data) return answer.data
  tellUser(answer)
}
