import { platform, shop } from '@/api/services'

/** The user's place in the promotion programme. */
export const PartnerStanding = { none: 0, internal: 1, city: 2, promoter: 3 } as const
export type PartnerStanding = (typeof PartnerStanding)[keyof typeof PartnerStanding]

export interface UserRecord {
  userId: string | number
  id: string | number
  /** What the user knows as "用户ID". */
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
  /** Goes into share links as `inviteCode`. */
  promotionCode: string
  messageNum: number
}

export const yxUserInfo = shop.get<void, UserRecord>('user/yxUserInfo')

/** One changed field at a time; code 415 refuses its wording. */
export const userInfoUpd = platform.put<Partial<UserRecord>>('user/userInfoUpd')
export const unbind = platform.post('user/unbind')
/** Closes the account for good. */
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
/** Whether the platform has proof of somebody's name. */
export const AuthenticationStatus = { none: 0, verified: 1 } as const
/** How far the certification of a company is. */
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
  /** Why it was refused. */
  remarks?: string
}

export const getUserAuthenticationInfo = shop.form<void, AuthenticationInfo>('user/getUserAuthenticationInfo')
export const addRealname = shop.post<{ cardName: string; realnameType: 1; idNumber: string }>('realname/addRealname')
/** Reads both sides of an ID card; a refusal has its reason in `data`. */
export const identifyCardInfo = platform.form<{ frontImg: string; reverseImg: string }, string | null>(
  'user/identifyCardInfo',
)
/** `flag` true: the front side. */
export const deleteIDCard = platform.get<{ flag: boolean }>('user/deleteIDCard')
export const identifyBusinessLicense = platform.form<{ httpImg: string }, Partial<EnterpriseRecord>>(
  'user/identifyBusinessLicense',
)
/** Code 415: something is missing. */
export const enterpriseCertification = shop.form<Partial<EnterpriseRecord>>('user/enterpriseCertification')

// --- other users ---

/** `fansAttention`: 0 not followed, 1 followed by me, any other value mutual. */
export interface OtherUser extends Partial<UserRecord> {
  userName?: string
  fansAttention: number
}
export const yxAttentionDetail = platform.post<{ toUserId: string | number; toUserType: 0 }, OtherUser>(
  'userAttention/yxAttentionDetail',
)
