import { computed, nextTick, ref, watch } from 'vue'
import type { WorkComment } from '@/api/works/works'
import { usePagedList } from '@/components/pages/usePagedList'
import type { CommentSource } from '@/services/works/getCommentSource'
import type { FeedWork } from '@/services/works/feedWork'
import { uploadFiles } from '@/services/files/upload'
import { keepTextDraft } from '@/services/pages/keepDraft'
import { requireLogin } from '@/services/works/useWorkActions'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { accepted } from '@/utils/calls/request'
import { confirm } from '@/utils/pages/confirm'
import { trackLatestRequest } from '@/utils/state/trackLatestRequest'
import { findUnansweredRequest, sendOnce } from '@/utils/state/sendOnce'
import { sleep } from '@/utils/state/timing'
import { timeFormat2 } from '@/utils/text/time'
import { platformTime } from '@/utils/text/platformTime'
import { storedUser } from '@/utils/calls/token'
import { useBusy } from '@/utils/state/useBusy'
import { tellUser, toast } from '@/utils/state/toast'
import { sameId, type Id } from '@/utils/text/id'
import { findPostedComment, isJustSent, removeListedDuplicates, wasCommentStored, type Thread } from './useThread'

interface Options {
  source: CommentSource
  /** Called with the number of comments on a work: after each comment of the user, and when the platform has sent a new number. */
  counted: (total: number, work: Id) => void
  posted?: (work: Id) => void
}
/** The work whose comments are shown. With `work`, the author's text about the work comes first, and the author's comments are marked. */
export interface CommentedWork {
  id?: Id
  commentTotal?: number
  work?: Pick<FeedWork, 'author' | 'text'>
}

export function useWorkComments({ source, counted, posted: onPosted }: Options) {
  const shown = ref(false)
  const target = ref<Id>('')
  const work = ref<CommentedWork['work']>()
  /** The number of comments and replies together. */
  const total = ref(0)
  const scrollTo = ref('')
  const list = usePagedList<WorkComment, Id>({
    query: () => target.value,
    async load(page, limit, workId) {
      const answer = await source.page(workId, page, limit)
      if (answer.code === 200 && page === 1 && source.count) {
        const count = source.count(answer.data ?? { data: [], total: 0 })
        if (workId === target.value) total.value = count
        counted(count, workId)
      }
      return answer
    },
    key: ({ id }) => id,
  })

  const editing = ref(false)
  const focused = ref(false)
  const { text, drop } = keepTextDraft('workComment')
  const picture = ref('')
  /** How much of the picture for a comment is uploaded, in percent; 0 if no upload is running. */
  const progress = ref(0)
  const answering = ref<{ comment: WorkComment; root: WorkComment; thread: Thread }>()
  const draft = computed(() => (picture.value && '[图片] ') + text.value)
  const { busy, run } = useBusy()
  /** The user may pick another picture during an upload. Then the result of the first upload is ignored. */
  const startUpload = trackLatestRequest()

  function openEditor() {
    editing.value = true
    focused.value = false
    nextTick(() => {
      focused.value = true
    })
  }
  const edit = () => void (requireLogin() && openEditor())
  function closeEditor() {
    editing.value = focused.value = false
    if (!draft.value) answering.value = undefined
  }
  /**
   * Called when the comments are closed, or when the comments of another work are opened. Removes the picture, and the new text no longer
   * answers another comment. The typed text stays.
   */
  function resetEditor() {
    startUpload()
    progress.value = 0
    picture.value = ''
    answering.value = undefined
  }
  watch(shown, now => {
    if (!now) resetEditor()
  })

  async function uploadPicture() {
    const isLatest = startUpload()
    picture.value = ''
    progress.value = 0
    try {
      const [uploaded] = await uploadFiles({ type: 'image', count: 1 }, item => {
        if (isLatest()) progress.value = Math.max(item.progress, 1)
      })
      if (!isLatest()) return
      picture.value = uploaded!.path
      openEditor()
    } catch (error) {
      if (isLatest()) tellUser(error, '上传失败: ')
    }
    if (isLatest()) progress.value = 0
  }
  async function attach() {
    if (!requireLogin()) return
    if (!editing.value) {
      openEditor()
      await sleep(300) // waits until the phone's keyboard is open
    }
    if (!picture.value || (await confirm('是否清空当前图片并重新添加?'))) await uploadPicture()
  }

  /**
   * Sends a comment. When its answer is lost, the app looks whether the platform has stored the comment, now and before the user sends it
   * again. He is only asked if the app doesn't find it.
   */
  async function sendUnlessStored(
    comment: Parameters<CommentSource['send']>[0],
    count: number,
    wasStored: (countBefore: number) => Promise<boolean>,
  ) {
    const [name, subject] = ['作品评论', JSON.stringify(comment)]
    async function wasStoredBefore() {
      const last = findUnansweredRequest(name, subject)
      const isStored = !!last && !!(await wasStored(last.listed).catch(ignoreFailure))
      if (isStored) last.forget()
      return isStored
    }
    if (await wasStoredBefore()) return
    try {
      await accepted(sendOnce(name, () => source.send(comment), '', subject, count))
    } catch (failure) {
      if (!(await wasStoredBefore())) throw failure
    }
  }
  const send = () =>
    run(async () => {
      if (progress.value || !draft.value.trim()) return
      const { comment, root, thread } = answering.value ?? {}
      const workId = target.value
      const count = total.value + 1
      const { userId = '', nickName = '', headImg = '' } = storedUser()
      const sent: WorkComment = {
        id: '',
        userId,
        nickName,
        headImg,
        content: text.value.trim(),
        files: picture.value,
        createTime: timeFormat2(platformTime()),
        parentId: comment?.id ?? '',
        rootId: root?.id ?? '',
        parentNickName: comment?.nickName,
      }
      const { content, files = '', parentId = '', rootId = '' } = sent
      const entry = { target: workId, content, files, parentId, rootId }
      const wasStored = (sent: WorkComment, countBefore: number) =>
        wasCommentStored(loadPageOf(workId), countBefore, PAGE, sent)
      const place = thread ?? { count: () => Number(list.total.value) || 0, wasStored, addPosted }
      await sendUnlessStored(entry, place.count(), countBefore => place.wasStored(sent, countBefore))
      if (text.value.trim() === content) {
        drop()
        text.value = ''
      }
      toast('发送成功')
      counted(count, workId)
      onPosted?.(workId)
      if (workId !== target.value) return
      total.value = count
      picture.value = ''
      closeEditor()
      answering.value = undefined
      const posted = await place.addPosted(sent)
      nextTick(() => {
        scrollTo.value = `list${posted.id}`
      })
    })
  const PAGE = 10
  const loadPageOf = (workId: Id) => (page: number, limit: number) => source.page(workId, page, limit)
  async function addPosted(sent: WorkComment) {
    const workId = target.value
    const comment = await findPostedComment(loadPageOf(workId), Number(list.total.value) || 0, PAGE, sent)
    if (workId !== target.value) return comment
    list.rows.value = [comment, ...list.rows.value]
    if (list.total.value !== '–') list.total.value++
    return comment
  }

  return {
    shown,
    total,
    list,
    rows: computed(() => removeListedDuplicates(list.rows.value)),
    work,
    scrollTo,
    editing,
    focused,
    text,
    picture,
    progress,
    draft,
    busy,
    edit,
    closeEditor,
    attach,
    send,
    placeholder: computed(() => (answering.value ? `回复 @${answering.value.comment.nickName}` : source.placeholder)),
    loadReplies: (rootId: Id, page: number, limit: number) => source.replies(target.value, rootId, page, limit),
    /** Opens the comments of a work, or closes them if they are open. A text that the user has typed but not sent stays. */
    comentPopup({ id = '', commentTotal = 0, work: about }: CommentedWork) {
      const other = !sameId(id, target.value)
      if (other) {
        list.rows.value = []
        resetEditor()
      }
      target.value = id
      total.value = commentTotal
      work.value = about
      shown.value = other || !shown.value
      if (shown.value && !list.rows.value.length) list.reload()
    },
    reply(comment: WorkComment, root: WorkComment, thread: Thread) {
      if (isJustSent(comment) || !requireLogin()) return
      answering.value = { comment, root, thread }
      openEditor()
    },
    async detach() {
      if (await confirm('确认要删除选择的图片评论吗?')) picture.value = ''
    },
  }
}
