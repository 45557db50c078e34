import { last } from 'es-toolkit'
import { computed, reactive, ref, watch } from 'vue'
import {
  CreationType,
  type PaintingOrder,
  STUDIO_ORDER_TYPE,
  createUserPaintingWorks,
  dimensionPageList,
} from '@/api/studio/painting'
import { usePagedList } from '@/components/pages/usePagedList'
import { useCreationForm } from '@/areas/studio/services/useCreationForm'
import { keepDraft } from '@/services/pages/keepDraft'
import { fieldProblem } from '@/utils/pages/useFormCheck'
import { STILL_UPLOADING_MESSAGE } from '@/areas/studio/services/workOrder'
import { writeStorage, readStorage } from '@/platform/phoneStorage'
import type { Id } from '@/utils/text/id'

export const MAX_STYLES = 10
const LAST_SIZE = 'againOrder_pictureSize'
const LAST_STYLES = 'styleOptionList'
const idsOf = (text?: string) => new Set((text ?? '').split(',').filter(Boolean))

/** The form that creates a picture. Choices are kept as ids, so that they don't change when the lists load again. */
export function usePaintForm() {
  const text = ref('')
  const negative = ref('')
  const picture = ref<string[]>([])
  const size = ref('')
  const chosenStyles = ref(idsOf(String(readStorage(LAST_STYLES) || '')))
  const styles = usePagedList({
    key: ({ id }: { id: Id; titleCn: string }) => id,
    limit: 11,
    load: (page, limit) => dimensionPageList({ createTimeArea: [], nickName: '', ids: '', title: '', page, limit }),
  })
  const styleIds = computed(() =>
    styles.rows.value.map(({ id }) => String(id)).filter(id => chosenStyles.value.has(id)),
  )

  const draft = keepDraft(
    'painting',
    () => (text.value || negative.value ? { text: text.value, negative: negative.value } : undefined),
    kept => {
      text.value = kept?.text ?? ''
      negative.value = kept?.negative ?? ''
    },
  )
  const form = useCreationForm('painting', {
    fill(work) {
      draft.replace({ text: work.presetWordKeywordOriginal ?? '', negative: work.negativeDescription ?? '' })
      picture.value = work.imgUrl ? [work.imgUrl] : []
      size.value = work.pictureSize ?? ''
      chosenStyles.value = idsOf(work.styleId)
    },
    loadMore: () => styles.rows.value.length || styles.reload().then(styles.more),
    missing() {
      if (form.model.value === undefined) return fieldProblem('model', '请选择模型主题')
      if (!text.value.trim()) return fieldProblem('prompt', '请输入画面描述')
      if (form.uploading.value) return fieldProblem('picture', STILL_UPLOADING_MESSAGE)
    },
    order(price, { psceneSubjectId, sceneSubjectId }): PaintingOrder {
      const sizeIndex = form.sizes.value.findIndex(({ code }) => code === size.value)
      if (sizeIndex < 0) throw new Error('加载失败，请稍后重试') // without a size, the platform would take the points but create no proper work
      return {
        dataType: CreationType.painting,
        ...(picture.value[0] && { imgUrl: picture.value[0] }),
        psceneSubjectId: psceneSubjectId ?? '',
        sceneSubjectId,
        isHistory: 0,
        modelSubjectId: form.model.value!,
        negativeDescription: negative.value,
        pictureSize: size.value,
        presetWordKeyword: '',
        presetWordKeywordOriginal: text.value.trim(),
        remark: '',
        styleId: styleIds.value.join(),
        actualPaymentAmount: price,
        price,
        discountAmount: 0,
        discountType: 0,
        imgRatio: sizeIndex + 1,
        orderType: STUDIO_ORDER_TYPE,
        rechargeAmount: price,
        rechargeMethod: 1,
      }
    },
    send: createUserPaintingWorks,
    onSent() {
      draft.drop()
      writeStorage(LAST_SIZE, size.value)
      writeStorage(LAST_STYLES, styleIds.value.join())
      text.value = negative.value = ''
      picture.value = []
      chosenStyles.value.clear()
      size.value = last(form.sizes.value)?.code ?? ''
    },
  })
  watch(form.sizes, options => {
    if (!options.length) return
    const lastSize = size.value || String(readStorage(LAST_SIZE) || '')
    const found = options.filter(({ code, remark }) => String(code) === lastSize || remark === lastSize).pop()
    size.value = (found ?? (lastSize ? options[0] : last(options)))!.code
  })

  return {
    ...form,
    fields: reactive({ text, negative, picture, size }),
    styles,
    styleIds,
    toggleStyle(id: Id) {
      if (!chosenStyles.value.delete(String(id)) && styleIds.value.length < MAX_STYLES)
        chosenStyles.value.add(String(id))
    },
    clearStyles: () => chosenStyles.value.clear(),
  }
}
