import { platform } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** A word that the proofreading should always find, and the word to replace it with. */
export interface ProofreadRule {
  id: Id
  tagetText: string
  replaceText: string
}
/** A proofread document: the original and the corrected one. */
export interface ProofreadRecord {
  id: Id
  fileName: string
  oriFile: string
  newFile: string
  /** The number of corrections in the document. */
  modify: number
}

export const verifyRulesPageList = platform.form<PageQuery & { type: 2 }, PageResult<ProofreadRule>>(
  'verify/verifyRulesPageList',
  { shows: 'proofreadRules' },
)
export const verifyRulesAdd = platform.post<Omit<ProofreadRule, 'id'> & { beizhu: ''; memo: '' }>(
  'verify/verifyRulesAdd',
  { changes: 'proofreadRules' },
)
export const delRules = platform.form<{ ruleId: Id }>('verify/delRules', { changes: 'proofreadRules' })
export const verifyPremiumHistory = platform.get<PageQuery, PageResult<ProofreadRecord>>(
  'verify/verifyPremiumHistory',
  { shows: 'documents' },
)
