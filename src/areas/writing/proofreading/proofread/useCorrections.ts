import { ref } from 'vue'
import {
  type ProofreadSentence,
  verifyPremiumDocument,
  verifyPremiumDownload,
  verifyPremiumItem,
} from '@/api/writing/document'
import { showDocument } from '@/utils/files/openDocument'
import {
  applyCorrection,
  toCheckedSentences,
  getPendingCorrections,
  getPendingFindings,
  replaceFirst,
  type CheckedSentence,
  type Correction,
  type Finding,
} from '@/utils/text/proofreading'
import { whileHere } from '@/utils/pages/page'
import { useBusy } from '@/utils/state/useBusy'
import { withLoadingCover } from '@/utils/state/loadingCover'

export interface CheckedFile {
  url: string
  name: string
}

/** The findings of a check, and their correction. A typed text is corrected by the app, a document by the platform. */
export function useCorrections() {
  const text = ref('')
  /** The document whose findings are shown. Undefined for a typed text. */
  const file = ref<CheckedFile>()
  /** The checked sentences; undefined until there is a result. */
  const items = ref<CheckedSentence[]>()
  /** The number of findings that were corrected, one by one or all at once. */
  const confirmed = ref(0)
  const { run } = useBusy()
  let recordId: string | number = ''
  /** The corrections of a document in the last request, if the platform's answer was lost. The platform may have made them or not. */
  let doubtful: Correction[] = []

  function show(id: string | number, sentences: ProofreadSentence[] | null, document?: CheckedFile) {
    recordId = id
    file.value = document
    items.value = toCheckedSentences(sentences)
    confirmed.value = 0
    doubtful = []
  }
  function close() {
    items.value = file.value = undefined
  }

  function markCorrected({ item, findings, sentence_fixed }: Correction) {
    item.source = sentence_fixed
    confirmed.value += findings.length
    findings.forEach(finding => {
      finding.gone = true
    })
  }
  /** Asks the platform which of the `doubtful` corrections it has made, and marks them as corrected. */
  async function checkDoubtful() {
    if (!doubtful.length) return
    const { data, ...answer } = await verifyPremiumItem({ id: recordId })
    if (answer.code !== 200) throw answer
    const isMade = ({ sentence, sentence_fixed }: Correction) =>
      data?.some(change => change.sentence === sentence && change.sentenceFixed === sentence_fixed)
    doubtful.filter(isMade).forEach(markCorrected)
    doubtful = []
  }

  async function apply(fixes: Correction[]) {
    if (file.value) {
      const vcData = fixes.map(({ sentence, sentence_fixed }) => ({ sentence, sentence_fixed }))
      const answer = await withLoadingCover(() => verifyPremiumDocument({ recordId, vcData }), '修改中').catch(
        error => {
          doubtful = fixes
          throw error
        },
      )
      if (answer.code !== 200) throw answer
    } else {
      const fixed = fixes.reduce((all, fix) => replaceFirst(all, fix.sentence, fix.sentence_fixed), text.value)
      if (fixes.length && fixed === text.value) throw new Error('原文中已没有这句话')
      text.value = fixed
    }
    fixes.forEach(markCorrected)
  }
  const acceptOne = (item: CheckedSentence, finding: Finding) =>
    run(async () => {
      await checkDoubtful()
      if (finding.gone) return
      const fix = applyCorrection(item, finding)
      if (fix.sentence !== fix.sentence_fixed) return apply([{ item, findings: [finding], ...fix }])
      finding.gone = true
      throw new Error('该处已经修改')
    })
  const acceptAll = () =>
    run(async () => {
      await checkDoubtful()
      const fixes = getPendingCorrections(items.value!)
      if (file.value && !fixes.length) throw new Error('暂无需要修改的项')
      await apply(fixes)
      getPendingFindings(items.value!).forEach(finding => {
        finding.gone = true
      })
    })
  const ignore = (finding: Finding) => {
    finding.gone = true
  }

  const download = (corrected: boolean) =>
    run(async () => {
      const { url, name } = file.value!
      if (corrected) await whileHere(checkDoubtful())
      if (!corrected || !confirmed.value) return showDocument(url, name)
      const answer = await whileHere(verifyPremiumDownload({ recordId }))
      if (answer.code !== 200 || !answer.data) throw answer
      await showDocument(answer.data, name)
    })

  return { text, file, items, confirmed, show, close, acceptOne, acceptAll, ignore, download }
}
