import type { Ref } from 'vue'
import { ShareType } from '@/platform/plugins'
import { getWorkByID } from '@/api/studio/painting'
import {
  Behavior,
  commonWorkDataSave,
  createUserDislikeWorks,
  recordUserAttention,
  saveWorkReport,
} from '@/api/studio/wordArt'
import {
  AUTHOR,
  TargetKind,
  addCollect,
  addLike,
  addShareLog,
  originalWorksDetail,
  smAddOrCancel,
} from '@/api/works/works'
import { useStore } from '@/store'
import { copyText } from '@/utils/phone/copyText'
import { showLoginModalSync } from '@/utils/pages/loginGate'
import { openPage, pageUrl } from '@/utils/pages/page'
import { silent } from '@/utils/calls/request'
import { sharePage } from '@/utils/pages/share'
import { getToken, storedUser } from '@/utils/calls/token'
import { turns } from '@/utils/state/useBusy'
import { tell } from '@/utils/state/toast'
import { useToggle } from '@/utils/state/useToggle'
import { fromOriginal, fromPainting, type FeedWork } from './feedWork'
import { onChanged } from '@/store/changes'
import { sameId, type Id } from '@/utils/text/id'

/** Works that users publish in the discover feed, and those made by AI. */
export type WorkKind = 'discover' | 'painting'

const services = {
  discover: {
    like: ({ id, isPraise }: Marked) => addLike({ type: TargetKind.work, target: id, status: isPraise ? 1 : 0 }),
    collect: ({ id }: Marked) => addCollect({ type: TargetKind.work, target: id }),
    follow: (toUserId: Id) => smAddOrCancel({ toUserId, toUserType: AUTHOR }),
    find: (id: Id) => originalWorksDetail({ id }, silent).then(({ data }) => fromOriginal(data)),
  },
  painting: {
    like: ({ id }: Marked) => commonWorkDataSave({ type: Behavior.like, worksId: id }),
    collect: ({ id }: Marked) => commonWorkDataSave({ type: Behavior.collect, worksId: id }),
    follow: (userId: Id) => recordUserAttention({ userId }),
    find: (id: Id) => getWorkByID({ id }, silent).then(({ data }) => fromPainting(data)),
  },
} as const
type Marked = Pick<FeedWork, 'id'> & Partial<FeedWork>
type Changes = Partial<Omit<FeedWork, 'id'>>

/** Tells all open lists and feeds that a work has changed. */
export const announceWork = (kind: WorkKind, id: Id, changes: Changes) =>
  useStore().setUpdateText({ work: { kind, id, ...changes } })
/** Tells them whether the user follows an author now. */
export const announceFollow = (kind: WorkKind, id: Id, isAttention: boolean) =>
  useStore().setUpdateText({ author: { kind, id, isAttention } })

/** An author's card with his works; the user's own one opens without an id. */
export const openAuthor = (userId: Id = '') =>
  openPage(
    pageUrl('/pages_card/myCard/cardDetail/index', {
      userId: sameId(userId, storedUser().userId) ? '' : userId,
      tab: 'workList',
    }),
  )

/** Whether somebody is signed in; a visitor is asked to log in. */
export function mayAct() {
  if (getToken()) return true
  showLoginModalSync().catch(() => {})
  return false
}

/**
 * What one can do to a work. It shows at once, in all open lists, and is taken back when the platform refuses it; each action tells whether it was done.
 * `works` hear what happens to them elsewhere.
 */
export function useWorkActions(kind: WorkKind, works?: Ref<Pick<FeedWork, 'id' | 'author'>[]>) {
  const service = services[kind]
  const toggle = useToggle()

  if (works) {
    onChanged('work', ({ kind: its, id, ...changes }) => {
      for (const work of works.value) if (its === kind && sameId(work.id, id)) Object.assign(work, changes)
    })
    onChanged('author', ({ kind: its, id, isAttention }) => {
      for (const work of works.value)
        if (its === kind && sameId(work.author.id, id)) Object.assign(work, { isAttention })
    })
  }

  /** After a lost answer this reads how the work stands: otherwise the next tap could take back what this one has done. */
  async function look(id: Id) {
    const { isPraise, praiseNum, isCollection, collectNum } = await service.find(id)
    announceWork(kind, id, { isPraise, praiseNum, isCollection, collectNum })
    return { isPraise, isCollection }
  }
  async function lookAtAuthor(id: Id, author: Id, before: boolean) {
    const work = await service.find(id)
    if (!sameId(work.author.id, author)) return
    announceFollow(kind, author, work.isAttention)
    return work.isAttention !== before
  }
  async function mark(work: Marked, flag: 'isPraise' | 'isCollection', number: 'praiseNum' | 'collectNum') {
    if (!mayAct()) return false
    const before = { [flag]: !!work[flag], [number]: work[number] ?? 0 }
    const count = work[number] ?? 0
    const change = () =>
      announceWork(kind, work.id, { [flag]: !before[flag], [number]: Math.max(0, count + (before[flag] ? -1 : 1)) })
    if (kind === 'painting' && before[flag] && !count) {
      change() // there is nothing to take back
      return false
    }
    let changed = false
    const done = await toggle(
      `${flag}/${work.id}`,
      () => {
        const sent = (flag === 'isPraise' ? service.like : service.collect)({ ...work })
        change()
        changed = true
        return sent
      },
      async () => (await look(work.id))[flag] !== before[flag],
    )
    if (changed && !done) announceWork(kind, work.id, before)
    return done
  }

  return {
    /** Likes the work, or takes the like back. */
    like: (work: Marked) => mark(work, 'isPraise', 'praiseNum'),
    /** Collects the work, or lets it go. */
    collect: (work: Marked) => mark(work, 'isCollection', 'collectNum'),

    /** Follows the author, or no longer. `lost` runs after a lost answer: lists of people load again. */
    async follow({ id, author, isAttention }: Pick<FeedWork, 'id' | 'author' | 'isAttention'>, lost?: () => unknown) {
      if (!mayAct()) return false
      if (sameId(author.id, storedUser().userId)) {
        tell('自己不能关注自己')
        return false
      }
      let changed = false
      const done = await toggle(
        `follow/${author.id}`,
        async () => {
          announceFollow(kind, author.id, !isAttention)
          changed = true
          const answer = await service.follow(author.id)
          if (answer.code === 200 && kind === 'discover') tell(answer.data)
          return answer
        },
        lost ?? (() => lookAtAuthor(id, author.id, isAttention)),
      )
      if (changed && !done) announceFollow(kind, author.id, isAttention)
      return done
    },

    /** Sends a link to the work into a WeChat chat; of an AI work it copies the addresses of its pictures. */
    async share(work: FeedWork) {
      if (!mayAct()) return false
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
      } catch {
        return false // told already
      }
      announceWork(kind, work.id, { shareNum: work.shareNum + 1 })
      addShareLog({ pageUrl: '/pages_shop/videoList/videoList', target: work.id, type: TargetKind.work }, silent).catch(
        () => {},
      )
      return true
    },

    /** The work is no longer recommended and leaves the list. */
    async dislike({ id }: Pick<FeedWork, 'id'>) {
      if (!mayAct()) return false
      const done = await toggle(`dislike/${id}`, () => createUserDislikeWorks({ workId: id }))
      if (!done) return false
      if (works) works.value = works.value.filter(work => !sameId(work.id, id))
      turns.value++ // the next work is under the finger
      tell('以后不再推荐该作品')
      return true
    },

    /** For the `send` of `ReportSheet`. */
    report: ({ id }: Pick<FeedWork, 'id'>, describe: string) => saveWorkReport({ describe, imgUrl: '', workId: id }),
  }
}
