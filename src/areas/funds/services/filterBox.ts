/** `title` stands in the box while its options are not there. */
export interface FilterBox {
  title?: string
  options: string[]
}

/** How far back a list of money goes. */
export const periods: { label: string; dayType: '' | 0 | 1 | 2 }[] = [
  { label: '全部', dayType: '' },
  { label: '最近30天', dayType: 0 },
  { label: '最近半年', dayType: 1 },
  { label: '最近一年', dayType: 2 },
]
export const periodBox: FilterBox = { options: periods.map(({ label }) => label) }
