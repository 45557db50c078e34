import { service } from './endpoint'

// The platform's services and what each serves. A call names how its body travels: `get` takes it in the query, `post` as JSON.
/** Common calls, uploads, records, the version check. */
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
/** Invitations to calls, and joining them. */
export const signals = service('/cimapi/')
/** Theses written by AI. */
export const theses = service('/ailwapi/')

// The deployment decides the paths of all calls below: the platform's own list of calls names them, and the sandbox answers those that stand here.
/** Essays and their training. */
export const essay = service('/inkvaleapi/yxShenLun/shenLun/')
/** Documents written from templates. */
export const briefcase = service('/inkvaleapi/yxBriefCase/')
/** What the briefcase writes from. */
export const corpus = service('/inkvaleapi/yxBriefCase/database/')
/** Calls of the services above: `assumed.shop.post('…')`. */
export const assumed = { platform, shop, studio }
