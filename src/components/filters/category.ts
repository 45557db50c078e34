/** Services have a title, professions a name. */
export interface Category {
  id: string | number
  title?: string
  name?: string
}
