import { service } from './endpoint'

const shop = service('/yxvbapi/')

/** The user's place in the promotion programme: 0 none, 1 internal partner, 2 city partner, 3 promoter. */
export type PartnerStanding = 0 | 1 | 2 | 3

export interface UserRecord {
  userId: string | number
  id: string | number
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
