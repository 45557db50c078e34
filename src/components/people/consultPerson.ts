import type { ConsultFace } from '@/api/consult'

/** A professional as any list names him. */
export interface ConsultPerson extends Partial<ConsultFace> {
  userName?: string
  name?: string
  /** 1: he takes calls only within his service time. */
  businessStatus?: number
}
