import { ref, type Ref } from 'vue'
import { getDictionaryItems } from '@/api/basics'
import { type EceMaterial, delEceData, eceCollect } from '@/api/essays/study'
import { onChanged } from '@/store/changes'
import { onUserChange } from '@/services/session/signals'
import { useStore } from '@/store'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { copyText } from '@/utils/phone/copyText'
import { accepted, inBackground, type ApiResponse } from '@/utils/calls/request'
import { plainText } from '@/utils/text/text'
import { storedUser } from '@/utils/calls/token'
import { confirm } from '@/utils/pages/confirm'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'
import { useToggle } from '@/utils/state/useToggle'

interface MaterialList {
  rows: Ref<EceMaterial[]>
  renew: () => Promise<Pick<ApiResponse, 'code'> | undefined>
}

export const copyMaterial = ({ title, text, origin }: EceMaterial) =>
  copyText(`${plainText(title)}。${plainText(text)}${origin ? `来源：${origin}。` : ''}`)

/** Shows in `getRows()` when the user reads or collects one of these golden sentences on another page. */
export function followMaterialChanges(getRows: () => EceMaterial[]) {
  onChanged('material', ({ contentMd5, hot, collection }) => {
    for (const row of getRows())
      if (row.contentMd5 === contentMd5)
        Object.assign(row, hot !== undefined && { hot }, collection !== undefined && { collection })
  })
}

/**
 * Lets the user collect and delete golden sentences (金句) in lists. When he collects a sentence, here or on its own page, all open lists
 * show it.
 */
export function useMaterialActions(...lists: MaterialList[]) {
  followMaterialChanges(() => lists.flatMap(({ rows }) => rows.value))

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

  async function renew() {
    const answers = await Promise.all(lists.map(list => list.renew()))
    return answers.every(answer => answer?.code === 200) ? answers[0] : undefined
  }
  const toggle = useToggle()
  const { run } = useBusy()
  return {
    mayDelete,
    async collect({ contentMd5, collection }: EceMaterial, removedText = '') {
      if (!(await toggle(contentMd5, () => eceCollect({ contentMd5 }), renew))) return
      useStore().setUpdateText({ material: { contentMd5, collection: !collection } })
      const title = collection ? removedText : '收藏成功'
      if (title) toast(title)
    },
    remove: ({ contentMd5 }: EceMaterial) =>
      run(async () => {
        if (!(await confirm({ title: '提示', message: '是否删除？', confirmTxtColor: '#ff4d4d' }))) return
        await accepted(delEceData({ contentMd5 }).finally(() => void renew()))
        toast('删除成功')
      }),
  }
}
