import { computed, shallowRef, watch } from 'vue'
import { uploadFiles, UploadStatus, type UploadFileItem } from '@/services/files/upload'
import { useBusy } from '@/utils/state/useBusy'
import { tellUser, toast } from '@/utils/state/toast'

export type VideoFile = Pick<UploadFileItem, 'path' | 'status' | 'progress' | '_id'>
export interface ParagraphWithVideo {
  title?: string
  content?: string
  /** The video of the paragraph: the list contains one file at most. */
  files?: VideoFile[]
  /** Whether the video is being uploaded. */
  loading?: boolean
  /** Further fields that the parent component has set, such as an id. They are kept unchanged. */
  [field: string]: unknown
}

const LIMIT = 200 * 1024 * 1024

/** Edits a paragraph with a video. `onChange` is called with the whole paragraph after each edit and during an upload. */
export function useVideoParagraph(form: () => ParagraphWithVideo, onChange: (paragraph: ParagraphWithVideo) => void) {
  const paragraph = shallowRef<ParagraphWithVideo>({})
  watch(
    form,
    newForm => {
      paragraph.value = { title: '', content: '', files: [], ...newForm }
    },
    { immediate: true, deep: true },
  )
  const files = computed(() => paragraph.value.files ?? [])
  const { run } = useBusy()

  function change(part: ParagraphWithVideo) {
    paragraph.value = { ...paragraph.value, ...part }
    onChange({ ...form(), ...paragraph.value })
  }
  const field = (name: 'title' | 'content') =>
    computed({ get: () => paragraph.value[name] ?? '', set: text => change({ [name]: text }) })

  function report({ _id, path, status, progress }: UploadFileItem) {
    if (status === UploadStatus.cancel) return
    const newFiles = [...files.value.filter(file => file._id !== _id), { _id, path, status, progress }]
    change({ files: newFiles, loading: newFiles.some(file => file.status === UploadStatus.uploading) })
  }

  const upload = () =>
    run(async () => {
      if (files.value.length) return toast('最多只能上传1个视频')
      change({ loading: true })
      try {
        await uploadFiles({ type: 'video', fileLimit: LIMIT }, report)
        change({ loading: false })
      } catch (error) {
        tellUser(error, '上传失败: ')
        change({
          loading: false,
          files: files.value.filter(({ status }) => status === UploadStatus.wait || status === UploadStatus.success),
        })
      }
    })
  const remove = (removed: VideoFile) => change({ files: files.value.filter(file => file !== removed) })

  return { title: field('title'), content: field('content'), files, upload, remove }
}
