import { service } from '@/api/endpoint'
import type { PageQuery, PageResult } from '@/utils/request'

const base = service('/inkvaleapi/')

type Id = string | number

/** A word that the user wants to be found, and what to write instead. */
export interface ProofreadRule {
  id: Id
  tagetText: string
  replaceText: string
}
/** A checked document, before and after. */
export interface ProofreadRecord {
  id: Id
  fileName: string
  oriFile: string
  newFile: string
  /** Corrections made. */
  modify: number
}

export const verifyRulesPageList = base.form<PageQuery & { type: 2 }, PageResult<ProofreadRule>>(
  'verify/verifyRulesPageList',
)
export const verifyRulesAdd = base.post<Omit<ProofreadRule, 'id'> & { beizhu: ''; memo: '' }>('verify/verifyRulesAdd')
export const delRules = base.form<{ ruleId: Id }>('verify/delRules')
export const verifyPremiumHistory = base.get<PageQuery, PageResult<ProofreadRecord>>('verify/verifyPremiumHistory')
