import type { Ref } from 'vue'
import { ShareType } from '@/platform/wechat'
import { getWorkByID } from '@/api/studio/painting'
import {
  UserActionType,
  commonWorkDataSave,
  createUserDislikeWorks,
  recordUserAttention,
  saveWorkReport,
} from '@/api/studio/wordArt'
import {
  AUTHOR_USER_TYPE,
  ReactionTargetKind,
  addCollect,
  addLike,
  addShareLog,
  originalWorksDetail,
  smAddOrCancel,
} from '@/api/works/works'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { copyText } from '@/utils/phone/copyText'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { openPage, pageUrl } from '@/utils/pages/page'
import { inBackground } from '@/utils/calls/request'
import { sharePage } from '@/utils/pages/share'
import { getToken, storedUser } from '@/utils/calls/token'
import { screenChangeCount } from '@/utils/state/useBusy'
import { tellUser } from '@/utils/state/toast'
import { useToggle, type StateReader } from '@/utils/state/useToggle'
import { aiWorkToFeedWork, toFeedWork, type FeedWork } from './feedWork'
import { sameId, type Id } from '@/utils/text/id'

/** The kind of a work. discover: works that users publish in the discover feed. painting: works made by AI. */
export type WorkKind = 'discover' | 'painting'

const services = {
  discover: {
    like: ({ id, isPraise }: Marked) =>
      addLike({ type: ReactionTargetKind.work, target: id, status: isPraise ? 1 : 0 }),
    collect: ({ id }: Marked) => addCollect({ type: ReactionTargetKind.work, target: id }),
    follow: (toUserId: Id) => smAddOrCancel({ toUserId, toUserType: AUTHOR_USER_TYPE }),
    find: (id: Id) => originalWorksDetail({ id }, inBackground).then(({ data }) => toFeedWork(data)),
  },
  painting: {
    like: ({ id }: Marked) => commonWorkDataSave({ type: UserActionType.like, worksId: id }),
    collect: ({ id }: Marked) =>
      commonWorkDataSave({ type: UserActionType.collect, worksId: id }, { changes: 'collection' }),
    follow: (userId: Id) => recordUserAttention({ userId }),
    find: (id: Id) => getWorkByID({ id }, inBackground).then(({ data }) => aiWorkToFeedWork(data)),
  },
} as const
type Marked = Pick<FeedWork, 'id'> & Partial<Pick<FeedWork, 'isPraise' | 'praiseNum' | 'isCollection' | 'collectNum'>>

/** Updates the number of comments in all places that show the work. `works` is a list that contains it. */
export function updateCommentCount(works: { id: Id; commentNum?: number }[], id: Id, commentNum: number) {
  const work = works.find(work => sameId(work.id, id))
  if (work) work.commentNum = commentNum
}

/** Opens the business card of an author with his works. The user's own card is opened without an id. */
export const openAuthorCard = (userId: Id = '') =>
  openPage(
    pageUrl('/pages_card/myCard/cardDetail/index', {
      userId: sameId(userId, storedUser().userId) ? '' : userId,
      tab: 'workList',
    }),
  )

/** Whether the user is signed in. If not, he is asked to log in. */
export function requireLogin() {
  if (getToken()) return true
  showLoginModalSync().catch(ignoreFailure)
  return false
}

/**
 * The actions on a work, such as liking it. The change appears at once in all places that show the work, and is undone when the platform
 * refuses it. Each action returns whether it has succeeded.
 *
 * @param works The list from which `dislike` removes the work.
 */
export function useWorkActions(kind: WorkKind, works?: Ref<FeedWork[]>) {
  const service = services[kind]
  const toggle = useToggle()

  async function toggleFlag(work: Marked, flag: 'isPraise' | 'isCollection', number: 'praiseNum' | 'collectNum') {
    if (!requireLogin()) return false
    const isOn = !work[flag]
    const count = work[number] ?? 0
    const changes = { [flag]: isOn, [number]: Math.max(0, count + (isOn ? 1 : -1)) }
    if (kind === 'painting' && !isOn && !count) {
      Object.assign(work, changes) // no request is sent: when the count is zero, the platform has stored no like or collection (收藏) that it could remove
      return false
    }
    /** Called when the answer to a tap was lost. Otherwise, the next tap could undo a change that has succeeded. */
    async function readState() {
      const { isPraise, praiseNum, isCollection, collectNum } = await service.find(work.id)
      Object.assign(work, { isPraise, praiseNum, isCollection, collectNum })
      return work[flag] === isOn
    }
    const send = flag === 'isPraise' ? service.like : service.collect
    return toggle(`${flag}/${work.id}`, () => send(work), readState, [work, changes])
  }

  return {
    /** Likes the work, or takes the like back. */
    like: (work: Marked) => toggleFlag(work, 'isPraise', 'praiseNum'),
    /** Adds the work to the user's collection, or removes it. */
    collect: (work: Marked) => toggleFlag(work, 'isCollection', 'collectNum'),

    /** Follows or unfollows the author. Pages that show other rows than works, such as lists of people, have their own `readState`. */
    async follow(row: Pick<FeedWork, 'id' | 'author' | 'isAttention'>, readState?: StateReader) {
      const { id, author, isAttention } = row
      if (!requireLogin()) return false
      if (sameId(author.id, storedUser().userId)) {
        tellUser('自己不能关注自己')
        return false
      }
      async function readWork() {
        const work = await service.find(id)
        if (!sameId(work.author.id, author.id)) return
        row.isAttention = work.isAttention
        return !work.isAttention === !!isAttention
      }
      return toggle(
        `follow/${author.id}`,
        async () => {
          const answer = await service.follow(author.id)
          if (answer.code === 200 && kind === 'discover') tellUser(answer.data)
          return answer
        },
        readState ?? readWork,
        [row, { isAttention: !isAttention }],
      )
    },

    /** Sends a link to the work into a WeChat chat. For an AI work, it copies the addresses of its pictures instead. */
    async share(work: FeedWork) {
      if (!requireLogin()) return false
      if (kind === 'painting') {
        copyText(work.video || work.pictures.join())
        return true
      }
      const summary = work.text + work.topics.map(topic => `#${topic}`).join('')
      try {
        await sharePage({
          type: ShareType.link,
          imageUrl: work.cover,
          title: work.text || 'Yondrel作品',
          summary: summary || '作品',
          href: '/pages_first_one/videoList/videoList?',
          query: { id: work.id, isManageWorks: true },
        })
      } catch (failure) {
        tellUser(failure)
        return false
      }
      work.shareNum++
      addShareLog(
        { pageUrl: '/pages_shop/videoList/videoList', target: work.id, type: ReactionTargetKind.work },
        inBackground,
      ).catch(ignoreFailure)
      return true
    },

    /** Hides the work from the recommendations and removes it from the list. */
    async dislike({ id }: Pick<FeedWork, 'id'>) {
      if (!requireLogin()) return false
      const isDone = await toggle(`dislike/${id}`, () => createUserDislikeWorks({ workId: id }))
      if (!isDone) return false
      if (works) works.value = works.value.filter(work => !sameId(work.id, id))
      screenChangeCount.value++ // makes the page ignore the second tap of a double tap, which would hit the next work
      tellUser('以后不再推荐该作品')
      return true
    },

    /** Sends the user's report about the work. To be called in the prop `send` of `ReportSheet`. */
    report: ({ id }: Pick<FeedWork, 'id'>, describe: string) => saveWorkReport({ describe, imgUrl: '', workId: id }),
  }
}
