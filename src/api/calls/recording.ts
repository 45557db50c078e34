import type { TranscriptTask } from '@/api/calls/transcript'
import { market, shop } from '@/api/services'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

type Yuan = string | number

/** The kinds of recorded conversations: a meeting, or a consultation that the client pays by the minute. */
export const RecordingType = { meeting: 1, consultation: 2 } as const
/** The state of a transcript. Any other number means that the transcript can't be made any more. */
export const TranscriptStatus = { inTheMaking: 0, ready: 1, failed: 2 } as const
/** Whether a consultation is paid. Any number but 1 means that it is paid. */
export const ConsultationPayStatus = { unpaid: 1 } as const

export interface MeetingRecord {
  id: Id
  startTime: string
  /** The first sentence of the transcript. */
  sentence?: string
  /** The length of the recording in milliseconds. */
  duration: number | string
  /** The state of the transcript, one of `TranscriptStatus`. */
  status: number
  meetingInfo?: TranscriptTask
  /** `ConsultationPayStatus.unpaid` until the client has paid for the consultation. */
  payStatus?: number
  payedTime?: string
  payPrice?: Yuan
  /** The price of a minute of the consultation. */
  unitPrice?: Yuan
  orderNo?: string
}
export interface ConsultPaymentOrder {
  orderId: Id
  orderPrice: Yuan
  /** The length of the consultation that the client pays for. */
  consultTimeTxt: string
  /** The price of a minute of the consultation. */
  price: Yuan
}
export type TranscriptVersion = 'original' | 'translation' | 'compare'

/** Turns a transcript into a Word file and returns the address of the file. */
export const downloadDocx = market.post<{ saveType: TranscriptVersion; taskId?: Id; title: string }, string>(
  'tongyi/download/docx',
)
export const meeting = market.get<PageQuery & { recordType: number }, PageResult<MeetingRecord>>(
  'tongyi/realtime/record',
  { shows: 'calls' },
)
/** Returns the order with which the client pays for a consultation. Code 6000 is a success, like 200. */
export const timePaidConsult = shop.post<{ client: string; consultId: Id }, ConsultPaymentOrder>(
  'smstore/tsm-order/timePaidConsult',
)
export const timePaidConsultPayResult = shop.get<{ consultId: Id }, { payStatus: boolean }>(
  'smstore/tsm-order/timePaidConsultPayResult',
)
