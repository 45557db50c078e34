import type { ProofreadCorrection, ProofreadFragment, ProofreadSentence } from '@/api/writing/document'

/** The values of `operation`: how a finding of the proofreading corrects its sentence. The app treats `replace` and `replaceToo` alike. */
export const ProofreadOperation = { notice: 0, replace: 1, replaceToo: 2, wholeSentence: 3, remove: 4 } as const
export type ProofreadOperation = (typeof ProofreadOperation)[keyof typeof ProofreadOperation]

export interface Finding extends ProofreadFragment {
  /** Whether the user has accepted the correction. The app then marks the finding with 已采用. */
  use?: boolean
  /**
   * Whether the user has accepted or dismissed the finding, so that the app hides it. The finding appears again when the backend refuses
   * the request.
   */
  gone?: boolean
}
export interface CheckedSentence extends ProofreadSentence {
  vec_fragment: Finding[]
  /** The sentence with all corrections that the user has accepted. */
  source: string
}

/** Replaces only the first occurrence. `replacement` is inserted as it is: "$&" has no special meaning in it. */
export const replaceFirst = (text: string, old: string, replacement: string) =>
  old ? text.replace(old, () => replacement) : text

/** Returns a sentence before and after one correction. Both texts are the same when nothing is left to correct. */
export function applyCorrection(
  { source, sentence_fixed }: CheckedSentence,
  { operation, ori_frag, correct_frag }: Finding,
): ProofreadCorrection {
  let fixed = source
  if (operation === ProofreadOperation.wholeSentence) fixed = sentence_fixed || source
  else if (operation)
    fixed = replaceFirst(source, ori_frag, operation === ProofreadOperation.remove ? '' : (correct_frag ?? ori_frag))
  return { sentence: source, sentence_fixed: fixed }
}

export const getPendingFindings = (items: CheckedSentence[]) =>
  items.flatMap(item => item.vec_fragment.filter(({ use, gone }) => !use && !gone))

/**
 * Returns the open findings that need no correction any more, because an accepted one has corrected them too. For example, these are the
 * other corrections of a sentence that was replaced as a whole.
 */
export const getAlreadyCorrectedFindings = (item: CheckedSentence) =>
  getPendingFindings([item]).filter(
    finding => finding.operation && applyCorrection(item, finding).sentence_fixed === item.source,
  )

/** Prepares the sentences for the screen. In a stored result, the corrections that the user has already accepted are applied. */
export const toCheckedSentences = (sentences?: ProofreadSentence[] | null) =>
  (sentences ?? []).map(item => {
    const sentence: CheckedSentence = { ...item, vec_fragment: item.vec_fragment ?? [], source: item.sentence ?? '' }
    for (const finding of sentence.vec_fragment)
      if (finding.use) sentence.source = applyCorrection(sentence, finding).sentence_fixed
    if (sentence.vec_fragment.some(({ use }) => use))
      getAlreadyCorrectedFindings(sentence).forEach(finding => (finding.use = true))
    return sentence
  })

/** The correction of one sentence. `findings` are the mistakes that it corrects. */
export interface Correction extends ProofreadCorrection {
  item: CheckedSentence
  findings: Finding[]
}

/**
 * Returns all open corrections, one for each sentence. Findings that correct nothing, and replacements of whole sentences, are left out.
 */
export const getPendingCorrections = (items: CheckedSentence[]): Correction[] =>
  items.flatMap(item => {
    let { source } = item
    const findings = getPendingFindings([item]).filter(finding => {
      const sourceBefore = source
      if (finding.operation !== ProofreadOperation.wholeSentence)
        source = applyCorrection({ ...item, source }, finding).sentence_fixed
      return source !== sourceBefore
    })
    return findings.length ? [{ item, findings, sentence: item.source, sentence_fixed: source }] : []
  })

/** Returns the number of all findings, also of accepted and dismissed ones. */
export const countFindings = (items: CheckedSentence[]) =>
  items.reduce((sum, { vec_fragment }) => sum + vec_fragment.length, 0)
