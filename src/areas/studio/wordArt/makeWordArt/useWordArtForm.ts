import { lastWordArtSettings } from '@/store/handovers'
import { onShow } from '@dcloudio/uni-app'
import { last } from 'es-toolkit'
import { computed, ref, watch } from 'vue'
import { type WordArtOrder, generateAIArtWord, getWordArtNames } from '@/api/studio/wordArt'
import { useCreationForm } from '@/areas/studio/services/useCreationForm'
import { keepDraft } from '@/services/pages/keepDraft'
import { fieldProblem } from '@/utils/pages/useFormCheck'
import {
  createEmptyWordArtForm,
  toWordArtForm,
  toWordArtRequest,
  STILL_UPLOADING_MESSAGE,
  type WordArtForm,
} from '@/areas/studio/services/workOrder'
import { useRecord } from '@/services/pages/useRecord'

const textsOf = ({ words, shapes, texture }: WordArtForm) => ({ words, shapes, texture })

export function useWordArtForm() {
  const fields = ref(createEmptyWordArtForm())
  const ratio = ref('')
  const { record: names, reload: loadNames } = useRecord(() => getWordArtNames())
  onShow(loadNames)
  const fonts = computed(() => (names.value?.length ? names.value : [{ value: '0', text: '默认字体' }]))

  const initialTexts = textsOf(createEmptyWordArtForm())
  const draft = keepDraft(
    'wordArt',
    () => {
      const texts = textsOf(fields.value)
      return JSON.stringify(texts) === JSON.stringify(initialTexts) ? undefined : texts
    },
    (kept = initialTexts) => Object.assign(fields.value, kept),
  )
  const form = useCreationForm('font', {
    lastModel: () => lastWordArtSettings.read()?.modelId,
    fill(work) {
      const formerForm = toWordArtForm(work)
      Object.assign(fields.value, formerForm, textsOf(fields.value))
      draft.replace(textsOf(formerForm))
    },
    missing() {
      const { byPicture, words, picture, shapes, texture, font } = fields.value
      if (form.model.value === undefined) return fieldProblem('model', '请选择模型主题')
      if (!byPicture && !words.trim()) return fieldProblem('words', '请输入需要生成的创意字')
      if (byPicture && form.uploading.value) return fieldProblem('picture', STILL_UPLOADING_MESSAGE)
      if (byPicture && !picture[0]) return fieldProblem('picture', '请上传需要生成艺术字的图片')
      if (!form.isFirst.value) return
      if (!shapes.trim()) return fieldProblem('shapes', '请输入字形效果')
      if (!texture.trim()) return fieldProblem('texture', '请输入纹理效果')
      if (!font) return fieldProblem('font', '请选择字体')
    },
    order(price, theme): WordArtOrder {
      if (!fields.value.byPicture && !ratio.value) throw new Error('请选择输出图片规格')
      return toWordArtRequest(fields.value, {
        isFree: form.isFirst.value,
        model: form.model.value!,
        ratio: ratio.value,
        price,
        theme,
      })
    },
    send: generateAIArtWord,
    onSent() {
      draft.drop()
      lastWordArtSettings.put({
        now_select_proportion: form.sizes.value.findIndex(({ remark }) => remark === ratio.value),
        now_select_num: 0,
        againOrder_modelSubjectId: '',
        modelId: form.model.value,
      })
      fields.value.picture = []
    },
  })
  watch(form.sizes, sizes => {
    ratio.value ||= (sizes[lastWordArtSettings.read()?.now_select_proportion ?? -1] ?? last(sizes))?.remark ?? ''
  })
  return { ...form, fields, ratio, fonts }
}
