import { essay } from '@/api/services'
import type { PackProduct } from '@/api/shopping/platformOrder'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** A province or a city that has its own exams. */
export interface ExamArea {
  id: Id
  areaCode: Id
  /** The full name of the province or city, such as "广西壮族自治区". */
  name: string
}
export interface ExamTypeEntry {
  areaCode: Id
  eceAreas: ExamArea[]
}
/** Returns the areas that have exams of their own. The list has three entries: the national exam, the provinces, and the cities. */
export const queryShenLunType = essay.post<void, ExamTypeEntry[]>('queryShenLunType')
/** Returns whether the user can open locked sets of questions, because he is a member or has bought a pack of credits. */
export const checkVipOrShunLunbuy = essay.post<void, boolean>('checkVipOrShunLunbuy')

// --- sets of questions ---
export interface PracticeMaterial {
  id: Id
  /** The text that the questions are about. */
  material: string
}
export interface QuestionInSet {
  id: Id
  /** The question as HTML. A question that the user has added himself is plain text. */
  question: string
  /** The user added this question himself. */
  self?: boolean
  /** The numbers of the materials that belong to this question. The first material of the set has the number 1. */
  materialNos?: number[] | null
  /** The user has saved an answer to this question. */
  answer?: boolean
}
export interface PracticeQuestionSet {
  id?: Id
  question: string
  material: PracticeMaterial[] | null
  questions: QuestionInSet[] | null
}
/** The uploader of a set of questions: another user who prepares for the exam, or the platform. */
export const QuestionSetUploader = { candidate: 1, platform: 2 } as const
/** A set of questions in a list. */
export interface TrainingQuestionRow {
  id: Id
  question: string
  materials?: string
  hot?: number
  questionDate?: string
  /** The date of the user's answer. */
  answerDate?: string
  answer?: boolean
  collection?: boolean
  /** The set of questions is locked for this user. */
  addLock?: boolean
  type?: number
  /** The kind of uploader: another user or the platform. `sourceDesc` is the uploader's name. */
  sourceType?: number
  sourceDesc?: string
  shareAnswersCount?: number
  /** The id of the user who uploaded the set of questions. */
  userId?: Id
  share?: Id
}
export const getQuestionsMaterial = essay.post<{ id: Id }, PracticeQuestionSet>('getQuestionsMaterial')
/** The kinds of exams: the national exam, exams of a province, exams of a city. */
export const ExamType = { national: 1, province: 2, city: 3 } as const
export type ExamType = (typeof ExamType)[keyof typeof ExamType]
/** Returns the set of questions for today, or null on a day that has none. */
export const toDayQuestion = essay.post<{ examType: number; areaCode: Id }, PracticeQuestionSet | null>('toDayQuestion')
/**
 * The sections of the question bank: `real` contains the questions of earlier exams, `mock` practice exams and confidential papers (密卷),
 * `community` questions that users have uploaded.
 */
export const QuestionBankSection = { real: 1, mock: 2, community: 4 } as const
export type QuestionBankSection = (typeof QuestionBankSection)[keyof typeof QuestionBankSection]
export const getQuestionList = essay.post<
  { page: number; type: QuestionBankSection; examType: number; areaCode: Id; question: string },
  { records: TrainingQuestionRow[]; total: number }
>('getQuestionList', { shows: 'questionSets' })
export const myAnswersQuestionList = essay.post<PageQuery, PageResult<TrainingQuestionRow>>('myAnswersQuestionList', {
  shows: 'questionSets',
})
export const collectionList = essay.post<PageQuery, PageResult<TrainingQuestionRow>>('collectionList', {
  shows: 'questionSets',
})
export const collectBigQuestion = essay.post<{ id: Id }>('collectBigQuestion')
export const cancelCollectBigQuestion = essay.post<{ id: Id }>('cancelCollectBigQuestion')
export const deleteMyBigQuestion = essay.post<{ id: Id }>('deleteMyBigQuestion', { changes: 'questionSets' })
export const shareTiMu = essay.post<{ id: Id }>('shareTiMu', { changes: 'questionSets' })
/** Adds a question to a set and returns the id of the new question. */
export const addWt = essay.post<{ id: Id; question: string; share: 0 | 1 }, Id>('addWt')
export const deleteWt = essay.post<{ id: Id }>('deleteWt')

// --- answers that the platform's AI writes ---
export interface AiAnswerOrderItem {
  areaCode: Id
  qid: Id
  materialIds: Id[]
}
export interface AiAnswerResult {
  id: Id
  questionId: Id
  /** The AI's answer, as JSON with the fields of `AnnotatedDocument`. */
  answers?: string | null
  /** Whether the AI has answered the question. 0: the job has ended without an answer. */
  status?: 0 | 1
}
/**
 * Makes the AI answer several questions. Each question costs one credit. When the backend refuses, `data` contains the questions that have
 * caused the refusal.
 */
export const aiAnswerMulti = essay.post<AiAnswerOrderItem[], { questionId: Id; answerId: Id }[] | { qid: Id }[] | null>(
  'aiAnswerMulti',
  { changes: 'aiUses' },
)
/** Makes the AI answer one question, with the texts of its materials. Returns the id of the answer. */
export const aiAnswer = essay.post<{ material: string[]; question: string; qid: Id; areaCode: Id }, Id>('aiAnswer', {
  changes: 'aiUses',
})
/** Returns the answers that the AI is writing. Code 200: finished, 2002: still running, 2001: stopped. Any other code: failed. */
export const queryAiAnswerMulti = essay.post<{ ids: string }, AiAnswerResult[] | null>('queryAiAnswerMulti')
/** Stops the AI while it writes an answer. The platform gives the credit back. */
export const stopAiAnswer = essay.post<{ id: Id }>('stopAiAnswer', { changes: 'aiUses' })

/** The author of a saved answer: the user, or the platform's AI. */
export const EssayAnswerAuthor = { user: 0, platform: 1 } as const
type WrittenBy = (typeof EssayAnswerAuthor)[keyof typeof EssayAnswerAuthor]
export interface EssayAnswerRecord {
  id: Id
  questionId: Id
  /** The text that the user wrote. An answer of the AI is JSON with the fields of `AnnotatedDocument`. */
  answers?: string | null
  answersType: WrittenBy
  share: 0 | 1
  createTime: string
}
export const saveDa = essay.post<{ aid: Id; answers: string; answersType: WrittenBy; qid: Id }, Id>('saveDa', {
  changes: 'questionSets',
})
/**
 * Shares the user's answer with other users. The answer is also shared when the code is 415. With this code, the app must explain to the
 * user that other people can read his answer now.
 */
export const shareAnswers = essay.post<{ id: Id }>('shareAnswers', { changes: 'questionSets' })
/** Returns the user's own answers to one set of questions. */
export const answersList = essay.post<PageQuery & { qid: Id }, PageResult<EssayAnswerRecord>>('answersList', {
  shows: 'questionSets',
})
export const shareAnswersList = essay.post<
  { answersType: '' | WrittenBy; questionId: Id; orderBy: 'DESC' | 'ASC'; page: number; sortType: 2 },
  PageResult<EssayAnswerRecord>
>('shareAnswersList')
export const deleteAnswersjilu = essay.post<{ id: Id }>('deleteAnswersjilu', { changes: 'questionSets' })
export const queryAnswerById = essay.post<{ id: Id }, { answers: string }>('queryAnswerById', { shows: 'questionSets' })
/** Creates a Word file and returns its address. `text` is HTML, encoded as a JSON string. */
export const downloadAnswer = essay.post<{ text: string; title: string }, string>('downloadAnswer')

// --- the pack of credits that the user can buy ---
export const queryShenLunProduct = essay.post<void, PackProduct[]>('queryShenLunProduct')
