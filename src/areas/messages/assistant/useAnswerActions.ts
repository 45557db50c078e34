import { AnswerType, type AssistantOption, aiwritingAdd, queryLabelldByld } from '@/api/messages/assistant'
import { openUrl, shareWriteFile } from '@/api/writing/document'
import { env } from '@/env'
import { openBrowser } from '@/platform/native'
import { openWriter } from '@/services/pages/office'
import { openPage, pageUrl, stillHere } from '@/utils/pages/page'
import type { ApiResponse } from '@/utils/calls/request'
import { useBusy } from '@/utils/state/useBusy'
import type { AssistantRecord } from './useAssistant'

async function given<Data>(call: Promise<ApiResponse<Data>>) {
  const answer = await call
  if (answer.code !== 200) throw answer
  return answer.data
}

/** The editor for texts; without a document it starts a new one. */
const openEditor = (id?: string | number) => openWriter(id, '/markdownEditor')

const LAYOUTS: Record<string, string> = { 公文排版: '&type=1', 法律排版: '&type=2' }
/** A page of the works' host for the document of an answer. */
async function openWorks({ name, jumpUrl }: AssistantOption, { url = '', content = '' }: AssistantRecord) {
  const isHere = stillHere()
  const { id } = await given(openUrl({ url, title: content }))
  if (!isHere()) return
  openBrowser(
    `${env.YX_WORK_URL}/${jumpUrl}?documentId=${id}&filePath=${url}&fileName=${content}${LAYOUTS[name] ?? ''}`,
  )
}
async function openService({ name, serverId: id = '' }: AssistantOption) {
  if (!name.includes('一键成文')) return openPage(pageUrl('/pages_three_level/buyServeDetails/buyServeDetails', { id }))
  const isHere = stillHere()
  const labelId = await given(queryLabelldByld({ id }))
  if (isHere()) await openPage(pageUrl('/pages_three_level/AIdetail/AIdetail', { labelId, type: 1 }))
}

/** What one does with an answer: one thing at a time. */
export function useAnswerActions(followUp: (entry: AssistantRecord, key?: string) => Promise<unknown>) {
  const { run } = useBusy()
  return {
    newDocument: () => run(() => openEditor()),
    edit: (content: string) =>
      run(async () => {
        const isHere = stillHere()
        const { id } = await given(aiwritingAdd({ content, title: '文字文档' }))
        if (isHere()) await openEditor(id)
      }),
    download: (text: string) =>
      run(async () => {
        const isHere = stillHere()
        const url = await given(shareWriteFile({ text }))
        if (!isHere()) return
        await openPage(pageUrl('/pages_AIAid/commonDownLoadPage/commonDownLoadPage', { url, fileName: '文字文档' }))
      }),
    choose(option: AssistantOption, entry: AssistantRecord) {
      if (option.jumpUrl) run(() => openWorks(option, entry))
      else if (option.type == AnswerType.services) run(() => openService(option))
      else followUp(entry, option.key)
    },
  }
}
