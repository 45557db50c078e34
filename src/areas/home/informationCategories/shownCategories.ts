import type { LibraryCategory } from '@/api/writing/document'

/** Removes a category that the platform sends, but that isn't meant for this app. */
export const removeHiddenCategories = (categories?: LibraryCategory[] | null) =>
  (categories ?? []).filter(({ id }) => String(id) !== '65546')
