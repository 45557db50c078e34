import { computed, ref } from 'vue'
import { updateVerificationContent } from '@/api/essays/expansion'
import { verifyPremiumDocument } from '@/api/writing/document'
import {
  accept,
  correctedToo,
  corrections,
  openFindings,
  replaceFirst,
  type CheckedSentence,
  type Finding,
} from '@/utils/text/proofreading'
import { inTurn } from '@/utils/state/timing'
import { tell } from '@/utils/state/toast'
import type { Id } from '@/utils/text/id'

interface Change {
  item: CheckedSentence
  findings: Finding[]
  sentence: string
  sentence_fixed: string
  /** Findings that have come in with them. */
  more?: Finding[]
}

/** A text with the findings of a check. Changes are stored one after the other, and each starts from the text that the one before has left; `changed` is called after each. */
export function useCheckedText(changed: () => void) {
  const text = ref('')
  const items = ref<CheckedSentence[]>([])
  let recordId: Id = ''
  let stored = ''
  const queue = inTurn()
  const confirmed = computed(() => items.value.flatMap(item => item.vec_fragment).filter(({ use }) => use).length)

  async function store() {
    const verificationContent = text.value
    if (verificationContent === stored || !recordId) return
    const answer = await updateVerificationContent({ verificationContent, vcRecordId: recordId })
    if (answer.code !== 200) throw answer
    stored = verificationContent
    changed()
  }

  function put(change: Change, use: boolean) {
    const { item, findings, sentence, sentence_fixed } = change
    text.value = use
      ? replaceFirst(text.value, sentence, sentence_fixed)
      : replaceFirst(text.value, sentence_fixed, sentence)
    item.source = use ? sentence_fixed : sentence
    if (use) change.more = correctedToo(item).filter(finding => !findings.includes(finding))
    for (const finding of [...findings, ...change.more!]) finding.use = use
  }
  /** `find` is called when the changes before are stored. The text goes back to what it was if the platform refuses. */
  const apply = (find: () => Change[]) =>
    queue(async () => {
      const found = find()
      const changes = found.filter(({ sentence }) => text.value.includes(sentence))
      if (!found.length) return
      if (!changes.length) throw new Error('原文中已没有这句话')
      changes.forEach(change => put(change, true))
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
        changes.reverse().forEach(change => put(change, false))
        throw failure
      }
      await store()
    }).catch(failure => tell(failure))

  return {
    text,
    items,
    confirmed,
    show(check: { id: Id; text: string; items: CheckedSentence[] }) {
      recordId = check.id
      stored = text.value = check.text
      items.value = check.items
    },
    /** Stores what the user has typed. */
    save: () => queue(store).catch(failure => tell(failure)),
    accept: (item: CheckedSentence, finding: Finding) =>
      apply(() => (finding.use || finding.gone ? [] : [{ item, findings: [finding], ...accept(item, finding) }])),
    ignore(finding: Finding) {
      finding.gone = true
    },
    acceptAll() {
      if (corrections(items.value).length) return apply(() => corrections(items.value))
      tell(openFindings(items.value).length ? '其余建议请逐条处理' : '已全部采用')
    },
  }
}
