import type { ProfessionalProfile } from '@/api/consult'

/** A professional who gives consultations. Some lists contain his name as `userName`, others as `name`. */
export interface ConsultPerson extends Partial<ProfessionalProfile> {
  userName?: string
  name?: string
  /** 1 if the professional only takes phone calls within his service time. */
  businessStatus?: number
}
