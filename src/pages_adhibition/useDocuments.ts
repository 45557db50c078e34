import type { FileRef } from '@/utils/download'
import { openDocumentSync } from '@/utils/openDocument'
import { covered, useBusy } from '@/utils/useBusy'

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
