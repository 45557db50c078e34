// Edits the date picker of the UI kit (wot-design-uni). Otherwise the picker can jump to another day when the user changes the month.
import type { Plugin } from 'vite'
import { replaceCode, editModule } from './edit'

const dayIndex = 'selectedIndex[nextColumnIndex] <= nextColumnData.length - 1 ? selectedIndex[nextColumnIndex] : 0'
const sameDayIndex = 'nextColumnData.filter(({ value }) => Number(value) <= Number(values[nextColumnIndex])).length - 1'

/**
 * When the month changes, the UI kit keeps the position in the list of days, not the day. But where past days can't be picked, the list of
 * this month begins with today, such as the 24th, and the next one with the 1st. With this edit, the picker keeps the day, or takes the
 * last day of a shorter month.
 */
export const keepDayWhenMonthChanges: Plugin = {
  ...editModule('keep-day-when-month-changes', '/wd-datetime-picker-view.vue', code =>
    replaceCode(code, dayIndex, `Math.max(${sameDayIndex}, 0)`),
  ),
  enforce: 'pre',
}
