import type { Endpoint } from '@/api/endpoint'
import { type JobOption, benefits, educations, jobTag, salary, workExperience, workNature } from '@/api/jobs'
import type { Id } from '@/utils/text/id'

/** The options that the user has chosen from one list, such as the education. Several ids are joined by ",", their names by ";". */
export interface ChosenJobOptions {
  id: Id
  title: string
  /** The index of the first chosen option in the list of all options. */
  index?: number
}
export type JobOptionField =
  'workNature' | 'benefits' | 'workExperience' | 'educationRequirement' | 'jobTag' | 'salaryId'
export type JobChoices = Partial<Record<JobOptionField, ChosenJobOptions>>

interface Section {
  key: JobOptionField
  label: string
  load: Endpoint<void, JobOption[]>
  several?: true
  /** The platform's list of these options contains no 不限. So the app adds this option when the user searches for positions. */
  unlimited?: true
  /** These options are only for searching positions, not for describing one. */
  filter?: true
}
export const jobOptionSections: Section[] = [
  { key: 'workNature', label: '工作性质（单选）', load: workNature, unlimited: true },
  { key: 'benefits', label: '福利待遇（可多选）', load: benefits, several: true },
  { key: 'workExperience', label: '工作年限（单选）', load: workExperience },
  { key: 'educationRequirement', label: '学历要求（单选）', load: educations },
  { key: 'jobTag', label: '招聘标签（单选）', load: jobTag, unlimited: true },
  { key: 'salaryId', label: '薪资范围（单选）', load: salary, filter: true },
]

/**
 * Returns the options whose ids are in the text `ids`, such as "1,3". When none is found, it returns the first option. In a search, this is
 * 不限.
 */
export function findOptions(list: JobOption[], ids: unknown) {
  const wanted = String(ids ?? '').split(',')
  const found = list.filter(({ value }) => wanted.includes(String(value)))
  return found.length ? found : list.slice(0, 1)
}
/**
 * Returns the chosen benefits after a tap. The first benefit stands for "no particular one": it excludes the others, and is chosen when no
 * other one is.
 */
export function selectBenefits(tapped: Id[], before: Id[], first: Id) {
  if (tapped.includes(first) && !before.includes(first)) return [first]
  const others = tapped.filter(id => id !== first)
  return others.length ? others : [first]
}
/** Counts the filters that are set in the search for positions, without the benefits. */
export const countJobFilters = (choices: JobChoices) =>
  jobOptionSections.filter(({ key, several }) => !several && choices[key]?.index).length
