import { assembly, assumed, library, platform } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

// --- the user's writing assistant ---

/** What an answer of the writing assistant is about. */
export const AnswerType = { picture: 2, webDocuments: 4, services: 5 } as const

/** One message of the dialogue. */
export interface AssistantDialogueEntry {
  id?: Id
  /** `HUMAN` or `ROBOT`: who says it. */
  action: Id
  /** An answer may be HTML. */
  message: string
  /** JSON text: documents found (`webDocuments`), else what one can do next. */
  data?: string | null
  /** An `AnswerType`, or none. */
  type?: Id
  /** What the answer is about: a keyword, a text, a document's name. */
  content?: string
  url?: string
  headImg?: string
}
/** A way on from an answer: a page of the works' host, a service of the platform (type 5) or a skill. */
export interface AssistantOption {
  name: string
  head_img?: string
  key?: string
  jumpUrl?: string
  type?: Id
  serverId?: Id
}
/** The `clickType` of a command that asks for something before it begins. */
export const ASKS_FIRST = 1
export interface QuickCommand {
  code: string
  name: string
  icon: string
  /** With `ASKS_FIRST` the assistant says `enquire`. */
  clickType: Id
  enquire: string
}
type Question =
  | { key: string; query: string }
  | { catUuid: number; catId: Id; query: string }
  | { key: string; query: string; type?: Id; url: string; cueWord: '' }

export const send = platform.post<Question, AssistantDialogueEntry>('ai/dialogue/send')
/** The newest first. */
export const record = platform.post<PageQuery, PageResult<AssistantDialogueEntry>>('ai/dialogue/record')
export const instruct = platform.post<void, QuickCommand[]>('ai/dialogue/instructList')
export const aiwritingAdd = platform.post<{ content: string; title: string }, { id: Id }>('aiwriting/add')
/** The label that a service's writer is opened with. */
export const queryLabelldByld = platform.form<{ id: Id }, Id>('aiwriting/queryLabelIdById')

// --- documents of the library, and several of them compiled into one ---

/** A text; readers take the first of these fields that is filled. */
export interface DocumentHtml {
  gold?: { fileName: string; origin?: string; publishTime?: string; nodeText: string }
  pdf?: string
  html: string
}
/** The answer's first hits have `name` and `md5`, further pages the other two. */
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
  /** Missing while the document is being compiled. */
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
/** Where the document can be downloaded. */
export const downloadFile = library.form<{ md5Label: string }, string>('analysis/downloadFile')
export const addPlatformFiles = assembly.post<{ docInfoDTOList: AssemblyDocument[]; type: 1 }>(
  'yx/assemble/addPlatformFiles',
)
export const assemblyList = assembly.post<AssemblyQuery, PageResult<AssemblyFileRow>>('yx/assemble/assemblyList')
/** What waits to be compiled. */
export const queryAssembleFileList = assembly.post<AssemblyQuery, { records: AssemblyFileRow[]; total: number }>(
  'yx/assemble/queryAssembleFileList',
)
export const delAssembleByIds = assembly.form<{ ids: Id }>('yx/assemble/delAssembleByIds')
/** `message` says how it goes on. */
export const writerMergeWordToServe = assembly.form<{ assembleName: string; type: 1 }>(
  'yx/assemble/writerMergeWordToServe',
)

// --- training the assistant that answers in the user's place ---

/** What the owner tells his assistant about an answer; `lesson`: what it should have been. */
export const TrainType = { blame: 0, praise: 1, lesson: 2 } as const
export type TrainType = (typeof TrainType)[keyof typeof TrainType]
export interface Training {
  messageId: Id
  trainType: TrainType
  trainText?: string
}
/** An answer of a conversation; of the training dialogue. */
export const airobottrainAiRobot = platform.post<Training>('airobot/trainAiRobot')
export const trainAiRobot = platform.post<Training>('airobot/train/trainAiRobot')

export interface TrainingDialogueEntry {
  id?: Id
  /** True for an answer, else a question of the owner. */
  sendType?: boolean
  messageQ?: string
  messageA?: string
  trainText?: string
  trainType?: Id
  /** Related cases, JSON text. */
  caseList?: string
  /** Where the answer comes from. */
  messageType?: Id
  headImg?: string
}
export const trainSend = platform.post<{ messageQ: string }, TrainingDialogueEntry>('airobot/train/send')
/** The newest first. */
export const pageListHistory = platform.post<PageQuery & { robotNumber?: string }, PageResult<TrainingDialogueEntry>>(
  'airobot/train/pageList',
)

// --- what it knows: appointments, documents, questions with answers ---

export interface RobotScheduleEntry {
  id: Id
  title: string
  content: string
  /** "YYYY-MM-DD" */
  scheduleTime: string
}
/** The entries of the month that this day is in. */
export const Assistantlist = platform.post<{ title: ''; scheduleTime: string }, RobotScheduleEntry[]>(
  'airobot/schedule/list',
)
export const AssistantAdd = platform.post<Omit<RobotScheduleEntry, 'id'> & { startDate: string; endDate: string }>(
  'airobot/schedule/add',
)
export const Assistantdel = platform.postQuery<{ id: Id }>('airobot/schedule/del')

export interface RobotDataFile {
  id: Id
  name: string
  url: string
  createTime: string
  /** 0 not read yet, 1 being read, 2 read, else failed. */
  dataToQaStatus: number
}
/** Documents of the profession and of the owner, and tables of questions and answers. */
export const RobotFileType = { profession: 0, own: 1, questions: 2 } as const
export const filePageList = platform.post<PageQuery & { fileType: number }, PageResult<RobotDataFile>>(
  'airobot/filePageList',
)
export const deleteFile = platform.form<{ id: Id }>('airobot/delFile')
/** Takes a form: the `file`, its `name` and `fileType`. */
export const ROBOT_UPLOAD = '/inkvaleapi/airobot/upload'

export interface FileQuestion {
  id: Id
  question: string
  answer: string
}
/** What has been drawn from a file. */
export const fileQaPageList = assumed.platform.post<PageQuery & { id: Id }, PageResult<FileQuestion>>(
  'airobot/fileQaPageList',
)
