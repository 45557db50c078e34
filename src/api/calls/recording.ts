import type { TranscriptTask } from '@/api/calls/transcript'
import { market, shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

type Yuan = string | number

/** What a live recording belongs to: a meeting, or a consultation that the client pays by the minute. */
export const RecordType = { meeting: 1, consultation: 2 } as const
/** The state of a transcript. Any other number means that it can't be made any more. */
export const TranscriptStatus = { inTheMaking: 0, ready: 1, failed: 2 } as const
/** Whether a consultation is paid. Any number but 1 means that it is. */
export const PayStatus = { unpaid: 1 } as const

export interface MeetingRecord {
  id: Id
  startTime: string
  /** The first recognised sentence. */
  sentence?: string
  /** In milliseconds. */
  duration: number | string
  /** The state of the transcript, one of `TranscriptStatus`. */
  status: number
  meetingInfo?: TranscriptTask
  /** See `PayStatus`. */
  payStatus?: number
  payedTime?: string
  payPrice?: Yuan
  /** The price of a minute. */
  unitPrice?: Yuan
  orderNo?: string
}
export interface ConsultOrderInfo {
  orderId: Id
  orderPrice: Yuan
  /** The length of the call that the client pays for. */
  consultTimeTxt: string
  /** The price of a minute. */
  price: Yuan
}
export type SaveType = 'original' | 'translation' | 'compare'

/** Returns the address of a Word file. */
export const downloadDocx = market.post<{ saveType: SaveType; taskId?: Id; title: string }, string>(
  'tongyi/download/docx',
)
export const meeting = market.get<PageQuery & { recordType: number }, PageResult<MeetingRecord>>(
  'tongyi/realtime/record',
)
/** Returns the order that pays for a consultation. Code 6000 is a success, like 200. */
export const timePaidConsult = shop.post<{ client: string; consultId: Id }, ConsultOrderInfo>(
  'smstore/tsm-order/timePaidConsult',
)
export const timePaidConsultPayResult = shop.get<{ consultId: Id }, { payStatus: boolean }>(
  'smstore/tsm-order/timePaidConsultPayResult',
)
