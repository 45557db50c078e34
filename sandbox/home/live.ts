// live rooms
import { portraitOf } from '../accounts'
import { type LiveRoom, type LiveRow, liveAttention, liveInfo, recommendList, recordList } from '@/api/home/live'
import { sameId } from '@/utils/text/id'
import { answer, rows } from '../answers'
import { catalogue, type Person } from '../shopping/catalogue'

const room = ({ userId, name, labels }: Person): LiveRow => ({
  id: userId,
  liveName: `${labels[0]}，现场答疑`,
  mainImage: `/files/works/room${userId}.jpg`,
  webName: name,
  viewerShip: (userId * 3) % 900,
})

rows(() => catalogue.persons.slice(1, 5).map(room), recommendList)
rows(() => catalogue.persons.slice(5).map(room), recordList)
rows(
  () =>
    catalogue.persons
      .slice(1, 4)
      .map(({ userId, name }) => ({ roomId: userId, nickName: name, headImg: portraitOf(userId) })),
  liveAttention,
)
answer(liveInfo, ({ id }): LiveRoom => ({
  ...room(catalogue.persons.find(({ userId }) => sameId(userId, id))!),
  liveStatus: 1,
  liveType: 0,
  roleType: 'ROLE_AUDIENCE',
  likeNum: 12,
  isLike: false,
  recordUrl: '/files/works/live.mp4',
  liveUrl: '/files/works/live.mp4',
  chargeType: 0,
  havePaid: true,
  introduction: '',
  prices: 0,
  originalPrices: 0,
  userId: id,
}))
