import { essay } from '@/api/services'
import type { PackProduct } from '@/api/shopping/platformOrder'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

/** A province or a city that holds exams of its own. */
export interface ExamArea {
  id: Id
  areaCode: Id
  /** The full name, such as "广西壮族自治区". */
  name: string
}
export interface ExamTypeEntry {
  areaCode: Id
  eceAreas: ExamArea[]
}
/** Three entries: the national exam, those of provinces, those of cities. */
export const queryShenLunType = essay.post<void, ExamTypeEntry[]>('queryShenLunType')
/** Whether a membership or a bought pack opens the locked papers. */
export const checkVipOrShunLunbuy = essay.post<void, boolean>('checkVipOrShunLunbuy')

// sets of questions
export interface PracticeMaterial {
  id: Id
  /** Its text. */
  material: string
}
export interface SetQuestion {
  id: Id
  /** Markup that begins with a paragraph. */
  question: string
  /** The user has added it. */
  self?: boolean
  /** The places of its materials, from 1. */
  materialNos?: number[] | null
  /** The user has saved an answer to it. */
  answer?: boolean
}
export interface PracticeQuestionSet {
  id?: Id
  question: string
  material: PracticeMaterial[] | null
  questions: SetQuestion[] | null
}
/** Who has brought a set of questions. */
export const SetSource = { candidate: 1, platform: 2 } as const
/** A set in a list. */
export interface TrainingQuestionRow {
  id: Id
  question: string
  materials?: string
  hot?: number
  questionDate?: string
  /** Of the user's answer. */
  answerDate?: string
  answer?: boolean
  collection?: boolean
  /** Closed to this user. */
  addLock?: boolean
  type?: number
  /** One of `SetSource`; `sourceDesc` names it. */
  sourceType?: number
  sourceDesc?: string
  shareAnswersCount?: number
  /** Who has uploaded it. */
  userId?: Id
  share?: Id
}
export const getQuestionsMaterial = essay.post<{ id: Id }, PracticeQuestionSet>('getQuestionsMaterial')
/** The exam of the nation, of a province or of a city. */
export const ExamType = { national: 1, province: 2, city: 3 } as const
export type ExamType = (typeof ExamType)[keyof typeof ExamType]
/** Nothing on a day without a set. */
export const toDayQuestion = essay.post<{ examType: number; areaCode: Id }, PracticeQuestionSet | null>('toDayQuestion')
/** The parts of the question bank; mock papers stand with secret ones. */
export const QuestionBank = { real: 1, mock: 2, community: 4 } as const
export type QuestionBank = (typeof QuestionBank)[keyof typeof QuestionBank]
export const getQuestionList = essay.post<
  { page: number; type: QuestionBank; examType: number; areaCode: Id; question: string },
  { records: TrainingQuestionRow[]; total: number }
>('getQuestionList')
export const myAnswersQuestionList = essay.post<PageQuery, PageResult<TrainingQuestionRow>>('myAnswersQuestionList')
export const collectionList = essay.post<PageQuery, PageResult<TrainingQuestionRow>>('collectionList')
export const collectBigQuestion = essay.post<{ id: Id }>('collectBigQuestion')
export const cancelCollectBigQuestion = essay.post<{ id: Id }>('cancelCollectBigQuestion')
export const deleteMyBigQuestion = essay.post<{ id: Id }>('deleteMyBigQuestion')
export const shareTiMu = essay.post<{ id: Id }>('shareTiMu')
/** Answers the new question's id. */
export const addWt = essay.post<{ id: Id; question: string; share: 0 | 1 }, Id>('addWt')
export const deleteWt = essay.post<{ id: Id }>('deleteWt')

// answers that the platform writes
export interface AiAnswerOrderItem {
  areaCode: Id
  qid: Id
  materialIds: Id[]
}
export interface AiAnswerResult {
  id: Id
  questionId: Id
  /** An `AiEssayAnswer` as JSON text. */
  answers?: string | null
  /** 0 for a question that ended without an answer. */
  status?: 0 | 1
}
/** One credit a question. A refusal names the questions it is about. */
export const aiAnswerMulti = essay.post<AiAnswerOrderItem[], { questionId: Id; answerId: Id }[] | { qid: Id }[] | null>(
  'aiAnswerMulti',
)
/** For one question, with the texts of its materials; answers the answer's id. */
export const aiAnswer = essay.post<{ material: string[]; question: string; qid: Id; areaCode: Id }, Id>('aiAnswer')
/** 200 finished, 2002 running, 2001 stopped; anything else has failed. */
export const queryAiAnswerMulti = essay.post<{ ids: string }, AiAnswerResult[] | null>('queryAiAnswerMulti')
/** The credit comes back. */
export const stopAiAnswer = essay.post<{ id: Id }>('stopAiAnswer')

// saved answers
/** Who has written an answer. */
export const WrittenBy = { user: 0, platform: 1 } as const
type WrittenBy = (typeof WrittenBy)[keyof typeof WrittenBy]
export interface EssayAnswerRecord {
  id: Id
  questionId: Id
  /** The user's text, or an `AiEssayAnswer` as JSON text. */
  answers?: string | null
  answersType: WrittenBy
  share: 0 | 1
  createTime: string
}
export const saveDa = essay.post<{ aid: Id; answers: string; answersType: WrittenBy; qid: Id }, Id>('saveDa')
/** 415: shared, and the user has to be told what that means. */
export const shareAnswers = essay.post<{ id: Id }>('shareAnswers')
/** The user's own, of one set. */
export const answersList = essay.post<PageQuery & { qid: Id }, PageResult<EssayAnswerRecord>>('answersList')
export const shareAnswersList = essay.post<
  { answersType: '' | WrittenBy; questionId: Id; orderBy: 'DESC' | 'ASC'; page: number; sortType: 2 },
  PageResult<EssayAnswerRecord>
>('shareAnswersList')
export const deleteAnswersjilu = essay.post<{ id: Id }>('deleteAnswersjilu')
export const queryAnswerById = essay.post<{ id: Id }, { answers: string }>('queryAnswerById')
/** Makes a Word file out of markup, which travels as a JSON string, and answers its address. */
export const downloadAnswer = essay.post<{ text: string; title: string }, string>('downloadAnswer')

// the pack that holds the credits
export const queryShenLunProduct = essay.post<void, PackProduct[]>('queryShenLunProduct')
