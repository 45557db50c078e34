import { ref } from 'vue'
import { type VideoWork, type VideoWorkRequest, createUserVideoWorks } from '@/api/studio/aiVideo'
import { useCreationForm } from '@/areas/studio/services/useCreationForm'
import { keepDraft } from '@/services/pages/keepDraft'
import { fieldProblem } from '@/utils/pages/useFormCheck'
import { writeStorage } from '@/platform/phoneStorage'
import {
  createEmptyVideoForm,
  STILL_UPLOADING_MESSAGE,
  toVideoForm,
  toVideoRequest,
} from '@/areas/studio/services/workOrder'

const LONGEST_PROMPT = 500

export function useVideoForm() {
  const fields = ref(createEmptyVideoForm())
  const draft = keepDraft(
    'video',
    () => {
      const { prompt, negativePrompt } = fields.value
      return prompt || negativePrompt ? { prompt, negativePrompt } : undefined
    },
    (kept = { prompt: '', negativePrompt: '' }) => Object.assign(fields.value, kept),
  )
  const form = useCreationForm('video', {
    fill(work) {
      const { prompt, negativePrompt, ...settings } = toVideoForm(work as VideoWork)
      Object.assign(fields.value, settings)
      draft.replace({ prompt, negativePrompt })
    },
    missing() {
      const { prompt } = fields.value
      if (!prompt.trim()) return fieldProblem('prompt', '请输入画面描述')
      if (prompt.length > LONGEST_PROMPT) return fieldProblem('prompt', `最多${LONGEST_PROMPT}字符`)
      if (form.model.value === undefined) return fieldProblem('model', '请选择模型主题')
      if (form.isFirst.value && form.uploading.value) return fieldProblem('picture', STILL_UPLOADING_MESSAGE)
    },
    order: (_, theme): VideoWorkRequest =>
      toVideoRequest(fields.value, { isFirst: form.isFirst.value, model: form.model.value!, theme }),
    send: createUserVideoWorks,
    onSent() {
      draft.drop()
      writeStorage('againOrder_pictureSize', fields.value.aspectRatio)
    },
  })
  return { ...form, fields }
}
