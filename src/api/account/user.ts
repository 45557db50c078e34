import { platform, shop } from '@/api/services'

/** The user's role in the partner programme. */
export const PartnerStanding = { none: 0, internal: 1, city: 2, promoter: 3 } as const
export type PartnerStanding = (typeof PartnerStanding)[keyof typeof PartnerStanding]

export interface UserRecord {
  userId: string | number
  id: string | number
  /** The member number, which the app shows as "用户ID". */
  number: string | number
  nickName: string
  realName: string
  headImg: string
  mobile: string
  sex: number | string
  birthday: string
  signature: string
  introduction: string
  position: string
  standing: PartnerStanding
  admin: boolean | number
  partner: boolean | number
  authenticationStatus: number
  memberlevel: number | string
  expirationDate: string
  hasBusinessCard: boolean
  businessCardHeadImg: string
  storeName: string
  fansNum: number
  attentionNum: number
  praiseNum: number
  /** The user's promotion code. Links that he shares contain it as `inviteCode`. */
  promotionCode: string
  messageNum: number
}

export const yxUserInfo = shop.get<void, UserRecord>('user/yxUserInfo')

/** Changes one field of the user's record. The backend answers with code 415 when the text contains forbidden words. */
export const userInfoUpd = platform.put<Partial<UserRecord>>('user/userInfoUpd')
export const unbind = platform.post('user/unbind')
/** Deletes the account for good. */
export const userInfoLogOff = shop.put('user/userInfoLogOff')

// --- certification ---

export interface EnterpriseRecord {
  businessLicense: string
  enterpriseName: string
  enterpriseType: string
  enterpriseAddress: string
  enterpriseLegalPerson: string
  enterpriseValidityPeriod: string
  enterpriseIdNumber: string
  enterpriseSocialCreditCode: string
  enterpriseRegisterCategory: string
}
/** Whether the platform has checked the user's real name. */
export const AuthenticationStatus = { none: 0, verified: 1 } as const
/** The state of a company's certification. */
export const EnterpriseStatus = { none: 0, inReview: 1, certified: 2, refused: 3 } as const
export const isVerified = (person?: { authenticationStatus?: unknown } | null) =>
  Number(person?.authenticationStatus) === AuthenticationStatus.verified
export interface AuthenticationInfo extends Partial<EnterpriseRecord> {
  /** One of `AuthenticationStatus`. */
  authenticationStatus: number
  cardName?: string
  idNumber?: string
  frontImg?: string | null
  reverseImg?: string | null
  /** One of `EnterpriseStatus`. */
  enterpriseAuthenticationStatus: number
  /** The reason why the certification was refused. */
  remarks?: string
}

export const getUserAuthenticationInfo = shop.form<void, AuthenticationInfo>('user/getUserAuthenticationInfo', {
  shows: 'certification',
})
export const addRealname = shop.post<{ cardName: string; realnameType: 1; idNumber: string }>('realname/addRealname', {
  changes: ['certification', 'cards'],
})
/** Reads the text on both sides of an ID card. When the backend refuses the photos, the reason is in `data`. */
export const identifyCardInfo = platform.form<{ frontImg: string; reverseImg: string }, string | null>(
  'user/identifyCardInfo',
)
/** Deletes the uploaded photo of one side of the ID card. `flag` is true for the front side. */
export const deleteIDCard = platform.get<{ flag: boolean }>('user/deleteIDCard')
export const identifyBusinessLicense = platform.form<{ httpImg: string }, Partial<EnterpriseRecord>>(
  'user/identifyBusinessLicense',
)
/** Requests the certification of a company. The backend answers with code 415 when a required field is missing. */
export const enterpriseCertification = shop.form<Partial<EnterpriseRecord>>('user/enterpriseCertification', {
  changes: ['certification', 'cards'],
})

// --- other users ---

/**
 * The data of another user. `fansAttention` is 0 when the signed-in user doesn't follow him, and 1 when he does. Any other number means
 * that they follow each other.
 */
export interface OtherUser extends Partial<UserRecord> {
  userName?: string
  fansAttention: number
}
export const yxAttentionDetail = platform.post<{ toUserId: string | number; toUserType: 0 }, OtherUser>(
  'userAttention/yxAttentionDetail',
)
