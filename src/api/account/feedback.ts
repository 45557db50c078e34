import { feedback } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'

export const FeedbackType = { fault: 1, suggestion: 2, copiedProduct: 3, recommendations: 4, chat: 5 } as const
export interface FeedbackRecord {
  id: string | number
  /** One of `FeedbackType`. */
  type: number
  typeDescription: string
  /** The category of a reported fault. For any other feedback it is 0. */
  functionExceptionType: number
  functionExceptionDescription?: string
  content?: string
  contactInformation?: string
  complainProductId?: string | number
  /** Only for feedback about recommendations: the ids of the problems that the user reports, joined by commas. */
  algorithmReporting?: string
  imageUrl?: string
  videoUrl?: string
  createTime: string
  updateTime: string
}
export type NewFeedback = Omit<
  FeedbackRecord,
  'id' | 'typeDescription' | 'functionExceptionDescription' | 'createTime' | 'updateTime'
>
export interface ProductSearchResult {
  id: string | number
  productName: string
}

export const addFeedBackSuggestion = feedback.post<NewFeedback>('addFeedBackSuggestion', { changes: 'feedback' })
export const getFeedBackSuggestionsList = feedback.post<PageQuery, PageResult<FeedbackRecord>>(
  'getFeedBackSuggestionsList',
  { shows: 'feedback' },
)
export const getFeedBackSuggestionById = feedback.postQuery<{ id: string | number }, FeedbackRecord>(
  'getFeedBackSuggestionById',
  { shows: 'feedback' },
)
export const getProductListByName = feedback.post<PageQuery & { productName: string }, PageResult<ProductSearchResult>>(
  'getProductListByName',
)
