import { publishName } from '@/store/handovers'
import { computed, ref } from 'vue'
import { onLogin } from '@/services/session/signals'
import { getOptions, specificationHistory, specifications } from '@/api/shop/product'
import { uploadFiles } from '@/services/files/upload'
import { justCorrected } from '@/utils/state/justCorrected'
import { confirm } from '@/utils/pages/confirm'
import { askToLeave } from '@/utils/pages/layers'
import { goBack } from '@/utils/pages/page'
import { problem, useProblems } from '@/utils/pages/useProblems'
import { specificationDraft } from '@/areas/shop/services/specificationDraft'
import { parseJson } from '@/utils/text/text'
import { tell, toast } from '@/utils/state/toast'
import { useRecord } from '@/services/pages/useRecord'
import type { Id } from '@/utils/text/id'
import { addValue, firstProblem, fromDraft, toDraft, type MatrixProblem, type SkuMatrix } from './skuMatrix'

/** `id` of the category; the others are JSON text, "null" for none. */
export interface SpecificationQuery {
  id: Id
  draftId?: string
  editId?: string
}

/** The specifications of a product, from the category's to the record that the publishing form takes over. `reveal` brings up the part of the page that a problem is in. */
export function useSpecification(reveal: (problem: MatrixProblem) => void) {
  const matrix = ref<SkuMatrix>({ list: [], settingsList: {} })
  const productName = ref('')
  const histories = ref<Record<Id, string[]>>({})
  const uploading = ref<string[]>([])
  let categoryId: Id = ''
  let stored = specificationDraft({})
  const { state, failure, reload } = useRecord(() => specifications({ id: categoryId }))
  let begun = ''
  const entries = () => JSON.stringify(toDraft(matrix.value))
  const isComplete = useProblems(() => {
    const found = firstProblem(matrix.value)
    return found && problem(found.fields[0]!, found.text)
  })

  function open({ id, draftId, editId }: SpecificationQuery) {
    categoryId = id
    stored = specificationDraft({ draftId: parseJson<Id>(draftId, 0), editId: parseJson<Id>(editId, 0) })
    productName.value = publishName.take() ?? ''
    return load()
  }
  async function load() {
    const answer = await reload()
    if (answer?.code !== 200) {
      tell(answer)
      return answer
    }
    const dimensions = answer.data ?? []
    const draft = stored.read()
    matrix.value = fromDraft(dimensions, draft)
    if (!draft && dimensions.length) addValue(matrix.value, 0)
    begun = entries()
    dimensions.forEach(({ id }) => loadHistory(id))
    return answer
  }
  onLogin(() => void (begun || load()))
  async function loadHistory(specId: Id) {
    const answer = await specificationHistory({ specId, categoryId }).catch(() => undefined)
    if (answer?.code === 200) histories.value[specId] = (answer.data ?? []).map(({ value }) => value)
    else if (answer) tell(answer)
  }

  const standard = new Map<Id, { id: Id; value: string }[]>()
  /** The standard values of a specification, asked for once. */
  async function standardValues(specId: Id) {
    const known = standard.get(specId)
    if (known) return known
    const answer = await getOptions({ specId })
    if (answer.code !== 200) throw answer
    standard.set(specId, answer.data ?? [])
    return answer.data ?? []
  }

  /** Stores the picture of a value, which may have moved by the time the picture is there. */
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
      tell(failure, '上传失败: ')
    } finally {
      uploading.value = uploading.value.filter(other => other !== key)
    }
  }

  /** The second specification has values, but without one of the main specification they make no SKU. */
  const lacksMain = computed(() => {
    const [main, second] = matrix.value.list
    return !main?.specificationList.length && !!second?.specificationList.length
  })
  askToLeave(() => !lacksMain.value && !!begun && entries() !== begun) // without a main value the way back asks
  async function back() {
    if (lacksMain.value) {
      if (!(await confirm('您未填写主规格，规格数据不会生效，确定返回？'))) return
      stored.drop()
    }
    goBack()
  }
  async function save() {
    const { list } = matrix.value
    if (!list.length || justCorrected()) return
    if (lacksMain.value && !(await confirm('您未填写主规格，规格数据不会生效，是否继续？'))) return
    if (!list[0]!.specificationList.length) {
      stored.drop()
      return back()
    }
    if (uploading.value.length) return toast('图片正在上传中，请稍等~')
    const found = firstProblem(matrix.value)
    if (found) reveal(found)
    if (!isComplete()) return
    stored.put(toDraft(matrix.value))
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
