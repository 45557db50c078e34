/** Categories of services have a `title`. Categories of professions have a `name` instead. */
export interface Category {
  id: string | number
  title?: string
  name?: string
}
