import type { JobListItem } from '@/api/jobs'

/**
 * Shortens a text that is longer than `most` characters: it keeps the first `head` and the last `tail` characters, with `gap` between them.
 */
export const shortenInMiddle = (text: string, most: number, head: number, tail: number, gap: string) =>
  text.length > most ? text.slice(0, head) + gap + text.slice(-tail) : text

export const shortenRegionName = (name: string) => shortenInMiddle(name, 5, 2, 2, '...')
export const shortenJobTitle = (name?: string | null) => shortenInMiddle(name ?? '', 11, 5, 6, '......')

export const formatJobPlace = ({ cityName, workDistrictName }: Partial<JobListItem>) =>
  [cityName, workDistrictName].filter(Boolean).join('·')

/** The label of a position. It is red for urgent positions and green for positions for graduates. */
export const getJobLabel = ({ jobTag, jobTagName }: Partial<JobListItem>) => ({
  text: jobTagName || '直聘',
  kind: ({ 2: 'hot', 3: 'ok' } as const)[Number(jobTag)] ?? ('plain' as const),
})
/** "不限" alone says nothing, so the topic is put before it: "学历不限". */
const withTopic = (topic: string, text?: string) => (text === '不限' ? topic + text : text)
/** The city and the requirements of a position, as labels. */
export const getRequirementLabels = (
  job: Partial<Pick<JobListItem, 'cityName' | 'educationRequirementName' | 'workExperienceName' | 'workNatureName'>>,
) =>
  [
    job.cityName,
    withTopic('学历', job.educationRequirementName),
    withTopic('经验', job.workExperienceName),
    job.workNatureName,
  ].filter((text): text is string => !!text)
