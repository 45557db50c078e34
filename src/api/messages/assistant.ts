import { documentAssembly, assumedPaths, library, platform } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

// --- the user's writing assistant ---

/** The kinds of answers that the writing assistant gives. */
export const AnswerType = { picture: 2, webDocuments: 4, services: 5 } as const

/** A message between the user and the writing assistant. */
export interface AssistantDialogueEntry {
  id?: Id
  /** Who wrote the message: `ANSWERED_BY_HUMAN` or `ANSWERED_BY_ROBOT`. */
  action: Id
  /** The text of the message. An answer of the assistant can be HTML. */
  message: string
  /**
   * The content below the answer, as JSON text: a list of documents for the type `webDocuments`, otherwise a list of suggestions
   * (`AssistantOption`).
   */
  data?: string | null
  /** The kind of the answer: one of `AnswerType`, or missing. */
  type?: Id
  /** The subject of the answer: a keyword, a text or the name of a document. */
  content?: string
  url?: string
  headImg?: string
}
/**
 * A suggestion below an answer. It opens a web page (`jumpUrl`) or a service of the platform (`type` 5), or it sends the answer to another
 * skill of the assistant (`key`).
 */
export interface AssistantOption {
  name: string
  head_img?: string
  key?: string
  jumpUrl?: string
  type?: Id
  serverId?: Id
}
/** The value of `clickType` for a command that asks the user a question first, instead of starting at once. */
export const ASK_QUESTION_CLICK_TYPE = 1
export interface QuickCommand {
  code: string
  name: string
  icon: string
  /** Whether the assistant asks the question in `enquire` before the command starts: 1 when it does. */
  clickType: Id
  enquire: string
}
type Question =
  | { key: string; query: string }
  | { catUuid: number; catId: Id; query: string }
  | { key: string; query: string; type?: Id; url: string; cueWord: '' }

export const send = platform.post<Question, AssistantDialogueEntry>('ai/dialogue/send')
/** Returns the conversation between the user and the writing assistant, the latest messages first. */
export const record = platform.post<PageQuery, PageResult<AssistantDialogueEntry>>('ai/dialogue/record')
export const instruct = platform.post<void, QuickCommand[]>('ai/dialogue/instructList')
export const aiwritingAdd = platform.post<{ content: string; title: string }, { id: Id }>('aiwriting/add')
/**
 * Returns the `labelId` of a service for writing texts. The app needs the `labelId` to open the page of the service. `id` is the id of the
 * service.
 */
export const queryLabelldByld = platform.form<{ id: Id }, Id>('aiwriting/queryLabelIdById')

// --- documents of the library, and combining several documents into one ---

/** A document as HTML. Several fields can contain the HTML: the app shows the first one that isn't empty. */
export interface DocumentHtml {
  gold?: { fileName: string; origin?: string; publishTime?: string; nodeText: string }
  pdf?: string
  html: string
}
/**
 * A document of the library that the assistant has found. The first page of results contains `name` and `md5`, each further page
 * `file_name` and `text_md5`.
 */
export interface LibraryDocumentHit {
  name?: string
  md5?: string
  file_name?: string
  text_md5?: string
}
export interface AssemblyFileRow {
  id: Id
  docName?: string
  createtime: string
  /** The address of the combined document. Missing while the platform is still combining it. */
  assemblyUrl?: string
}
interface AssemblyDocument {
  docId: string
  docType: 1
  url: ''
  docName: string
  type: 1
}
type AssemblyQuery = PageQuery & { type: 1 }

export const getResult = platform.form<{ keyWord: string; page: number }, LibraryDocumentHit[]>('aiSearch/getResult')
export const openLibraryFile = library.form<{ md5Label: string; originalId?: 0 }, DocumentHtml>('analysis/getMD5ToHtml')
/** Returns the address for downloading the document. */
export const downloadFile = library.form<{ md5Label: string }, string>('analysis/downloadFile')
export const addPlatformFiles = documentAssembly.post<{ docInfoDTOList: AssemblyDocument[]; type: 1 }>(
  'yx/assemble/addPlatformFiles',
  { changes: 'documents' },
)
export const assemblyList = documentAssembly.post<AssemblyQuery, PageResult<AssemblyFileRow>>(
  'yx/assemble/assemblyList',
  { shows: 'documents' },
)
/** Returns the documents that the user has selected to combine them into one. */
export const queryAssembleFileList = documentAssembly.post<
  AssemblyQuery,
  { records: AssemblyFileRow[]; total: number }
>('yx/assemble/queryAssembleFileList', { shows: 'documents' })
export const delAssembleByIds = documentAssembly.form<{ ids: Id }>('yx/assemble/delAssembleByIds', {
  changes: 'documents',
})
/** Combines the selected documents into one. In the answer, `message` tells the user what happens next. */
export const writerMergeWordToServe = documentAssembly.form<{ assembleName: string; type: 1 }>(
  'yx/assemble/writerMergeWordToServe',
  { changes: 'documents' },
)

// --- training the assistant that answers for the user ---

/** The ratings that the owner of an assistant can give its answers. With `lesson`, he also writes the right answer. */
export const AnswerRating = { blame: 0, praise: 1, lesson: 2 } as const
export type AnswerRating = (typeof AnswerRating)[keyof typeof AnswerRating]
export interface AnswerFeedback {
  messageId: Id
  trainType: AnswerRating
  trainText?: string
}
/** `airobottrainAiRobot` rates an answer in a conversation, `trainAiRobot` an answer in the training. */
export const airobottrainAiRobot = platform.post<AnswerFeedback>('airobot/trainAiRobot')
export const trainAiRobot = platform.post<AnswerFeedback>('airobot/train/trainAiRobot')

export interface TrainingDialogueEntry {
  id?: Id
  /** Who wrote the message: true for the assistant, false for the owner, who asks a question. */
  sendType?: boolean
  messageQ?: string
  messageA?: string
  trainText?: string
  trainType?: Id
  /** Court cases that are similar to the case in the question, as JSON text. */
  caseList?: string
  /** A code that says where the assistant has found its answer, such as in the documents of its owner. */
  messageType?: Id
  headImg?: string
}
export const trainSend = platform.post<{ messageQ: string }, TrainingDialogueEntry>('airobot/train/send')
/** Returns the conversation in which the owner trains his assistant, the latest messages first. */
export const pageListHistory = platform.post<PageQuery & { robotNumber?: string }, PageResult<TrainingDialogueEntry>>(
  'airobot/train/pageList',
)

// --- what the assistant knows: appointments, documents, questions with their answers ---

export interface RobotScheduleEntry {
  id: Id
  title: string
  content: string
  /** The day of the appointment, as "YYYY-MM-DD". */
  scheduleTime: string
}
/** Returns the appointments of the month that contains the day `scheduleTime`. */
export const Assistantlist = platform.post<{ title: ''; scheduleTime: string }, RobotScheduleEntry[]>(
  'airobot/schedule/list',
  { shows: 'assistant' },
)
export const AssistantAdd = platform.post<Omit<RobotScheduleEntry, 'id'> & { startDate: string; endDate: string }>(
  'airobot/schedule/add',
  { changes: 'assistant' },
)
export const Assistantdel = platform.postQuery<{ id: Id }>('airobot/schedule/del', { changes: 'assistant' })

export interface RobotDataFile {
  id: Id
  name: string
  url: string
  createTime: string
  /**
   * Whether the platform has made questions and answers from the file: 0 not yet, 1 is making them, 2 finished. Any other number: failed.
   */
  dataToQaStatus: number
}
/**
 * The kinds of files that an assistant can use for its answers: documents about its owner's profession, documents of the owner, and tables
 * with questions and answers.
 */
export const RobotFileType = { profession: 0, own: 1, questions: 2 } as const
export const filePageList = platform.post<PageQuery & { fileType: number }, PageResult<RobotDataFile>>(
  'airobot/filePageList',
  { shows: 'assistant' },
)
export const deleteFile = platform.form<{ id: Id }>('airobot/delFile', { changes: 'assistant' })
/** The address for uploading a document. The form contains the `file`, its `name` and `fileType`. */
export const ROBOT_FILE_UPLOAD_PATH = '/inkvaleapi/airobot/upload'

export interface QuestionAndAnswer {
  id: Id
  question: string
  answer: string
}
/** Returns the questions and answers that the platform has made from a file. */
export const fileQaPageList = assumedPaths.platform.post<PageQuery & { id: Id }, PageResult<QuestionAndAnswer>>(
  'airobot/fileQaPageList',
)
