/** The indexes of the tabs in the training (练笔集训). */
export const TODAY_TAB = 0
export const PRACTICE_PAPERS_TAB = 1
export const REAL_EXAMS_TAB = 2
export const COMMUNITY_TAB = 3
export const ANSWERED_SETS_TAB = 4
