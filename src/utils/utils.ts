// The helpers that screens know by these names; each lives in the file of its subject.
import { env } from '@/env'

export { buildURL, parseUrlParams } from './buildURL'
export { copyText } from './copyText'
export { showLoginModalSync } from './loginGate'
export { OPEN_DOCUMENT_TYPE, openDocumentSync } from './openDocument'
export { filter, processedData } from './records'
export { sharePage } from './share'
export { convertDayOfWeeksToString, timeAgo, timeFormat2 } from './time'
export { debounce, sleep, throttle } from './timing'

export const getStaticImage = (name: string) => `${env.ALI_CLOUD.OSS.cardUrl}${name}.png`
