import type { JobSummary } from '@/api/home/home'

/** A job's salary for the user to read, in thousands of yuan, such as "8 - 12". */
export function formatSalary({
  salaryNegotiable,
  minSalaryK,
  maxSalaryK,
}: Pick<JobSummary, 'salaryNegotiable' | 'minSalaryK' | 'maxSalaryK'>) {
  const [min, max] = [minSalaryK ?? '', maxSalaryK ?? '']
  if (salaryNegotiable || (min === '' && max === '')) return '面议'
  if (max === '') return `${min}起`
  return min === '' ? `最高${max}` : `${min} - ${max}`
}
