import type { ProofreadCorrection, ProofreadFragment, ProofreadSentence } from '@/api/writing/document'

/** What a finding does to its sentence. Both `replace` and `replaceToo` put other words in the fragment's place. */
export const Operation = { notice: 0, replace: 1, replaceToo: 2, wholeSentence: 3, remove: 4 } as const
export type Operation = (typeof Operation)[keyof typeof Operation]

export interface Finding extends ProofreadFragment {
  /** Accepted, and still shown. */
  use?: boolean
  /** Dismissed or accepted; back again when the backend refuses it. */
  gone?: boolean
}
export interface CheckedSentence extends ProofreadSentence {
  vec_fragment: Finding[]
  /** How the sentence reads by now. */
  source: string
}

/** The first place only, and the new text as it stands: "$&" is no pattern. */
export const replaceFirst = (text: string, old: string, fresh: string) => (old ? text.replace(old, () => fresh) : text)

/** What one finding makes of its sentence; both texts are the same when there is nothing left to correct. */
export function accept(
  { source, sentence_fixed }: CheckedSentence,
  { operation, ori_frag, correct_frag }: Finding,
): ProofreadCorrection {
  let fixed = source
  if (operation === Operation.wholeSentence) fixed = sentence_fixed || source
  else if (operation)
    fixed = replaceFirst(source, ori_frag, operation === Operation.remove ? '' : (correct_frag ?? ori_frag))
  return { sentence: source, sentence_fixed: fixed }
}

export const openFindings = (items: CheckedSentence[]) =>
  items.flatMap(item => item.vec_fragment.filter(({ use, gone }) => !use && !gone))

/** What an accepted finding has corrected besides: all others of a whole sentence, or that sentence by its last fragment. */
export const correctedToo = (item: CheckedSentence) =>
  openFindings([item]).filter(finding => finding.operation && accept(item, finding).sentence_fixed === item.source)

/** Also of a check that was stored: its sentences read as they do after what has been accepted. */
export const checked = (sentences?: ProofreadSentence[] | null) =>
  (sentences ?? []).map(item => {
    const sentence: CheckedSentence = { ...item, vec_fragment: item.vec_fragment ?? [], source: item.sentence ?? '' }
    for (const finding of sentence.vec_fragment)
      if (finding.use) sentence.source = accept(sentence, finding).sentence_fixed
    if (sentence.vec_fragment.some(({ use }) => use)) correctedToo(sentence).forEach(finding => (finding.use = true))
    return sentence
  })

/** What findings make of their sentence. */
export interface Correction extends ProofreadCorrection {
  item: CheckedSentence
  findings: Finding[]
}

/** All findings at once, but for notices and whole sentences: one correction a sentence, with the findings that it holds. */
export const corrections = (items: CheckedSentence[]): Correction[] =>
  items.flatMap(item => {
    let { source } = item
    const findings = openFindings([item]).filter(finding => {
      const before = source
      if (finding.operation !== Operation.wholeSentence) source = accept({ ...item, source }, finding).sentence_fixed
      return source !== before
    })
    return findings.length ? [{ item, findings, sentence: item.source, sentence_fixed: source }] : []
  })

/** All findings that the check has made, whatever became of them. */
export const total = (items: CheckedSentence[]) => items.reduce((sum, { vec_fragment }) => sum + vec_fragment.length, 0)
