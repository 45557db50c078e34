import type { Plugin } from 'vite'
import { changed, edit } from './edit'

const place = 'selectedIndex[nextColumnIndex] <= nextColumnData.length - 1 ? selectedIndex[nextColumnIndex] : 0'
const value = 'nextColumnData.filter(({ value }) => Number(value) <= Number(values[nextColumnIndex])).length - 1'

/**
 * The kit's date picker keeps the place in a column when another year or month has other days: where the first month begins with today, the
 * 24th becomes the 1st. Here it keeps the day, or takes the month's last.
 */
export const dayStays: Plugin = {
  name: 'day-stays',
  enforce: 'pre',
  transform(code, id) {
    if (id.endsWith('/wd-datetime-picker-view.vue')) return changed(edit(code, place, `Math.max(${value}, 0)`))
  },
}
