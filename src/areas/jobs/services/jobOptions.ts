import type { Endpoint } from '@/api/endpoint'
import { type JobOption, benefits, educations, jobTag, salary, workExperience, workNature } from '@/api/jobs'
import type { Id } from '@/utils/text/id'

/** What is chosen of a list; several values are joined by ",", their names by ";". */
export interface Choice {
  id: Id
  title: string
  /** Its place in the list. */
  index?: number
}
export type OptionKey = 'workNature' | 'benefits' | 'workExperience' | 'educationRequirement' | 'jobTag' | 'salaryId'
export type JobChoices = Partial<Record<OptionKey, Choice>>

interface Section {
  key: OptionKey
  label: string
  load: Endpoint<void, JobOption[]>
  several?: true
  /** Its list has no "不限" of its own. */
  unlimited?: true
  /** For finding positions only. */
  filter?: true
}
export const sections: Section[] = [
  { key: 'workNature', label: '工作性质（单选）', load: workNature, unlimited: true },
  { key: 'benefits', label: '福利待遇（可多选）', load: benefits, several: true },
  { key: 'workExperience', label: '工作年限（单选）', load: workExperience },
  { key: 'educationRequirement', label: '学历要求（单选）', load: educations },
  { key: 'jobTag', label: '招聘标签（单选）', load: jobTag, unlimited: true },
  { key: 'salaryId', label: '薪资范围（单选）', load: salary, filter: true },
]

/** The options of `ids` in a list; without any, the first, which stands for all. */
export function chosenOf(list: JobOption[], ids: unknown) {
  const wanted = String(ids ?? '').split(',')
  const found = list.filter(({ value }) => wanted.includes(String(value)))
  return found.length ? found : list.slice(0, 1)
}
/** The first benefit means none in particular: it excludes the others, and is chosen when no other one is. */
export function benefitsAfter(tapped: Id[], before: Id[], first: Id) {
  if (tapped.includes(first) && !before.includes(first)) return [first]
  const others = tapped.filter(id => id !== first)
  return others.length ? others : [first]
}
/** How many conditions are set; benefits do not count. */
export const countOf = (choices: JobChoices) =>
  sections.filter(({ key, several }) => !several && choices[key]?.index).length
