import { ref, type Ref } from 'vue'
import { getDictionaryItems } from '@/api/basics'
import { type EceMaterial, delEceData, eceCollect } from '@/api/essays/study'
import { onUserChange } from '@/services/session/signals'
import { requireLogin } from '@/services/works/useWorkActions'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { copyText } from '@/utils/phone/copyText'
import { accepted, inBackground, type ApiResponse } from '@/utils/calls/request'
import { plainText } from '@/utils/text/text'
import { storedUser } from '@/utils/calls/token'
import { confirm } from '@/utils/pages/confirm'
import { marksOfFields, useMarks } from '@/utils/state/marks'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { useToggle } from '@/utils/state/useToggle'

interface MaterialList {
  rows: Ref<EceMaterial[]>
  reload: () => Promise<Pick<ApiResponse, 'code'> | undefined>
}

export const copyMaterial = ({ title, text, origin }: EceMaterial) =>
  copyText(`${plainText(title)}。${plainText(text)}${origin ? `来源：${origin}。` : ''}`)

const MARKS = ['hot', 'praise', 'praiseNum', 'collection', 'collectNum']
/** Makes golden sentences and compositions show when the user reads, likes or collects one of them on another page. */
export const useMaterialMarks = (getRows: () => EceMaterial[]) =>
  useMarks(getRows, ({ contentMd5 }) => ({
    ...marksOfFields(MARKS, `material/${contentMd5}`),
    zwCollection: `text/${contentMd5}`,
  }))

/**
 * Lets the user collect and delete golden sentences (金句) in lists. When he collects a sentence, here or on its own page, all open lists
 * show it.
 */
export function useMaterialActions(...lists: MaterialList[]) {
  useMaterialMarks(() => lists.flatMap(({ rows }) => rows.value))

  /** Whether the user is an editor. The platform has a list of the editors, and only they may delete sentences. */
  const mayDelete = ref(false)
  async function loadRight() {
    mayDelete.value = false
    const { userId } = storedUser()
    if (!userId) return
    const answer = await getDictionaryItems({ dictionaryType: 'DEL_SHUN_LUN_ECE_DATA' }, inBackground).catch(
      ignoreFailure,
    )
    mayDelete.value = (answer?.data?.[0]?.values ?? '').split(',').includes(String(userId))
  }
  loadRight()
  onUserChange(loadRight)

  async function refresh() {
    const answers = await Promise.all(lists.map(list => list.reload()))
    return answers.every(answer => answer?.code === 200) ? answers[0] : undefined
  }
  const toggle = useToggle()
  const { run } = useBusy()
  return {
    mayDelete,
    async collect(row: EceMaterial, removedText = '') {
      if (!requireLogin()) return
      const { contentMd5 } = row
      const collection = !row.collection
      if (!(await toggle(contentMd5, () => eceCollect({ contentMd5 }), refresh, [row, { collection }]))) return
      const title = collection ? '收藏成功' : removedText
      if (title) toast(title)
    },
    remove: ({ contentMd5 }: EceMaterial) =>
      run(async () => {
        if (!(await confirm({ title: '提示', message: '是否删除？', confirmTxtColor: '#ff4d4d' }))) return
        await accepted(delEceData({ contentMd5 }).finally(refresh))
        toast('删除成功')
      }),
  }
}
