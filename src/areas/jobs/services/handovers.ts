import { handover } from '@/utils/pages/handover'

/** The list of one's own positions that shows what has just been saved. */
export const savedIn = handover<number>('publishWork')
/** A new position was given up. */
export const givenUp = handover<1>('navIndex')
