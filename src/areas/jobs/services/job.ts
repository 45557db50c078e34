import { salaryOf } from '@/components/cards/salary'
import type { JobListItem } from '@/api/jobs'

export { salaryOf }

/** A long text with its middle left out. */
export const middleCut = (text: string, most: number, head: number, tail: number, gap: string) =>
  text.length > most ? text.slice(0, head) + gap + text.slice(-tail) : text

export const regionLabel = (name: string) => middleCut(name, 5, 2, 2, '...')
export const titleLabel = (name?: string | null) => middleCut(name ?? '', 11, 5, 6, '......')

export const placeOf = ({ cityName, workDistrictName }: Partial<JobListItem>) =>
  [cityName, workDistrictName].filter(Boolean).join('·')

/** How a position is advertised: urgent ones in red, those for graduates in green. */
export const tagOf = ({ jobTag, jobTagName }: Partial<JobListItem>) => ({
  text: jobTagName || '直聘',
  kind: ({ 2: 'hot', 3: 'ok' } as const)[Number(jobTag)] ?? ('plain' as const),
})
const named = (what: string, text?: string) => (text === '不限' ? what + text : text)
/** The place of a position and what it asks for, as labels. */
export const requirementsOf = (
  job: Partial<Pick<JobListItem, 'cityName' | 'educationRequirementName' | 'workExperienceName' | 'workNatureName'>>,
) =>
  [
    job.cityName,
    named('学历', job.educationRequirementName),
    named('经验', job.workExperienceName),
    job.workNatureName,
  ].filter((text): text is string => !!text)
