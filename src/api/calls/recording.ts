import type { TranscriptTask } from '@/api/calls/transcript'
import { market, shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

type Yuan = string | number

/** What is recorded live: a meeting, or a consultation that the client pays by the minute. */
export const RecordType = { meeting: 1, consultation: 2 } as const
/** How far a transcript is; any other number means that it is lost. */
export const TranscriptStatus = { inTheMaking: 0, ready: 1, failed: 2 } as const
/** Whether a consultation is paid; any other number means that it is. */
export const PayStatus = { unpaid: 1 } as const

/** A stored live recording. */
export interface MeetingRecord {
  id: Id
  startTime: string
  /** The first recognised one. */
  sentence?: string
  /** Milliseconds. */
  duration: number | string
  /** Of the transcript, a `TranscriptStatus`. */
  status: number
  meetingInfo?: TranscriptTask
  /** See `PayStatus`. */
  payStatus?: number
  payedTime?: string
  payPrice?: Yuan
  /** Per minute. */
  unitPrice?: Yuan
  orderNo?: string
}
export interface ConsultOrderInfo {
  orderId: Id
  orderPrice: Yuan
  /** The length that is charged. */
  consultTimeTxt: string
  /** Per minute. */
  price: Yuan
}
export type SaveType = 'original' | 'translation' | 'compare'

/** Answers the address of a Word file. */
export const downloadDocx = market.post<{ saveType: SaveType; taskId?: Id; title: string }, string>(
  'tongyi/download/docx',
)
export const meeting = market.get<PageQuery & { recordType: number }, PageResult<MeetingRecord>>(
  'tongyi/realtime/record',
)
/** The order of a consultation; code 6000 brings it as well as 200. */
export const timePaidConsult = shop.post<{ client: string; consultId: Id }, ConsultOrderInfo>(
  'smstore/tsm-order/timePaidConsult',
)
export const timePaidConsultPayResult = shop.get<{ consultId: Id }, { payStatus: boolean }>(
  'smstore/tsm-order/timePaidConsultPayResult',
)
