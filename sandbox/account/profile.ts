// The user's account: his profile, his certifications, and deleting the account
import * as calls from '@/api/account/user'
import { pick, remove } from 'es-toolkit'
import { randomUUID } from 'node:crypto'
import { sameId, type Id } from '@/utils/text/id'
import { accountStore, userOf, type Account } from '../accounts'
import { answer, answerSuccess, requireFound, Refusal } from '../answers'
import { stopConsulting } from '../consult/consultRefunds'
import { shopLedger } from '../funds/ledger'
import { orderData } from '../orders/orders'
import { workplaceOf } from '../shop/workplaces'
import { catalogue, personOf, shopOf, updateBusinessCard } from '../shopping/catalogue'
import { rewardTask } from '../studio/credits'
import { staff } from '../team/staff'
import { createSandboxData } from '../sandboxData'

answer(calls.userInfoUpd, (change, { user }) => {
  if (change.nickName?.includes('官方')) return new Refusal(415, '内容包含敏感词')
  Object.assign(user, pick(change, ['nickName', 'headImg', 'sex', 'birthday', 'signature']))
})

// --- certification of users: a person is certified at once, a company after a review ---
const identities = createSandboxData<{ numbers: Record<Id, string> }>(() => ({ numbers: {} }))
/** Completes the verification of the user's real name (实名认证). All parts of the platform use this one verification. */
export function certifyRealName(user: Account, realName: string, idNumber: string) {
  requireFound(!user.authenticationStatus, '已完成实名认证，不能重复提交', 4002)
  rewardTask(user, '实名认证')
  Object.assign(user, { authenticationStatus: 1, realName, credit: user.credit + 40 })
  identities.numbers[user.userId] = idNumber
}
export const idNumberOf = ({ userId, authenticationStatus }: Account) =>
  authenticationStatus
    ? (identities.numbers[userId] ?? '330106199006180018').replace(/^(.{4}).*(.{4})$/, '$1**********$2')
    : ''
export const companyCertifications = createSandboxData<{
  of: Record<string, Partial<calls.EnterpriseRecord> & { enterpriseAuthenticationStatus: number }>
}>(() => ({
  of: {
    1003: {
      enterpriseAuthenticationStatus: 2,
      ...licenceFields(),
      businessLicense: '/files/yx/yingyezhizhao.png',
      enterpriseRegisterCategory: '1',
    },
  },
}))
function licenceFields() {
  return {
    enterpriseName: '杭州知衡法律咨询有限公司',
    enterpriseType: '有限责任公司',
    enterpriseAddress: '杭州市滨江区江南大道588号',
    enterpriseLegalPerson: '周慕云',
    enterpriseValidityPeriod: '2018-05-20至长期',
    enterpriseIdNumber: '',
    enterpriseSocialCreditCode: '91330108MA2B0XXX1Y',
  }
}
answer(calls.getUserAuthenticationInfo, (_, { user }) => ({
  authenticationStatus: user.authenticationStatus,
  cardName: user.realName,
  idNumber: idNumberOf(user),
  enterpriseAuthenticationStatus: 0,
  ...companyCertifications.of[user.userId],
}))
/** Returns a user's certifications, as other users see them. Sample people without an account count as certified. */
export function certificationsOf(userId: Id) {
  const company = companyCertifications.of[userId]?.enterpriseAuthenticationStatus ?? 0
  const place = workplaceOf(userId)
  return {
    authenticationStatus: userOf(userId)?.authenticationStatus ?? 1,
    enterpriseAuthenticationStatus: company === 2,
    enterpriseAuthenticationStatus2: company,
    marginStatus: place?.shopkeeper && shopLedger.deposits[place.storeId] ? 1 : 0,
  }
}
answer(calls.addRealname, ({ cardName, idNumber }, { user }) => {
  if (cardName === '无名') return new Refusal(4001, '姓名与身份证号不一致')
  return certifyRealName(user, cardName, idNumber)
})
answer(calls.identifyCardInfo, () => null)
answer(calls.identifyBusinessLicense, licenceFields)
answer(calls.enterpriseCertification, (record, { user }) => {
  companyCertifications.of[user.userId] = { ...record, enterpriseAuthenticationStatus: 1 }
})
answerSuccess(calls.deleteIDCard)
answerSuccess(calls.unbind)
answer(calls.userInfoLogOff, (_, { user }) => {
  stopConsulting(user.userId)
  for (const members of Object.values(staff.members)) remove(members, ({ userId }) => sameId(userId, user.userId))
  remove(catalogue.services, ({ storeId }) => sameId(shopOf(storeId)?.userId, user.userId))
  // When a user deletes his account, his record stays, because other records refer to it. So his business card must be hidden from
  // searches.
  if (personOf(user.userId)) updateBusinessCard(user.userId, { isPublicScoped: false })
  for (const order of orderData.orders) if (sameId(order.userId, user.userId)) order.deleted = true
  Object.assign(user, { mobile: '', device: undefined, password: randomUUID(), nickName: '已注销用户', headImg: '' })
  user.hasBusinessCard = false
  accountStore.tokens = new Map([...accountStore.tokens].filter(([, userId]) => userId !== user.userId))
})
