import type { CollectionFolder } from '@/api/writing/document'
import { pageUrl } from '@/utils/pages/page'
import { parseJson } from '@/utils/text/text'

/** The query of pages about a collection of files: the collection as JSON text, without the files that others have submitted. */
export interface FolderQuery {
  data?: string
}
export type Folder = Pick<CollectionFolder, 'id' | 'fileTitle' | 'endTime'>

export const readFolderFromQuery = ({ data }: FolderQuery = {}): Partial<Folder> =>
  parseJson<Partial<Folder> | null>(data, null) ?? {}

type FolderPage = 'setTerm/setTerm' | 'createdSuccess/createdSuccess' | 'collectDetails/collectDetails'
export const getFolderPageUrl = (page: FolderPage, { id, fileTitle, endTime }: Partial<Folder>) =>
  pageUrl(`/pages_editor/${page}`, { data: JSON.stringify({ id, fileTitle, endTime }) })
