// live rooms
import { portraitOf } from '../accounts'
import { type LiveRoom, type LiveRow, liveAttention, liveInfo, recommendList, recordList } from '@/api/home/live'
import { sameId } from '@/utils/text/id'
import { answer, answerPage } from '../answers'
import { catalogue, type Person } from '../shopping/catalogue'

/** Who has a room, and how many look on. */
const VIEWERS: Record<number, number> = { 1003: 326, 1004: 84, 1005: 512, 1101: 47, 1103: 29, 1104: 95, 1106: 61 }
/**
 * The keys of `VIEWERS` decide who is a host, but the order is that of `catalogue.persons`. The
 * lists below cut this order by position.
 */
const hosts = () => catalogue.persons.filter(({ userId }) => userId in VIEWERS)
const room = ({ userId, name, labels }: Person): LiveRow => ({
  id: userId,
  liveName: `${labels[0]}，现场答疑`,
  mainImage: `/files/works/room${userId}.jpg`,
  webName: name,
  viewerShip: VIEWERS[userId]!,
})

// The first four hosts appear here and the rest in `recordList`, so no host is in both.
answerPage(recommendList, () => hosts().slice(0, 4).map(room))
answerPage(recordList, () => hosts().slice(4).map(room))
answerPage(liveAttention, () =>
  hosts()
    .slice(0, 3)
    .map(({ userId, name }) => ({ roomId: userId, nickName: name, headImg: portraitOf(userId) })),
)
// The id must belong to a host: for another one `find` returns `undefined`, and `room` throws when
// it takes it apart. `userId` repeats the id as it was sent.
answer(liveInfo, ({ id }): LiveRoom => ({
  ...room(hosts().find(({ userId }) => sameId(userId, id))!),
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
