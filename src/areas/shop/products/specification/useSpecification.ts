import { typedProductName } from '@/store/handovers'
import { computed, ref } from 'vue'
import { onLogin } from '@/services/session/signals'
import { getOptions, specificationHistory, specifications } from '@/api/shop/product'
import { uploadFiles } from '@/services/files/upload'
import { accepted } from '@/utils/calls/request'
import { wasFieldJustCorrected } from '@/utils/state/fieldCorrection'
import { confirm } from '@/utils/pages/confirm'
import { askBeforeLeaving } from '@/utils/pages/layers'
import { goBack } from '@/utils/pages/page'
import { fieldProblem, useFormCheck } from '@/utils/pages/useFormCheck'
import { getSpecificationStorage } from '@/areas/shop/services/specificationStorage'
import { parseJson } from '@/utils/text/text'
import { tellUser, toast } from '@/utils/state/toast'
import { useRecord } from '@/services/pages/useRecord'
import { ignoreFailure } from '@/utils/calls/reportFault'
import type { Id } from '@/utils/text/id'
import {
  addSpecificationValue,
  findMatrixProblem,
  draftToMatrix,
  matrixToDraft,
  type SpecificationProblem,
  type SkuMatrix,
} from './skuMatrix'

/**
 * The query of the page for specifications. `id` is the id of the product's category. `draftId` and `editId` are ids as JSON text, "null"
 * when there is none.
 */
export interface SpecificationQuery {
  id: Id
  draftId?: string
  editId?: string
}

/**
 * Edits the specifications of a product, and stores them where the publishing form reads them. `reveal` must scroll to the field that has
 * the problem.
 */
export function useSpecification(reveal: (problem: SpecificationProblem) => void) {
  const matrix = ref<SkuMatrix>({ list: [], settingsList: {} })
  const productName = ref('')
  const histories = ref<Record<Id, string[]>>({})
  const uploading = ref<string[]>([])
  let categoryId: Id = ''
  let draftStore = getSpecificationStorage({})
  const { state, failure, reload } = useRecord(() => specifications({ id: categoryId }))
  let initialText = ''
  const currentText = () => JSON.stringify(matrixToDraft(matrix.value))
  const isComplete = useFormCheck(() => {
    const fault = findMatrixProblem(matrix.value)
    return fault && fieldProblem(fault.fields[0]!, fault.text)
  })

  function open({ id, draftId, editId }: SpecificationQuery) {
    categoryId = id
    draftStore = getSpecificationStorage({ draftId: parseJson<Id>(draftId, 0), editId: parseJson<Id>(editId, 0) })
    productName.value = typedProductName.take() ?? ''
    return load()
  }
  async function load() {
    const answer = await reload()
    if (answer?.code !== 200) {
      tellUser(answer)
      return answer
    }
    const dimensions = answer.data ?? []
    const draft = draftStore.read()
    matrix.value = draftToMatrix(dimensions, draft)
    if (!draft && dimensions.length) addSpecificationValue(matrix.value, 0)
    initialText = currentText()
    dimensions.forEach(({ id }) => loadHistory(id))
    return answer
  }
  onLogin(() => void (initialText || load()))
  async function loadHistory(specId: Id) {
    const answer = await specificationHistory({ specId, categoryId }).catch(ignoreFailure)
    if (answer?.code === 200) histories.value[specId] = (answer.data ?? []).map(({ value }) => value)
    else if (answer) tellUser(answer)
  }

  const standard = new Map<Id, { id: Id; value: string }[]>()
  /** Returns the platform's standard values for a specification. They are requested only once. */
  async function standardValues(specId: Id) {
    const loadedValues = standard.get(specId)
    if (loadedValues) return loadedValues
    const options = (await accepted(getOptions({ specId }))) ?? []
    standard.set(specId, options)
    return options
  }

  /** Uploads a picture for a value. The value is looked up after the upload, because the user may have moved it meanwhile. */
  async function pickPicture(key: string) {
    if (uploading.value.includes(key)) return
    uploading.value.push(key)
    try {
      const [picture] = await uploadFiles({ type: 'image', count: 1 })
      const value = matrix.value.list
        .flatMap(({ specificationList }) => specificationList)
        .find(value => value.key === key)
      if (value) value.img = picture!.path
    } catch (failure) {
      tellUser(failure, '上传失败: ')
    } finally {
      uploading.value = uploading.value.filter(other => other !== key)
    }
  }

  /** Whether only the second specification has values. Without a value of the main specification there is no SKU. */
  const lacksMain = computed(() => {
    const [main, second] = matrix.value.list
    return !main?.specificationList.length && !!second?.specificationList.length
  })
  // Without a value of the main specification, no question is asked here: `back` already warns the user that the specifications won't take
  // effect.
  askBeforeLeaving(() => !lacksMain.value && !!initialText && currentText() !== initialText)
  async function back() {
    if (lacksMain.value) {
      if (!(await confirm('您未填写主规格，规格数据不会生效，确定返回？'))) return
      draftStore.drop()
    }
    goBack()
  }
  async function save() {
    const { list } = matrix.value
    if (!list.length || wasFieldJustCorrected()) return
    if (lacksMain.value && !(await confirm('您未填写主规格，规格数据不会生效，是否继续？'))) return
    if (!list[0]!.specificationList.length) {
      draftStore.drop()
      return back()
    }
    if (uploading.value.length) return toast('图片正在上传中，请稍等~')
    const fault = findMatrixProblem(matrix.value)
    if (fault) reveal(fault)
    if (!isComplete()) return
    draftStore.put(matrixToDraft(matrix.value))
    return back()
  }
  return {
    matrix,
    productName,
    histories,
    uploading,
    loaded: { state, failure, reload: load },
    open,
    standardValues,
    pickPicture,
    back,
    save,
  }
}
