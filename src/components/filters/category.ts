/** A category of services has a `title`, one of professions a `name`. */
export interface Category {
  id: string | number
  title?: string
  name?: string
}
