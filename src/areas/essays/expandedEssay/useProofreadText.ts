import { computed, ref } from 'vue'
import { updateVerificationContent } from '@/api/essays/expansion'
import { verifyPremiumDocument } from '@/api/writing/document'
import { accepted } from '@/utils/calls/request'
import {
  applyCorrection,
  getAlreadyCorrectedFindings,
  getPendingCorrections,
  getPendingFindings,
  replaceFirst,
  type CheckedSentence,
  type Finding,
} from '@/utils/text/proofreading'
import { createQueue } from '@/utils/state/timing'
import { tellUser } from '@/utils/state/toast'
import type { Id } from '@/utils/text/id'

/** The correction of one sentence. */
interface Change {
  item: CheckedSentence
  findings: Finding[]
  sentence: string
  sentence_fixed: string
  /** Other findings of the proofreading that this change has corrected as well. */
  more?: Finding[]
}

/**
 * A proofread text whose corrections the user can accept. Changes are sent one after the other, and each starts from the text that the
 * previous one has produced.
 * @param onStored Called each time the platform has stored the changed text.
 */
export function useProofreadText(onStored: () => void) {
  const text = ref('')
  const items = ref<CheckedSentence[]>([])
  let recordId: Id = ''
  let stored = ''
  const queue = createQueue()
  const confirmed = computed(() => items.value.flatMap(item => item.vec_fragment).filter(({ use }) => use).length)

  async function store() {
    const verificationContent = text.value
    if (verificationContent === stored || !recordId) return
    await accepted(updateVerificationContent({ verificationContent, vcRecordId: recordId }))
    stored = verificationContent
    onStored()
  }

  function setApplied(change: Change, isApplied: boolean) {
    const { item, findings, sentence, sentence_fixed } = change
    text.value = isApplied
      ? replaceFirst(text.value, sentence, sentence_fixed)
      : replaceFirst(text.value, sentence_fixed, sentence)
    item.source = isApplied ? sentence_fixed : sentence
    if (isApplied) change.more = getAlreadyCorrectedFindings(item).filter(finding => !findings.includes(finding))
    for (const finding of [...findings, ...change.more!]) finding.use = isApplied
  }
  /**
   * Applies changes to the text and sends them. `find` returns the changes. It is called only after the previous changes have been stored.
   * If the platform refuses the changes, the text is as it was before them.
   */
  const apply = (find: () => Change[]) =>
    queue(async () => {
      const found = find()
      const changes = found.filter(({ sentence }) => text.value.includes(sentence))
      if (!found.length) return
      if (!changes.length) throw new Error('原文中已没有这句话')
      changes.forEach(change => setApplied(change, true))
      try {
        const answer = await verifyPremiumDocument({
          recordId,
          vcData: changes.flatMap(({ item, findings }) =>
            findings.map(({ correct_frag, ori_frag }) => ({
              correct_frag,
              ori_frag,
              sentence: item.sentence,
              sentence_fixed: item.sentence_fixed,
            })),
          ),
        })
        if (answer.code !== 200) throw answer
      } catch (failure) {
        changes.reverse().forEach(change => setApplied(change, false))
        throw failure
      }
      await store()
    }).catch(failure => tellUser(failure))

  return {
    text,
    items,
    confirmed,
    show(check: { id: Id; text: string; items: CheckedSentence[] }) {
      recordId = check.id
      stored = text.value = check.text
      items.value = check.items
    },
    /** Stores the text as the user has edited it. */
    save: () => queue(store).catch(failure => tellUser(failure)),
    accept: (item: CheckedSentence, finding: Finding) =>
      apply(() =>
        finding.use || finding.gone ? [] : [{ item, findings: [finding], ...applyCorrection(item, finding) }],
      ),
    ignore(finding: Finding) {
      finding.gone = true
    },
    acceptAll() {
      if (getPendingCorrections(items.value).length) return apply(() => getPendingCorrections(items.value))
      tellUser(getPendingFindings(items.value).length ? '其余建议请逐条处理' : '已全部采用')
    },
  }
}
