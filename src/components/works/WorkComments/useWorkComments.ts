import { computed, nextTick, ref, watch } from 'vue'
import type { WorkComment } from '@/api/works/works'
import { usePagedList } from '@/components/pages/usePagedList'
import type { CommentSource } from '@/services/works/commentSource'
import type { FeedWork } from '@/services/works/feedWork'
import { uploadFiles } from '@/services/files/upload'
import { mayAct } from '@/services/works/useWorkActions'
import { confirm } from '@/utils/pages/confirm'
import { addOnce } from '@/utils/state/sendOnce'
import { sleep } from '@/utils/state/timing'
import { timeFormat2 } from '@/utils/text/time'
import { storedUser } from '@/utils/calls/token'
import { useBusy } from '@/utils/state/useBusy'
import { tell, toast } from '@/utils/state/toast'
import { sameId, type Id } from '@/utils/text/id'
import { countOwn, findPosted, isNew, withoutEchoes, type Thread } from './useThread'

interface Options {
  source: CommentSource
  /** How many comments a work has, after each one of the user and where a source counts them. */
  counted: (total: number, work: Id) => void
  posted?: (work: Id) => void
}
/** The work whose comments are shown. With `work` its author is marked among them, and his own words come first. */
export interface Commented {
  id?: Id
  commentTotal?: number
  work?: Pick<FeedWork, 'author' | 'text'>
}

export function useWorkComments({ source, counted, posted: told }: Options) {
  const shown = ref(false)
  const target = ref<Id>('')
  const work = ref<Commented['work']>()
  /** Comments and replies together. */
  const total = ref(0)
  const scrollTo = ref('')
  const list = usePagedList<WorkComment, Id>({
    query: () => target.value,
    async load(page, limit, of) {
      const answer = await source.page(of, page, limit)
      if (answer.code === 200 && page === 1 && source.count) {
        const count = source.count(answer.data ?? { data: [], total: 0 })
        if (of === target.value) total.value = count
        counted(count, of)
      }
      return answer
    },
    key: ({ id }) => id,
  })

  const editing = ref(false)
  const focused = ref(false)
  const text = ref('')
  const picture = ref('')
  /** Of the picture on its way, in percent; 0 when there is none. */
  const progress = ref(0)
  const answering = ref<{ comment: WorkComment; root: WorkComment; thread: Thread }>()
  const draft = computed(() => (picture.value && '[图片] ') + text.value)
  const { busy, run } = useBusy()
  /** Counts the picked pictures: an upload that is not the latest is no longer wanted. */
  let pick = 0

  function openEditor() {
    editing.value = true
    focused.value = false
    nextTick(() => {
      focused.value = true
    })
  }
  const edit = () => void (mayAct() && openEditor())
  function closeEditor() {
    editing.value = focused.value = false
    if (!draft.value) answering.value = undefined
  }
  /** Clears what belongs to one work. Only the typed text stays. */
  function forget() {
    pick++
    progress.value = 0
    picture.value = ''
    answering.value = undefined
  }
  watch(shown, now => {
    if (!now) forget()
  })

  async function take() {
    const mine = ++pick
    picture.value = ''
    progress.value = 0
    try {
      const [uploaded] = await uploadFiles({ type: 'image', count: 1 }, item => {
        if (mine === pick) progress.value = Math.max(item.progress, 1)
      })
      if (mine !== pick) return
      picture.value = uploaded!.path
      openEditor()
    } catch (error) {
      if (mine === pick) tell(error, '上传失败: ')
    }
    if (mine === pick) progress.value = 0
  }
  async function attach() {
    if (!mayAct()) return
    if (!editing.value) {
      openEditor()
      await sleep(300) // until the keyboard is up
    }
    if (!picture.value || (await confirm('是否清空当前图片并重新添加?'))) await take()
  }

  const send = () =>
    run(async () => {
      if (progress.value || !draft.value.trim()) return
      const { comment, root, thread } = answering.value ?? {}
      const of = target.value
      const count = total.value + 1
      const { userId = '', nickName = '', headImg = '' } = storedUser()
      const sent: WorkComment = {
        id: '',
        userId,
        nickName,
        headImg,
        content: text.value.trim(),
        files: picture.value,
        createTime: timeFormat2(Date.now()),
        parentId: comment?.id ?? '',
        rootId: root?.id ?? '',
        parentNickName: comment?.nickName,
      }
      const { content, files = '', parentId = '', rootId = '' } = sent
      const entry = { target: of, content, files, parentId, rootId }
      const listed = countOwn(list.rows.value, content)
      const answer = await addOnce('作品评论', entry, source.send, listed).catch(failure => {
        void list.renew() // it may stand there
        throw failure
      })
      if (answer.code !== 200) throw answer
      if (text.value.trim() === content) text.value = ''
      toast('发送成功')
      counted(count, of)
      told?.(of)
      if (of !== target.value) return
      total.value = count
      picture.value = ''
      closeEditor()
      answering.value = undefined
      const posted = await (thread ?? { addPosted }).addPosted(sent)
      nextTick(() => {
        scrollTo.value = `list${posted.id}`
      })
    })
  async function addPosted(sent: WorkComment) {
    const of = target.value
    const comment = await findPosted(
      (page, limit) => source.page(of, page, limit),
      Number(list.total.value) || 0,
      10,
      sent,
    )
    if (of !== target.value) return comment
    list.rows.value = [comment, ...list.rows.value]
    if (list.total.value !== '–') list.total.value++
    return comment
  }

  return {
    shown,
    total,
    list,
    rows: computed(() => withoutEchoes(list.rows.value)),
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
    /** Opens the comments of a work, or closes them. What was typed and not sent stays. */
    comentPopup({ id = '', commentTotal = 0, work: about }: Commented) {
      const other = !sameId(id, target.value)
      if (other) {
        list.rows.value = []
        forget()
      }
      target.value = id
      total.value = commentTotal
      work.value = about
      shown.value = other || !shown.value
      if (shown.value && !list.rows.value.length) list.reload()
    },
    reply(comment: WorkComment, root: WorkComment, thread: Thread) {
      if (isNew(comment) || !mayAct()) return
      answering.value = { comment, root, thread }
      openEditor()
    },
    async detach() {
      if (await confirm('确认要删除选择的图片评论吗?')) picture.value = ''
    },
  }
}
