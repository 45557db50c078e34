// the member accounts of a shop
import { pageStoreAccountV2 } from '@/api/store'
import { answer, pageOf } from './answers'
import { shops } from './runtime'

const member = (userId: number, nickName: string, shopkeeper: 0 | 1) => ({
  userId,
  nickName,
  mobile: '',
  headImg: '',
  orderNum: 0,
  shopkeeper,
  status: 1,
})
answer(pageStoreAccountV2, (query, { user }) =>
  pageOf(
    shops.mine[user.userId]
      ? [member(Number(user.userId), user.nickName, 1), member(1301, '陈嘉树', 0), member(1302, '林晚晴', 0)]
      : [],
    query,
  ),
)
