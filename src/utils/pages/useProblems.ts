import { inject, nextTick, provide, ref, watch, type InjectionKey, type Ref } from 'vue'
import { toast } from '@/utils/state/toast'
import { scrollToPart } from './scrollToField'

/** What keeps a form from being sent, in words; `field` is that of the `Cell` or `FormField` which it is about. */
export interface Problem {
  text: string
  field?: string
}
/** An empty text is no problem. */
export const problem = (field: string, text: string): Problem | undefined => (text ? { field, text } : undefined)

const MARKED: InjectionKey<Ref<string | undefined>> = Symbol('marked field')
/** For what shows a field: the one that is marked in its form. */
export const markedField = () => inject(MARKED, undefined)

/**
 * Checks a form before it is sent, and tells whether nothing is wrong. Else the user reads the first problem, and sees its field, marked until something about it has changed.
 * In a sheet all fields are in sight, and the page below stays where it is.
 */
export function useProblems(find: () => Problem | undefined, where?: 'sheet') {
  const marked = ref<string>()
  provide(MARKED, marked)
  watch(
    () => marked.value && JSON.stringify(find()),
    (_, before) => {
      if (before) marked.value = undefined
    },
  )
  return () => {
    const found = find()
    marked.value = found?.field
    if (!found) return true
    toast(found.text)
    // the caller may just have unfolded the part that the field stands in
    if (found.field && !where) void nextTick(() => scrollToPart(`field-${found.field}`, 'hidden'))
    return false
  }
}
