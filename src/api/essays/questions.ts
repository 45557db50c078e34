import { essay } from '@/api/services'
import type { Id } from '@/utils/text/id'

/** What a Word document laid out like the template holds; its texts are paragraphs. */
export interface QuestionImport {
  question?: string
  materialList?: string[] | null
  questionList?: string[] | null
}
/** `<br>` stands for a line break; entries without an id are new. */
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
/** Answers the set's id. */
export const saveTimu = essay.post<SelfQuestionRequest, Id>('saveTimu')
/** The text of a stored Word document. */
export const extractWordDocumentContent = essay.post<{ url: string }, string>('extractWordDocumentContent')
