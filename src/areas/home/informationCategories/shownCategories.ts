import type { LibraryCategory } from '@/api/writing/document'

/** Removes the category that isn't meant for this app, although the platform sends it. */
export const shownCategories = (categories?: LibraryCategory[] | null) =>
  (categories ?? []).filter(({ id }) => String(id) !== '65546')
