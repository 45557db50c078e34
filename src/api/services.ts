import { service } from './endpoint'

// The services of the backend. Each comment lists what the service is used for. `service` explains the ways to send a request, such as
// `get` and `post`.
/** Common requests, uploads, records of what users do, the version check. */
export const platform = service('/inkvaleapi/')
/** Users, shops, orders, payments, funds, marketing. */
export const shop = service('/yxvbapi/')
/** Messages, jobs, consultations, products, cards, tasks, meetings, transcripts. */
export const market = service('/shopapi/')
/** Paintings, word art, AI videos, credits, the square of works. */
export const studio = service('/ptapi/')
/** Documents of the library: analysis and downloads. */
export const library = service('/ossapi/')
/** Document assembly, real names. */
export const assembly = service('/api/')
/** Feedback and its answers. */
export const feedback = service('/yxvbapi/smfeedback/tsm-feedback-suggestions/')
/** Short videos made by AI. */
export const videos = service('/videoapi/')
/** Templates of documents. */
export const templates = service('/tpsapi/')
/** Presentations made by AI. */
export const slides = service('/pyapi/')
/** Courses. */
export const courses = service('/otapi/')
/** Logins and SMS codes. */
export const oauth = service('/oauthapi/')
/** Live rooms. */
export const live = service('/lvapi/')
/** Invitations to phone calls, and joining phone calls. */
export const signals = service('/cimapi/')
/** Theses written by AI. */
export const theses = service('/ailwapi/')

// Each deployment can have other paths for the requests below. The platform's own list of requests defines them. The sandbox answers the
// paths that are written here.
/** Essays and their training. */
export const essay = service('/inkvaleapi/yxShenLun/shenLun/')
/** Documents written from templates. */
export const briefcase = service('/inkvaleapi/yxBriefCase/')
/** The collected texts that the briefcase uses to write documents. */
export const corpus = service('/inkvaleapi/yxBriefCase/database/')
/** Requests to the services above whose paths can differ, too: `assumed.shop.post('…')`. */
export const assumed = { platform, shop, studio }
