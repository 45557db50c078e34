import { computed, reactive, ref, toRaw } from 'vue'
import type { WorkComment } from '@/api/works/works'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { accepted, type ApiResponse, type PageResult } from '@/utils/calls/request'
import { useBusy } from '@/utils/state/useBusy'
import { storedUser } from '@/utils/calls/token'
import { sameId, type Id } from '@/utils/text/id'

export type LoadCommentPage = (page: number, limit: number) => Promise<ApiResponse<PageResult<WorkComment>>>

const NEW_ID_PREFIX = 'own'
/** Whether the user has just sent this comment and the platform doesn't list it yet. */
export const isJustSent = ({ id }: WorkComment) => String(id).startsWith(NEW_ID_PREFIX)
/**
 * Whether a comment in the platform's list is the one that the user has just sent. Some endpoints don't return the author of a comment;
 * then only the text is compared.
 */
export const isSameComment = (
  listed: { content: string; userId?: Id },
  sent: Pick<WorkComment, 'content' | 'userId'>,
) => listed.content === sent.content && (!listed.userId || sameId(listed.userId, sent.userId))
/**
 * Counts the comments with this text that the user has written. With this number, `addEntryOnce` notices whether a comment was added
 * although the answer was lost.
 */
export const countSameComments = (comments: { content: string; userId?: Id }[], content: string) =>
  comments.filter(comment => isSameComment(comment, { content, userId: storedUser().userId ?? '' })).length
/** Removes the comments that the user has just sent, once the platform lists them as well. */
export const removeListedDuplicates = (rows: WorkComment[]) =>
  rows.filter(row => !isJustSent(row) || !rows.some(other => !isJustSent(other) && isSameComment(other, row)))

/**
 * Loads the page with the newest comments, which is the last one. `countBefore` is the number of comments before the user has sent one.
 */
export async function loadLastPage(load: LoadCommentPage, countBefore: number, limit: number) {
  const guess = Math.floor(countBefore / limit) + 1
  const answer = await load(guess, limit)
  const lastNumber = Math.ceil((answer.data?.total ?? 0) / limit) || 1
  return lastNumber === guess ? answer : load(lastNumber, limit)
}
/**
 * Returns the comment that the user has just sent, as the platform lists it. If it isn't in the list yet, returns `sent` with a temporary
 * id.
 */
export async function findPostedComment(load: LoadCommentPage, countBefore: number, limit: number, sent: WorkComment) {
  const answer = await loadLastPage(load, countBefore, limit).catch(ignoreFailure)
  const listed = answer?.data?.data?.filter(row => isSameComment(row, sent)).pop()
  return listed ?? { ...sent, id: `${NEW_ID_PREFIX}${Date.now()}` }
}

/**
 * Whether the platform has stored a comment whose answer was lost. `countBefore` is the number of comments before it was sent: only those
 * that were added since are compared.
 */
export async function wasCommentStored(load: LoadCommentPage, countBefore: number, limit: number, sent: WorkComment) {
  const added = await accepted(load(Math.floor(countBefore / limit) + 1, limit))
  return !!added?.data?.slice(countBefore % limit).some(row => isSameComment(row, sent))
}

/**
 * How many pages of replies the app has loaded for each comment. The user's own new replies don't count, because the platform lists them on
 * the last page.
 */
const loadedPages = new WeakMap<WorkComment, number>()
/**
 * In a thread with more replies than this, the button that hides the replies only appears once more than this number are shown. In a
 * shorter thread, it appears as soon as any reply is shown.
 */
const FEW_REPLIES = 3

/**
 * The replies to a comment, loaded `limit` at a time. They are stored in the comment itself, because the component that shows them is
 * created again each time the comments open.
 */
export function useReplyThread(comment: WorkComment, load: LoadCommentPage, limit = 3) {
  const root = reactive(comment)
  const replies = computed(() => removeListedDuplicates(root.childList ?? []))
  const total = computed(() => root.childNum ?? 0)
  const state = ref<'new' | 'open' | 'folded'>(replies.value.length ? 'open' : 'new')
  const { run } = useBusy()
  const firstPages = Math.floor(replies.value.length / limit) // some services send the first replies together with the comment
  const pages = () => loadedPages.get(toRaw(comment)) ?? firstPages

  const open = computed(() => state.value === 'open')
  const shown = computed(() => replies.value.length)
  return {
    replies,
    total,
    state,
    hasMore: computed(() => open.value && total.value > shown.value),
    canFold: computed(() => open.value && shown.value > (total.value > FEW_REPLIES ? FEW_REPLIES : 0)),
    canOpen: computed(() => !open.value && total.value > 0),
    fold() {
      state.value = 'folded'
    },
    /** Shows the replies again if the user has hidden them. Otherwise, loads the next replies. */
    more: () =>
      run(async () => {
        if (state.value === 'folded') return void (state.value = 'open')
        const page = pages() + 1
        const replies = await accepted(load(page, limit))
        loadedPages.set(toRaw(comment), page)
        const next = replies?.data ?? []
        const rows = [...(root.childList ?? []), ...next]
        root.childList = [...new Map(rows.map(reply => [String(reply.id), reply])).values()]
        root.childNum = next.length ? (replies?.total ?? 0) : shown.value // the platform may still count replies that were deleted
        state.value = 'open'
      }),
    count: () => total.value,
    wasStored: (sent: WorkComment, countBefore: number) => wasCommentStored(load, countBefore, limit, sent),
    /** Adds the reply that the user has just sent, at the top. */
    async addPosted(sent: WorkComment) {
      loadedPages.set(toRaw(comment), pages())
      const reply = await findPostedComment(load, total.value, limit, sent)
      root.childNum = total.value + 1
      root.childList = [reply, ...(root.childList ?? [])]
      if (state.value === 'folded' || shown.value === total.value) state.value = 'open'
      return reply
    },
  }
}
export type Thread = ReturnType<typeof useReplyThread>
