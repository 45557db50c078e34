import type { StoreMember } from '@/api/team'
import type { TeamEntry } from '@/components/people/teamSources'
import { handover } from '@/utils/pages/handover'
import { openPage, pageUrl } from '@/utils/pages/page'
import { sameId } from '@/utils/text/id'

/** Why somebody cannot lead a department: a person leads one at most. */
export const leadsElsewhere = ({ leads }: TeamEntry, groupId: string | number) =>
  leads && !sameId(leads, groupId) ? '该成员是另一部门主管，暂不可以选择' : undefined

/** What is set up: a new department (1), one that exists (2), a member (3), one outside the departments (4), a leader (5). */
export interface TeamSetup {
  type: 1 | 2 | 3 | 4 | 5
  /** 1: the department around the new one. */
  groupId?: string | number
  id?: string | number
  groupPId?: string | number
  /** The name of the department around it. */
  superiors?: string
  sectionTitle?: string
  leader?: StoreMember | null
  member?: Partial<StoreMember & { groupName: string }>
}
/** The screen before says whom a change is about: an address could name one person and change another. */
export const teamSetup = handover<TeamSetup>('teamSetup')
export function openSetup(setup: TeamSetup) {
  teamSetup.put(setup)
  return openPage(pageUrl('/pages_potential_stores/sectorSetup/sectorSetup'))
}
