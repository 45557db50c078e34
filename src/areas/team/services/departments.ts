import { teamSetup } from '@/store/handovers'
import type { StoreMember } from '@/api/team'
import type { TeamEntry } from '@/components/people/teamSources'
import { openPage, pageUrl } from '@/utils/pages/page'
import { sameId } from '@/utils/text/id'

/** Why somebody cannot lead a department: a person leads one at most. */
export const leadsElsewhere = ({ leads }: TeamEntry, groupId: string | number) =>
  leads && !sameId(leads, groupId) ? '该成员是另一部门主管，暂不可以选择' : undefined

/** What is set up; `looseMember` stands in no department. */
export const SetupType = { newDepartment: 1, department: 2, member: 3, looseMember: 4, leader: 5 } as const
export interface TeamSetup {
  type: (typeof SetupType)[keyof typeof SetupType]
  /** For a new department the one above it. */
  groupId?: string | number
  id?: string | number
  groupPId?: string | number
  /** The name of the department above it. */
  superiors?: string
  sectionTitle?: string
  leader?: StoreMember | null
  member?: Partial<StoreMember & { groupName: string }>
}
export function openSetup(setup: TeamSetup) {
  teamSetup.put(setup)
  return openPage(pageUrl('/pages_potential_stores/sectorSetup/sectorSetup'))
}
