import { editedTeamEntry } from '@/store/handovers'
import type { StoreMember } from '@/api/team'
import type { TeamEntry } from '@/components/people/teamSources'
import { openPage, pageUrl } from '@/utils/pages/page'
import { sameId } from '@/utils/text/id'

/** Returns why a person can't lead the department `groupId`: a person can lead only one department. Returns undefined when he can. */
export const findLeaderProblem = ({ leads }: TeamEntry, groupId: string | number) =>
  leads && !sameId(leads, groupId) ? '该成员是另一部门主管，暂不可以选择' : undefined

/** The kinds of entries that the user can edit in the form `departmentForm.vue`. A `looseMember` belongs to no department. */
export const TeamFormType = { newDepartment: 1, department: 2, member: 3, looseMember: 4, leader: 5 } as const
export interface TeamFormEntry {
  type: (typeof TeamFormType)[keyof typeof TeamFormType]
  /** The id of the department that the user edits; for a new department, the id of the department above it. */
  groupId?: string | number
  id?: string | number
  groupPId?: string | number
  /** The name of the department above this one. */
  superiors?: string
  sectionTitle?: string
  leader?: StoreMember | null
  member?: Partial<StoreMember & { groupName: string }>
}
/** Opens the form in which the user edits a department or a member of the team. */
export function openTeamForm(setup: TeamFormEntry) {
  editedTeamEntry.put(setup)
  return openPage(pageUrl('/pages_potential_stores/sectorSetup/sectorSetup'))
}
