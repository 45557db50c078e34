import type { UserRecord } from '@/api/account/user'
import { sameId, type Id } from '@/utils/text/id'
import { createSandboxData } from './sandboxData'
import { ago, now } from './clock'

/** The password and the SMS code of all demo accounts. */
export const PASSWORD = 'sandbox2026'
export const SMS_CODE = '246810'
/** An identity card number and the number of a bank card that the app accepts. Some forms of a new user ask for them. */
export const ID_NUMBER = '330106199006180024'
export const BANK_CARD = '6222021202041701112'

export interface Account extends UserRecord {
  role: string
  password: string
  /** The id of the user who has invited the owner of this account. */
  inviter?: Id
  createTime: string
  /** How many points of his credit score the user has earned with certifications. */
  credit: number
  /** The id of a guest's phone, by which the platform recognises him. Users who sign in with a phone number have no such id. */
  device?: string
}

/** Returns the sample picture of a user. The id 0 stands for the platform. */
const picture = (userId: unknown) =>
  Number(userId) ? `/files/people/avatar${userId}.png` : '/files/yx/yxvb_logoImage2.png'

export const account = (role: string, id: number, nickName: string, more: Partial<Account> = {}): Account => ({
  role,
  password: PASSWORD,
  userId: id,
  id,
  number: 80260000 + id,
  nickName,
  mobile: `138000000${String(id).slice(-2)}`,
  realName: '',
  headImg: role && role !== 'newcomer' ? picture(id) : '',
  sex: more.realName ? 1 : 0,
  birthday: more.realName ? '1990-06-18' : '',
  signature: '',
  introduction: '',
  position: '',
  standing: 0,
  admin: 0,
  partner: 0,
  authenticationStatus: more.realName ? 1 : 0,
  memberlevel: 0,
  expirationDate: '',
  hasBusinessCard: false,
  businessCardHeadImg: '',
  storeName: '',
  fansNum: 0,
  attentionNum: 0,
  praiseNum: 0,
  promotionCode: `YD${id}`,
  messageNum: 0,
  createTime: ago(400),
  credit: 0,
  ...more,
})

/** One account for each role. The name of the role is also a login token that is valid from the start. */
const sampleAccounts = () => [
  account('newcomer', 1001, '新用户1001'),
  account('buyer', 1002, '沈青禾', {
    signature: '把复杂的事讲简单，把简单的事做扎实。',
    hasBusinessCard: true,
    inviter: 1007,
    createTime: ago(160),
    realName: '沈青禾',
    memberlevel: 1,
  }),
  account('owner', 1003, '周慕云', {
    signature: '知衡法律服务，用心做好每一单。',
    hasBusinessCard: true,
    storeName: '知衡法律服务',
    position: '店主',
    realName: '周慕云',
    sex: 0,
  }),
  account('professional', 1004, '林知远', {
    signature: '十二年审计与税务经验。',
    hasBusinessCard: true,
    storeName: '知远财税',
    position: '注册会计师',
    realName: '林知远',
  }),
  account('partner', 1005, '欧阳若曦', {
    signature: '一起把好服务带给更多人。',
    hasBusinessCard: true,
    standing: 2,
    partner: 1,
    position: '城市合伙人',
    inviter: 1008,
    createTime: ago(360),
    realName: '欧阳若曦',
  }),
  account('promoter', 1007, '许知夏', { standing: 3, partner: 1, inviter: 1005, createTime: ago(300) }),
  account('internal', 1008, '陆景行', { standing: 1, partner: 1, realName: '陆景行' }),
  account('admin', 1006, '平台管理员', {
    standing: 1,
    admin: 1,
    partner: 1,
    hasBusinessCard: true,
    realName: '顾明',
  }),
  // the next two accounts belong to employees of the shop owner
  account('leader', 1301, '陈嘉树', { mobile: '13710001301', hasBusinessCard: true, position: '律师' }),
  account('member', 1302, '林晚晴', { mobile: '13710001302', hasBusinessCard: true, position: '律师助理' }),
]

/** What to try with each account. `npm start` prints it. */
export const purposes: Record<string, string> = {
  newcomer: 'has nothing yet: create his first business card, certify him, open a shop',
  buyer: 'has orders in every state: pay, review, ask for a refund, call a professional',
  owner: 'runs a shop: its products, orders, employees and money',
  professional: 'answers calls that buyers pay for, and has a shop for it',
  partner: 'city partner: members, cities and commissions',
  promoter: 'sales adviser of that city partner, with members of his own',
  internal: 'internal partner: looks after the city partners',
  admin: 'sees the figures of all partners',
  leader: 'leads a group in the shop of the owner: tasks and files',
  member: 'works in that group',
}

const make = () => {
  const users = sampleAccounts()
  return { users, tokens: new Map(users.map(({ role, userId }) => [role, userId])) }
}
/** All accounts. The full and the empty version of the sample data contain the same accounts. */
export const accountStore = createSandboxData({ full: make, empty: make })

/** An empty account. The sandbox uses it as the sender of requests from people who haven't logged in. */
export const visitorAccount = account('', 0, '')

export const userOf = (id?: string | number) => accountStore.users.find(({ userId }) => sameId(userId, id))
/** Whether the user has deleted his account, so that nobody can sign in to it any more. */
export const hasClosedAccount = (user?: Account) => !!user && !user.mobile && !user.device
/** Returns the profile picture of a user, also of sample people without an account. */
export const portraitOf = (userId?: string | number) => userOf(userId)?.headImg ?? picture(userId)
/** Whether the user still has the nickname that the platform gave him at his registration. */
export const hasDefaultName = ({ nickName }: Account) => /^新?用户\d{4}$/.test(nickName)

const startedAt = Date.now()
/** Returns the user of a login. Logins from before the sandbox was started again stay valid, so that a restart signs nobody out. */
export function userByToken(token: string) {
  const [userId, signedInAt] = token.split('-')
  return userOf(accountStore.tokens.get(token) ?? (Number(signedInAt) < startedAt ? userId : undefined))
}

export function signIn(user: Account) {
  const token = `${user.userId}-${Date.now()}-${Math.random().toString(36).slice(2)}`
  accountStore.tokens.set(token, user.userId)
  return token
}

/** Creates the account of a user who signs in for the first time. */
export function registerUser(mobile: string, inviter?: Id) {
  const id = 2000 + accountStore.users.length
  const user = account('', id, `用户${mobile.slice(-4)}`, { mobile, inviter, createTime: now() })
  accountStore.users.push(user)
  return user
}
