import type { FormProblem } from '@/utils/pages/useFormCheck'
import { isBankCard, isEmail, isMobileNumber } from './text'

type Field = 'name' | 'alipayAccount' | 'unitAccount' | 'unitName' | 'openingBankName' | 'subBranchName' | 'mobile'
type Rule = [field: Field, missing: string, check?: (text: string) => boolean, wrong?: string]
const name: Rule = ['name', '请输入姓名']
const rulesOf = {
  alipay: [['alipayAccount', '请输入支付宝手机号', isMobileNumber, '请输入正确的支付宝手机号']],
  card: [
    ['unitAccount', '请输入卡号'],
    ['unitName', '请输入开卡行'],
    ['openingBankName', '请输入开户行'],
    ['mobile', '请输入手机号', isMobileNumber, '请输入正确的手机号'],
  ],
  // The rules for forms that also ask for the name of the account's owner. They are used when the user withdraws red packets or
  // commissions.
  namedAlipay: [
    name,
    ['alipayAccount', '请输入支付宝账号', text => isMobileNumber(text) || isEmail(text), '请输入正确的支付宝账号'],
  ],
  namedCard: [
    name,
    ['unitAccount', '请输入银行卡号', isBankCard, '请输入正确的银行卡号'],
    ['openingBankName', '请输入开户银行名称'],
    ['subBranchName', '请输入银行支行名称'],
  ],
} satisfies Record<string, Rule[]>

/** Returns the first mistake in the form where the user enters the account that he is paid on. */
export function findPayoutAccountProblem(
  kind: keyof typeof rulesOf,
  fields: Partial<Record<Field, string>>,
): FormProblem | undefined {
  for (const [field, missing, check, wrong] of rulesOf[kind] as Rule[]) {
    const text = fields[field]
    if (!text) return { field, text: missing }
    if (check && !check(text)) return { field, text: wrong! }
  }
}
