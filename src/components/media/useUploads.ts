import type { Ref } from 'vue'
import { UploadStatus, type UploadFileItem } from '@/services/files/upload'
import { toast } from '@/utils/state/toast'

/**
 * The files of a form while they are uploaded. The list is changed in place. A file that the user removes, or whose upload fails, leaves
 * the list, and later reports about it are ignored.
 * `refuse` returns the reason why a new file can't be added, or an empty text if it can.
 */
export function useUploads(items: Ref<UploadFileItem[]>, refuse = (_item: UploadFileItem) => '') {
  const removed = new Set<string>()
  const placeOf = (id: string) => items.value.findIndex(({ _id }) => _id === id)

  function remove({ _id, status, abort }: UploadFileItem) {
    removed.add(_id)
    const place = placeOf(_id)
    if (place >= 0) items.value.splice(place, 1)
    if (status === UploadStatus.uploading) abort()
  }
  function report(item: UploadFileItem, more: Partial<UploadFileItem> = {}) {
    if (removed.has(item._id)) return
    const hasFailed = item.status === UploadStatus.fail || item.status === UploadStatus.cancel
    if (hasFailed) return remove(item)
    const listedItem = items.value[placeOf(item._id)]
    if (listedItem) return void Object.assign(listedItem, item)
    const reason = refuse(item)
    if (!reason) return void items.value.push({ ...item, ...more }) // adds a copy of the file's record, because Vue doesn't notice when the upload changes the original
    remove(item)
    toast(reason)
  }
  return { remove, report }
}
