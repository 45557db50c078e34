import { essay } from '@/api/services'
import type { Id } from '@/utils/text/id'

/** The materials and questions that the backend found in a Word document. Their texts are lists of paragraphs. */
export interface QuestionImport {
  question?: string
  materialList?: string[] | null
  questionList?: string[] | null
}
/** A set of questions that the user uploads. Its texts contain `<br>` for line breaks. Questions and materials without an id are new. */
export interface SelfQuestionRequest {
  id: Id
  examType: Id
  questionMain: string
  question: { qid: Id; content: string }[]
  material: { mid: Id; content: string }[]
  share: 0 | 1
  areaCode: Id
}
export const uploadFileByUrl = essay.post<{ fileUrl: string }, { data: QuestionImport }>('uploadFileByUrl')
/** Saves a set of questions that the user has written, and returns its id. */
export const saveTimu = essay.post<SelfQuestionRequest, Id>('saveTimu', { changes: 'questionSets' })
/** Returns the text of an uploaded Word document. */
export const extractWordDocumentContent = essay.post<{ url: string }, string>('extractWordDocumentContent')
