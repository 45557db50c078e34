import { inject, nextTick, provide, ref, watch, type InjectionKey, type Ref } from 'vue'
import { toast } from '@/utils/state/toast'
import { scrollToElement } from './scrollToField'

/** The reason why a form can't be sent. `field` is the name of the `Cell` or `FormField` that it is about. */
export interface FormProblem {
  text: string
  field?: string
}
/** Returns the problem `text` of the field `field`, or undefined when `text` is empty. */
export const fieldProblem = (field: string, text: string): FormProblem | undefined =>
  text ? { field, text } : undefined

const MARKED: InjectionKey<Ref<string | undefined>> = Symbol('marked field')
/** Returns the name of the field that its form has marked as wrong. For components that show a field. */
export const useInvalidFieldName = () => inject(MARKED, undefined)

/**
 * Returns a function that checks a form before it is sent. It returns true if nothing is wrong. Otherwise, the user reads the first
 * problem, and its field is scrolled into view and marked until he changes something about it. In a sheet, nothing is scrolled, because all
 * fields are visible.
 */
export function useFormCheck(find: () => FormProblem | undefined, where?: 'sheet') {
  const marked = ref<string>()
  provide(MARKED, marked)
  watch(
    () => marked.value && JSON.stringify(find()),
    (_, wasMarked) => {
      if (wasMarked) marked.value = undefined
    },
  )
  return () => {
    const firstProblem = find()
    marked.value = firstProblem?.field
    if (!firstProblem) return true
    toast(firstProblem.text)
    // on the next tick, because the caller may just have unfolded the part with this field
    if (firstProblem.field && !where) void nextTick(() => scrollToElement(`field-${firstProblem.field}`, 'hidden'))
    return false
  }
}
