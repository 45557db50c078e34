import { computed, ref } from 'vue'
import type { ModelTheme, TopicTitles } from '@/api/aiVideo'
import {
  createUserPaintingWorks,
  dimensionPageList,
  getIndexData,
  getPaintById,
  mjCallWord,
  sceneSubjectMapSubject,
  type PictureSizeOption,
} from '@/api/painting'
import { usePagedList } from '@/components/PagedList/usePagedList'
import { useStore } from '@/store'
import { showLoginModalSync } from '@/utils/loginGate'
import { openBoard, startCreation } from '@/services/studio'
import { reasonOf } from '@/utils/text'
import { useBusy } from '@/utils/useBusy'
import { useCredits } from '@/services/useCredits'
import { quiet } from '@/utils/request'

type Id = string | number
export const MAX_STYLES = 10
const EXPANSION_PRICE = 2
const LAST_SIZE = 'againOrder_pictureSize'
const LAST_STYLES = 'styleOptionList'
const toast = (title: string) => void uni.showToast({ title, icon: 'none' })

/** What a picture is made from. Choices are kept by id: lists that load again do not change them. */
export function usePaintForm(topic: () => TopicTitles | undefined) {
  const { points, refresh, afford } = useCredits()
  const { busy, run } = useBusy()
  const text = ref('')
  const negative = ref('')
  const picture = ref<string[]>([])
  const price = ref(1)

  const sizes = ref<PictureSizeOption[]>([])
  const size = ref('')
  const model = ref<Id>()
  const models = usePagedList({
    key: ({ id }: ModelTheme) => id,
    limit: 11,
    query: () => topic()?.sceneSubjectId ?? '',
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

  async function loadSizes() {
    const answer = await getIndexData({ dataType: 0 }, quiet).catch(() => undefined)
    if (!answer) return
    if (answer.code !== 200) return toast(reasonOf(answer))
    const { screenSize = [], price: cost, points: balance } = answer.data?.[0] ?? {}
    sizes.value = screenSize
    price.value = Number(cost) || 1
    if (useStore().isLogin && balance !== undefined) points.value = Number(balance)
    const last = size.value || String(uni.getStorageSync(LAST_SIZE) || '')
    size.value =
      (
        screenSize.findLast(({ code, remark }) => String(code) === last || remark === last) ??
        (last ? screenSize[0] : screenSize.at(-1))
      )?.code ?? ''
  }
  async function loadModels() {
    await models.reload()
    model.value ??= models.rows.value[0]?.id
  }
  let opened = false
  async function loadOptions() {
    const first = !opened
    opened = true
    await Promise.all([loadModels(), first && loadSizes(), first && styles.reload().then(styles.more)])
  }

  /** Fills in what a former work was made from; answers its theme. */
  async function redo(id: Id) {
    const { data } = await getPaintById({ id }, quiet).catch(() => ({ data: undefined }))
    if (!data) return
    text.value = data.presetWordKeywordOriginal ?? ''
    negative.value = data.negativeDescription ?? ''
    picture.value = data.imgUrl ? [data.imgUrl] : []
    size.value = data.pictureSize
    model.value = data.modelSubjectId
    chosenStyles.value = new Set((data.styleId ?? '').split(',').filter(Boolean))
    return data.sceneSubjectId
  }

  const expansion = useBusy()
  const suggestions = ref<string[]>([])
  const expanding = ref(false)
  const expand = () =>
    expansion.run(async () => {
      if (!useStore().isLogin) return showLoginModalSync()
      if (!text.value.trim()) return toast('请填写画面描述')
      if (!afford(EXPANSION_PRICE)) return
      const answer = await mjCallWord({ presetWordKeywordOriginal: text.value }, quiet)
      if (answer.code !== 200) throw answer
      suggestions.value = (answer.data ?? []).filter(Boolean)
      expanding.value = true
      refresh()
    })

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
      if (expansion.busy.value || !afford(price.value)) return
      const { psceneSubjectId = '', sceneSubjectId = '' } = topic() ?? {}
      const cost = Number(price.value)
      uni.showLoading({ title: '绘画生成中', mask: true })
      uni.setStorageSync(LAST_SIZE, size.value)
      uni.setStorageSync(LAST_STYLES, styleIds.value.join())
      await startCreation(() =>
        createUserPaintingWorks(
          {
            dataType: 0,
            ...(picture.value[0] && { imgUrl: picture.value[0] }),
            psceneSubjectId,
            sceneSubjectId,
            isHistory: 0,
            modelSubjectId: model.value!,
            negativeDescription: negative.value,
            pictureSize: size.value,
            presetWordKeyword: '',
            presetWordKeywordOriginal: text.value.trim(),
            remark: '',
            styleId: styleIds.value.join(),
            actualPaymentAmount: cost,
            price: price.value,
            discountAmount: 0,
            discountType: 0,
            imgRatio: sizes.value.findIndex(({ code }) => code === size.value) + 1,
            orderType: 12,
            rechargeAmount: cost,
            rechargeMethod: 1,
          },
          quiet,
        ),
      ).finally(() => uni.hideLoading())
      clear()
      refresh()
      await openBoard()
    })
  return {
    text,
    negative,
    picture,
    price,
    sizes,
    size,
    model,
    models,
    styles,
    styleIds,
    toggleStyle,
    clearStyles: () => chosenStyles.value.clear(),
    loadOptions,
    redo,
    expand,
    expansionBusy: expansion.busy,
    suggestions,
    expanding,
    create,
    busy,
  }
}
