import { ref } from 'vue'
import { createUserVideoWorks, type VideoWork, type VideoWorkRequest } from '@/api/aiVideo'
import { useCreationForm } from '@/areas/studio/services/useCreationForm'
import { emptyVideoForm, UPLOADING, videoFormOf, videoRequest } from '@/areas/studio/services/workOrder'

const MOST = 500

export function useVideoForm() {
  const fields = ref(emptyVideoForm())
  const form = useCreationForm('video', {
    fill(work) {
      fields.value = videoFormOf(work as VideoWork)
    },
    missing() {
      const { prompt } = fields.value
      if (!prompt.trim()) return '请输入画面描述'
      if (prompt.length > MOST) return `最多${MOST}字符`
      if (form.model.value === undefined) return '请选择模型主题'
      if (form.isFirst.value && form.uploading.value) return UPLOADING
    },
    order: (_, theme): VideoWorkRequest =>
      videoRequest(fields.value, { isFirst: form.isFirst.value, model: form.model.value!, theme }),
    send: createUserVideoWorks,
    sent: () => uni.setStorageSync('againOrder_pictureSize', fields.value.aspectRatio),
  })
  return { ...form, fields }
}
