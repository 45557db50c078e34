export interface MenuEntry {
  label: string
  icon?: string
  /** A line of small text under the label of the menu entry. */
  note?: string
  /** A text at the right end of the menu entry, such as the current setting. */
  value?: string
  /** The address of the page that the menu entry opens. */
  to?: string
  action?: () => void
}
export interface MenuGroup {
  title?: string
  entries: MenuEntry[]
}
