// Without it the day jumps to the first one that can be picked as soon as one turns the month in the kit's date picker.
import type { Plugin } from 'vite'
import { edit, editModule } from './edit'

const place = 'selectedIndex[nextColumnIndex] <= nextColumnData.length - 1 ? selectedIndex[nextColumnIndex] : 0'
const value = 'nextColumnData.filter(({ value }) => Number(value) <= Number(values[nextColumnIndex])).length - 1'

/**
 * The kit keeps the place in the column of days, not the day. Where nothing before today is offered, the 24th stands first in this month,
 * and the 1st in the next. Here the day stays, or becomes the last of a shorter month.
 */
export const dayStays: Plugin = {
  ...editModule('day-stays', '/wd-datetime-picker-view.vue', code => edit(code, place, `Math.max(${value}, 0)`)),
  enforce: 'pre',
}
