/** The tabs of the training. */
export const TODAY = 0
export const PAPERS = 1
export const REAL = 2
export const COMMUNITY = 3
export const ANSWERED = 4
