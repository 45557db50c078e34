import type { LibraryCategory } from '@/api/writing/document'

/** Removes a category that the platform sends, too, but that is not for this app. */
export const shownCategories = (categories?: LibraryCategory[] | null) =>
  (categories ?? []).filter(({ id }) => String(id) !== '65546')
