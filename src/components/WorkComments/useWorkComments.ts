import { computed, nextTick, ref } from 'vue'
import { behaviorFun1 } from '@/api/common'
import { createWorkComment, getWorkCommentByTargetId, getWorkCommentSonByRootId, type WorkComment } from '@/api/works'
import type { DialogOptions } from '@/components/cDialog/useDialog'
import { usePagedList } from '@/components/PagedList/usePagedList'
import { sleep } from '@/utils/common'
import { showLoginModalSync } from '@/utils/loginGate'
import { getToken } from '@/utils/token'
import { uploadFiles } from '@/services/upload'
import { quiet } from '@/utils/request'
import { tell, useBusy } from '@/utils/useBusy'
import { lastRow, type Thread } from './useThread'

type Id = string | number

/** Lets the user pick a picture and stores it; tells the percentage on the way. Resolves with the address. */
export type PickPicture = (progress: (percent: number) => void) => Promise<string>
const pickPicture: PickPicture = async progress =>
  (await uploadFiles({ type: 'image', count: 1 }, item => progress(item.progress)))[0]!.path

interface Options {
  /** What is commented on: 19 works, 16 study videos. */
  type: number
  upload?: PickPicture
  ask: (options: DialogOptions) => void
  /** After each comment of the user. */
  counted: (total: number) => void
}

export function useWorkComments({ type, upload = pickPicture, ask, counted }: Options) {
  const shown = ref(false)
  const target = ref<Id>('')
  /** Comments and replies together. */
  const total = ref(0)
  const scrollTo = ref('')
  const load = (page: number, limit: number) => getWorkCommentByTargetId({ target: target.value, type, page, limit })
  const list = usePagedList<WorkComment>({ load, key: ({ id }) => id })

  const editing = ref(false)
  const focused = ref(false)
  const text = ref('')
  const picture = ref('')
  /** Of the picture on its way, in percent; 0 when there is none. */
  const progress = ref(0)
  const answering = ref<{ comment: WorkComment; root: WorkComment; thread: Thread }>()
  const draft = computed(() => (picture.value && '[图片] ') + text.value)
  const { busy, run } = useBusy()

  function openEditor() {
    editing.value = true
    focused.value = false
    nextTick(() => {
      focused.value = true
    })
  }
  function edit() {
    if (getToken()) openEditor()
    else showLoginModalSync().catch(() => {})
  }
  function closeEditor() {
    editing.value = focused.value = false
    if (!draft.value) answering.value = undefined
  }

  async function pick() {
    picture.value = ''
    try {
      picture.value = await upload(percent => {
        progress.value = Math.max(percent, 1)
      })
      openEditor()
    } catch (error) {
      tell(error, '上传失败: ')
    }
    progress.value = 0
  }
  async function attach() {
    if (!getToken()) return edit()
    if (!editing.value) {
      openEditor()
      await sleep(300) // until the keyboard is up
    }
    if (picture.value) ask({ message: '是否清空当前图片并重新添加?', width: '600rpx', confirm: pick })
    else await pick()
  }

  const send = () =>
    run(async () => {
      const { comment, root, thread } = answering.value ?? {}
      const answer = await createWorkComment(
        {
          target: target.value,
          type,
          content: text.value,
          files: picture.value,
          parentId: comment?.id ?? '',
          rootId: root?.id ?? '',
        },
        quiet,
      )
      if (answer.code !== 200) throw answer
      text.value = picture.value = ''
      closeEditor()
      uni.showToast({ title: '发送成功', icon: 'none' })
      if (type === 19) behaviorFun1({ actionName: '作品集评论', actionKey: 'FindDetail-007', targetId: target.value })
      counted(++total.value)
      const posted = await (thread ?? { addPosted }).addPosted().catch(() => undefined)
      if (posted)
        nextTick(() => {
          scrollTo.value = `list${posted.id}`
        })
    })
  async function addPosted() {
    const comment = await lastRow(load, list.total.value, 10)
    if (!comment) return
    list.rows.value.unshift(comment)
    list.total.value++
    return comment
  }

  return {
    shown,
    total,
    list,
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
    placeholder: computed(() => (answering.value ? `回复 @${answering.value.comment.nickName}` : '评论一下吧')),
    loadReplies: (rootId: Id, page: number, limit: number) =>
      getWorkCommentSonByRootId({ target: target.value, type, rootId, page, limit }),
    /** Opens the comments of a work, or closes them. What was typed and not sent stays. */
    comentPopup({ id = '', commentTotal = 0 }: { id?: Id; commentTotal?: number }) {
      const other = String(id) !== String(target.value)
      if (other) {
        list.rows.value = []
        answering.value = undefined
      }
      target.value = id
      total.value = commentTotal
      shown.value = other || !shown.value
      if (shown.value && !list.rows.value.length) list.reload()
    },
    reply(comment: WorkComment, root: WorkComment, thread: Thread) {
      answering.value = { comment, root, thread }
      openEditor()
    },
    detach: () =>
      ask({
        message: '确认要删除选择的图片评论吗?',
        width: '600rpx',
        confirm: () => {
          picture.value = ''
        },
      }),
  }
}
