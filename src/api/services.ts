import { service } from './endpoint'

// The services of the backend. Each comment lists what the service is used for. The functions of a service, such as `get` and `post`, are
// explained in endpoint.ts.

/** The option for requests that order or pay something. They fail after 30 seconds without an answer, so that the user can try again. */
export const whilePaying = { timeout: 30000 }

/** Common requests, uploads, records of what users do, and the check for new versions of the app. */
export const platform = service('/inkvaleapi/')
/** Users, shops, orders, payments, funds, marketing. */
export const shop = service('/yxvbapi/')
/** Messages, jobs, consultations, products, cards, tasks, meetings, transcripts. */
export const market = service('/shopapi/')
/** Paintings, word art, AI videos, credits, and the public gallery of works. */
export const studio = service('/ptapi/')
/** Documents of the library: analysis and downloads. */
export const library = service('/ossapi/')
/** Joining documents into one file, and checking users' real names. */
export const documentAssembly = service('/api/')
/** The feedback of users, and the platform's answers. */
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
/** Live broadcasts. */
export const liveBroadcasts = service('/lvapi/')
/** Invitations to phone calls, and joining phone calls. */
export const phoneCalls = service('/cimapi/')
/** Theses written by AI. */
export const theses = service('/ailwapi/')

// The paths of the requests below are only assumed, because each deployment of the backend can have others. Compare them with the
// platform's own list of requests. The sandbox uses the paths that are written here.

/** Practice for essay exams. */
export const essay = service('/inkvaleapi/yxShenLun/shenLun/')
/** Documents written from templates. */
export const briefcase = service('/inkvaleapi/yxBriefCase/')
/** The user's own reference texts, on which the documents of `briefcase` are based. */
export const corpus = service('/inkvaleapi/yxBriefCase/database/')
/**
 * The same services as `platform`, `shop` and `studio`. A request that is declared with `assumedPaths` has a path that nobody has
 * confirmed. Compare it with the platform's own list of requests, because each deployment can have other paths.
 */
export const assumedPaths = { platform, shop, studio }
