import { AnswerType, type AssistantOption, aiwritingAdd, queryLabelldByld } from '@/api/messages/assistant'
import { openUrl, shareWriteFile } from '@/api/writing/document'
import { env } from '@/env'
import { openBrowser } from '@/platform/websites'
import { openAiWriter } from '@/services/pages/office'
import { openPage, pageUrl, whileHere } from '@/utils/pages/page'
import { accepted } from '@/utils/calls/request'
import { useBusy } from '@/utils/state/useBusy'
import type { AssistantRecord } from './useAssistant'

/** Opens the text editor with a document, or with a new one if there is no `id`. */
const openEditor = (id?: string | number) => openAiWriter(id, '/markdownEditor')

const LAYOUTS: Record<string, string> = { 公文排版: '&type=1', 法律排版: '&type=2' }
/** Opens the document of an answer in one of the web tools, such as the one for layout. */
async function openWebTool({ name, jumpUrl }: AssistantOption, { url = '', content = '' }: AssistantRecord) {
  const { id } = await whileHere(accepted(openUrl({ url, title: content })))
  openBrowser(
    `${env.YX_WORK_URL}/${jumpUrl}?documentId=${id}&filePath=${url}&fileName=${content}${LAYOUTS[name] ?? ''}`,
  )
}
async function openService({ name, serverId: id = '' }: AssistantOption) {
  if (!name.includes('一键成文')) return openPage(pageUrl('/pages_three_level/buyServeDetails/buyServeDetails', { id }))
  const labelId = await whileHere(accepted(queryLabelldByld({ id })))
  await openPage(pageUrl('/pages_three_level/AIdetail/AIdetail', { labelId, type: 1 }))
}

/**
 * The actions that the user can choose for an answer of the writing assistant. While one action runs, others are ignored. Only `followUp`
 * can be called at any time.
 */
export function useAnswerActions(followUp: (entry: AssistantRecord, key?: string) => Promise<unknown>) {
  const { run } = useBusy()
  return {
    newDocument: () => run(() => openEditor()),
    edit: (content: string) =>
      run(async () => {
        const { id } = await whileHere(accepted(aiwritingAdd({ content, title: '文字文档' })))
        await openEditor(id)
      }),
    download: (text: string) =>
      run(async () => {
        const url = await whileHere(accepted(shareWriteFile({ text })))
        await openPage(pageUrl('/pages_AIAid/commonDownLoadPage/commonDownLoadPage', { url, fileName: '文字文档' }))
      }),
    choose(option: AssistantOption, entry: AssistantRecord) {
      if (option.jumpUrl) run(() => openWebTool(option, entry))
      else if (option.type == AnswerType.services) run(() => openService(option))
      else followUp(entry, option.key)
    },
  }
}
