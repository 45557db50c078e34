export interface MenuEntry {
  label: string
  icon?: string
  /** A line under the label. */
  note?: string
  /** A text at the right end of the entry. */
  value?: string
  /** The page behind the entry. */
  to?: string
  action?: () => void
}
export interface MenuGroup {
  title?: string
  entries: MenuEntry[]
}
