import { computed, ref, watch } from 'vue'
import type { ModelTheme } from '@/api/aiVideo'
import { createUserPaintingWorks, dimensionPageList, sceneSubjectMapSubject, type PaintWork } from '@/api/painting'
import { usePagedList } from '@/components/pages/usePagedList'
import { useOptions } from '@/areas/studio/services/useOptions'
import type { useTopic } from '@/areas/studio/services/useTopic'
import { UPLOADING } from '@/areas/studio/services/workOrder'
import { useStore } from '@/store'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { startCreation } from '@/areas/studio/services/startCreation'
import { openBoard } from '@/areas/studio/services/studioPages'
import { useBusy } from '@/utils/state/useBusy'
import { useCredits } from '@/services/payment/useCredits'
import { quiet } from '@/utils/calls/request'

type Id = string | number
export const MAX_STYLES = 10
const PAINTING = 0
const LAST_SIZE = 'againOrder_pictureSize'
const LAST_STYLES = 'styleOptionList'
const toast = (title: string) => void uni.showToast({ title, icon: 'none' })

/** What a picture is made from. Choices are kept by id: lists that load again do not change them. */
export function usePaintForm({ topic }: Pick<ReturnType<typeof useTopic>, 'topic'>) {
  const { refresh, afford } = useCredits()
  const { busy, run } = useBusy()
  const text = ref('')
  const negative = ref('')
  const picture = ref<string[]>([])
  /** The reference picture is on its way to the storage. */
  const uploading = ref(false)

  const { sizes, sizesState, price, loadSizes, showPrice } = useOptions(PAINTING)
  const size = ref('')
  watch(sizes, now => {
    if (!now.length) return
    const last = size.value || String(uni.getStorageSync(LAST_SIZE) || '')
    const found = now.findLast(({ code, remark }) => String(code) === last || remark === last)
    size.value = (found ?? (last ? now[0] : now.at(-1)))!.code
  })
  const model = ref<Id>()
  const models = usePagedList({
    key: ({ id }: ModelTheme) => id,
    limit: 11,
    query: () => topic.value?.sceneSubjectId ?? '',
    load: (page, limit, id) => sceneSubjectMapSubject({ id, page, limit }, quiet),
  })
  const chosenStyles = ref(
    new Set<string>(
      String(uni.getStorageSync(LAST_STYLES) || '')
        .split(',')
        .filter(Boolean),
    ),
  )
  const styles = usePagedList({
    key: ({ id }: { id: Id; titleCn: string }) => id,
    limit: 11,
    load: (page, limit) =>
      dimensionPageList({ createTimeArea: [], nickName: '', ids: '', title: '', page, limit }, quiet),
  })
  const styleIds = computed(() =>
    styles.rows.value.map(({ id }) => String(id)).filter(id => chosenStyles.value.has(id)),
  )
  function toggleStyle(id: Id) {
    const key = String(id)
    if (!chosenStyles.value.delete(key) && styleIds.value.length < MAX_STYLES) chosenStyles.value.add(key)
  }

  async function loadModels() {
    await models.reload()
    model.value ??= models.rows.value[0]?.id
  }
  /** The models of the theme, and whatever else is not there yet. */
  const loadOptions = () =>
    Promise.all([
      loadModels(),
      sizes.value.length || loadSizes(),
      styles.rows.value.length || styles.reload().then(styles.more),
    ])

  /** Takes over what a former work was made from. */
  function fill(work: PaintWork) {
    text.value = work.presetWordKeywordOriginal ?? ''
    negative.value = work.negativeDescription ?? ''
    picture.value = work.imgUrl ? [work.imgUrl] : []
    size.value = work.pictureSize ?? ''
    model.value = work.modelSubjectId ?? undefined
    chosenStyles.value = new Set((work.styleId ?? '').split(',').filter(Boolean))
  }

  /** The platform writes a longer description. */
  const writing = ref(false)

  function clear() {
    text.value = negative.value = ''
    picture.value = []
    chosenStyles.value.clear()
    size.value = sizes.value.at(-1)?.code ?? ''
  }
  const create = () =>
    run(async () => {
      if (!useStore().isLogin) return showLoginModalSync()
      if (model.value === undefined) return toast('请选择模型主题')
      if (!text.value.trim()) return toast('请输入画面描述')
      if (writing.value) return
      if (uploading.value) return toast(UPLOADING)
      const cost = price.value
      if (cost === undefined) return showPrice()
      // a work without its theme or its size is paid for all the same
      if (!topic.value?.sceneSubjectId || !sizes.value.length || !size.value) return toast('加载失败，请稍后重试')
      if (!afford(cost)) return
      const { psceneSubjectId, sceneSubjectId } = topic.value
      uni.showLoading({ title: '绘画生成中', mask: true })
      uni.setStorageSync(LAST_SIZE, size.value)
      uni.setStorageSync(LAST_STYLES, styleIds.value.join())
      await startCreation(createUserPaintingWorks, {
        dataType: 0,
        ...(picture.value[0] && { imgUrl: picture.value[0] }),
        psceneSubjectId: psceneSubjectId ?? '',
        sceneSubjectId,
        isHistory: 0,
        modelSubjectId: model.value,
        negativeDescription: negative.value,
        pictureSize: size.value,
        presetWordKeyword: '',
        presetWordKeywordOriginal: text.value.trim(),
        remark: '',
        styleId: styleIds.value.join(),
        actualPaymentAmount: cost,
        price: cost,
        discountAmount: 0,
        discountType: 0,
        imgRatio: sizes.value.findIndex(({ code }) => code === size.value) + 1,
        orderType: 12,
        rechargeAmount: cost,
        rechargeMethod: 1,
      } as const).finally(() => uni.hideLoading())
      clear()
      refresh()
      await openBoard()
    })
  return {
    text,
    negative,
    picture,
    uploading,
    price,
    sizes,
    sizesState,
    loadSizes,
    size,
    model,
    models,
    styles,
    styleIds,
    toggleStyle,
    clearStyles: () => chosenStyles.value.clear(),
    loadOptions,
    fill,
    writing,
    create,
    busy,
  }
}
