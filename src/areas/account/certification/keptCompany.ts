import type { EnterpriseRecord } from '@/api/user'

/** What was filled in without being sent, for the life of the app. */
export const kept: { record?: EnterpriseRecord } = {}
