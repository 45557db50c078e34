import type { Ref } from 'vue'
import { UploadStatus, type UploadFileItem } from '@/services/files/upload'
import { toast } from '@/utils/state/toast'

/**
 * A form's files on their way to the storage; the list is changed in place. What is removed or lost leaves it, and later news of it is dropped.
 * `refuse` says why a new file cannot join.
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
    const lost = item.status === UploadStatus.fail || item.status === UploadStatus.cancel
    if (lost) return remove(item)
    const known = items.value[placeOf(item._id)]
    if (known) return void Object.assign(known, item)
    const title = refuse(item)
    if (!title) return void items.value.push({ ...item, ...more }) // a copy: the upload changes its own record, which Vue does not notice
    remove(item)
    toast(title)
  }
  return { remove, report }
}
