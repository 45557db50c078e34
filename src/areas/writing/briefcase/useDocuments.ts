import type { FileRef } from '@/utils/files/download'
import { openDocumentSync } from '@/utils/files/openDocument'
import { covered, useBusy } from '@/utils/state/useBusy'

/** Opens finished documents in the phone's viewer; each comes to the phone once. */
export function useDocuments() {
  const files = new Map<string, FileRef>()
  const { run } = useBusy()
  return (path: string, name: string) =>
    run(() => {
      const file = files.get(path) ?? { path, name }
      files.set(path, file)
      return covered(() => openDocumentSync(file), '加载中')
    })
}
