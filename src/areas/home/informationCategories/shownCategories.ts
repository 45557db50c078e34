import type { LibraryCategory } from '@/api/writing/document'

/** The platform also sends a category that is not for this app. */
export const shownCategories = (categories?: LibraryCategory[] | null) =>
  (categories ?? []).filter(({ id }) => String(id) !== '65546')
