/** The codes of two roles in the partner plan: city partners, and the consultants who work for them. */
export const CITY_PARTNER_CODES = ['D002', 'G002']
export const CONSULTANT_CODES = ['D003', 'G004']
