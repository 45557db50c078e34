/** The codes of identities in the plan, by what they are. */
export const CITY_PARTNERS = ['D002', 'G002']
export const CONSULTANTS = ['D003', 'G004']
