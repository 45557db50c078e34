import { memoize } from 'es-toolkit'
import { pdfocrFindResult } from '@/api/writing/documentTools'
import { fileTools, photoTools } from '@/areas/writing/documentTools/tools'
import { returnUse } from '@/areas/writing/services/usePaidToolAccess'
import { createLongJob } from '@/services/longJobs/createLongJob'
import { useLongJob } from '@/services/longJobs/useLongJob'
import { inBackground, type ApiResponse } from '@/utils/calls/request'
import { openPage, pageUrl } from '@/utils/pages/page'
import type { Id } from '@/utils/text/id'

interface Conversion {
  id: Id
  /** The size of the files in bytes, if it is known. */
  size: number
}
/** Returns the job of one tool, so that the user can convert files with another tool at the same time. */
const conversionOf = memoize((conversion: string) =>
  createLongJob<Conversion, string>({
    name: `conversion/${conversion}`,
    title: '转换',
    changes: ['documents'],
    async follow({ job: { id }, poll }) {
      const { code } = await poll({
        ask: () => pdfocrFindResult({ id }, inBackground),
        every: 1000,
        isRunning: answer => answer.code !== 200 && answer.code !== 415,
      })
      if (code === 200) return pageUrl('/pages_invoice/quick_tools/details', { conversion })
      returnUse('DOC_TOOL', id)
      throw new Error('识别失败')
    },
  }),
)

const conversions = [...fileTools.flat().map(tool => tool.conversion), ...photoTools.flatMap(tool => tool.type ?? [])]

/**
 * Converts files with the tool that has this code, and then opens the list of converted files.
 * @param onConverted Called before the list opens.
 */
export function useFileConversion(conversion: string, onConverted: () => void) {
  const { isRunning, run, begin } = useLongJob(conversionOf(conversion), url => {
    if (!url) return
    onConverted()
    openPage(url)
  })
  // A failed job of another tool gives back a use that is also valid here.
  for (const other of conversions) conversionOf(other).resume()
  return {
    isRunning,
    run,
    /** `failureMessage` is shown when the platform refuses the order. */
    convert: (order: () => Promise<ApiResponse<Id>>, failureMessage: string, size = 0) =>
      begin(
        async () => {
          const { code, data: id } = await order()
          if (code !== 200) throw new Error(failureMessage)
          return { id, size }
        },
        { id: '', size },
      ),
    /** Closes the window with the progress. The user finds the converted files in the records. */
    leave: () => run.value?.release(),
  }
}
