import type { TeamEntry } from '@/components/people/teamSources'

/** Why somebody cannot lead a department: a person leads one at most. */
export const leadsElsewhere = ({ leads }: TeamEntry, groupId: string | number) =>
  leads && String(leads) !== String(groupId) ? '该成员是另一部门主管，暂不可以选择' : undefined

/** The setup page: of a new department (1), of one (2), of a member (3), of one outside the departments (4), of a leader (5). */
export interface SectorSetupQuery {
  type: 1 | 2 | 3 | 4 | 5
  /** 1: the department around the new one. */
  groupId?: string | number
  id?: string | number
  groupPId?: string | number
  /** The name of the department around it. */
  superiors?: string
  sectionTitle?: string
  /** The leader's entry, or null, as JSON. */
  groupVO?: string
  /** The person's entry with `groupName`, as JSON. */
  memberData?: string
}
