import { computed, shallowRef, watch } from 'vue'
import { uploadFiles, UploadStatus, type UploadFileItem } from '@/services/files/upload'
import { useBusy } from '@/utils/state/useBusy'
import { toast } from '@/utils/state/toast'

export type VideoFile = Pick<UploadFileItem, 'path' | 'status' | 'progress' | '_id'>
export interface Paragraph {
  title?: string
  content?: string
  /** At most one. */
  files?: VideoFile[]
  /** The video is on its way. */
  loading?: boolean
  /** What else the host keeps with it, such as its id. */
  [own: string]: unknown
}

const LIMIT = 200 * 1024 * 1024

/** A paragraph with a video; `changed` gets the whole record after each edit and each step of an upload. */
export function useVideoParagraph(form: () => Paragraph, changed: (paragraph: Paragraph) => void) {
  const paragraph = shallowRef<Paragraph>({})
  watch(
    form,
    now => {
      paragraph.value = { title: '', content: '', files: [], ...now }
    },
    { immediate: true, deep: true },
  )
  const files = computed(() => paragraph.value.files ?? [])
  const { run } = useBusy()

  function change(part: Paragraph) {
    paragraph.value = { ...paragraph.value, ...part }
    changed({ ...form(), ...paragraph.value })
  }
  const field = (name: 'title' | 'content') =>
    computed({ get: () => paragraph.value[name] ?? '', set: text => change({ [name]: text }) })

  function report({ _id, path, status, progress }: UploadFileItem) {
    if (status === UploadStatus.cancel) return
    const now = [...files.value.filter(file => file._id !== _id), { _id, path, status, progress }]
    change({ files: now, loading: now.some(file => file.status === UploadStatus.uploading) })
  }

  const upload = () =>
    run(async () => {
      if (files.value.length) return toast('最多只能上传1个视频')
      change({ loading: true })
      try {
        await uploadFiles({ type: 'video', fileLimit: LIMIT }, report)
        change({ loading: false })
      } catch (error) {
        const { message } = error as Error
        if (!/cancel|abort/.test(message)) toast(`上传失败: ${message}`)
        change({
          loading: false,
          files: files.value.filter(({ status }) => status === UploadStatus.wait || status === UploadStatus.success),
        })
      }
    })
  const remove = (gone: VideoFile) => change({ files: files.value.filter(file => file !== gone) })

  return { title: field('title'), content: field('content'), files, upload, remove }
}
