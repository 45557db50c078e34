import { onShow } from '@dcloudio/uni-app'
import { ref, watch } from 'vue'
import type { PaintWork } from '@/api/painting'
import { generateAIArtWord, getWordArtNames, sceneSubjectWordArtMapSubject } from '@/api/wordArt'
import { useModels } from '@/areas/studio/services/useModels'
import { useOptions } from '@/areas/studio/services/useOptions'
import type { useTopic } from '@/areas/studio/services/useTopic'
import { emptyFontForm, fontFormOf, fontOrder, UPLOADING } from '@/areas/studio/services/workOrder'
import { startCreation } from '@/areas/studio/services/startCreation'
import { openBoard } from '@/areas/studio/services/studioPages'
import { useCredits } from '@/services/payment/useCredits'
import { useStore } from '@/store'
import { handover } from '@/utils/pages/handover'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { quiet } from '@/utils/calls/request'
import { useBusy } from '@/utils/state/useBusy'

type Id = string | number
const WORD_ART = 2
const BOARD = 1
/** The last creation. The size is kept by its place. */
const last = handover<{
  now_select_proportion: number
  now_select_num: 0
  againOrder_modelSubjectId: ''
  modelId?: Id
}>('aiFontformInfo')
const toast = (title: string) => void uni.showToast({ title, icon: 'none' })

export function useFontForm({ topic }: Pick<ReturnType<typeof useTopic>, 'topic'>) {
  const { refresh, afford } = useCredits()
  const { busy, run } = useBusy()
  const form = ref(emptyFontForm())
  /** A picture is on its way to the storage. */
  const uploading = ref(false)
  const {
    model,
    list,
    load: loadModels,
    isFirst,
  } = useModels(
    () => topic.value?.sceneSubjectId ?? '',
    query => sceneSubjectWordArtMapSubject(query, quiet),
  )

  const { sizes, sizesState, price, loadSizes, showPrice } = useOptions(WORD_ART)
  const ratio = ref('')
  watch(sizes, now => {
    ratio.value ||= (now[last.read()?.now_select_proportion ?? -1] ?? now.at(-1))?.remark ?? ''
  })

  const fonts = ref([{ value: '0', text: '默认字体' }])
  onShow(async () => {
    const answer = await getWordArtNames(undefined, quiet).catch(() => undefined)
    if (answer?.code === 200 && answer.data?.length) fonts.value = answer.data
  })

  let former: Id | undefined
  /** The models of the theme, and the sizes with the price. */
  async function loadOptions() {
    const wanted = former
    former = undefined
    await Promise.all([
      list.rows.value.length && wanted === undefined ? undefined : loadModels(wanted, last.read()?.modelId),
      loadSizes(),
    ])
  }
  function fill(work: PaintWork) {
    form.value = fontFormOf(work)
    former = work.modelSubjectId
  }

  function missing() {
    const { byPicture, words, picture, shapes, texture, font } = form.value
    if (model.value === undefined) return '请选择模型主题'
    if (!byPicture && !words.trim()) return '请输入需要生成的创意字'
    if (byPicture && uploading.value) return UPLOADING
    if (byPicture && !picture[0]) return '请上传需要生成艺术字的图片'
    if (!isFirst.value) return
    if (!shapes.trim()) return '请输入字形效果'
    if (!texture.trim()) return '请输入纹理效果'
    if (!font) return '请选择字体'
  }
  const create = () =>
    run(async () => {
      if (!useStore().isLogin) return showLoginModalSync()
      const problem = missing()
      if (problem) return toast(problem)
      const cost = price.value
      if (cost === undefined) return showPrice()
      if (!form.value.byPicture && !ratio.value) return toast('请选择输出图片规格')
      if (!topic.value || !afford(cost)) return
      const order = fontOrder(form.value, {
        isFree: isFirst.value,
        model: model.value!,
        ratio: ratio.value,
        price: cost,
        theme: topic.value,
      })
      uni.showLoading({ title: '作品生成中', mask: true })
      await startCreation(generateAIArtWord as never, order, 'font').finally(() => uni.hideLoading())
      last.put({
        now_select_proportion: sizes.value.findIndex(({ remark }) => remark === ratio.value),
        now_select_num: 0,
        againOrder_modelSubjectId: '',
        modelId: model.value,
      })
      form.value.picture = []
      refresh()
      await openBoard(BOARD)
    })
  return {
    form,
    uploading,
    model,
    list,
    isFirst,
    sizes,
    sizesState,
    loadSizes,
    ratio,
    price,
    fonts,
    loadOptions,
    fill,
    create,
    busy,
  }
}
