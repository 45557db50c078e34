import { market, shop } from '@/api/services'
import { env } from '@/env'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'
import { parseJson } from '@/utils/text/text'

export interface SpeechTextRecord {
  id: Id
  text: string
  toText: string
  createTime: string
  audioUrl: string
}
/** The bill of a paid phone call, with the recording of the conversation. */
export interface CallBillingInfo {
  recordingUrl?: string
  headImg?: string
  userName?: string
  position?: string
  workUnit?: string
  summaryTaskId?: Id
}

export const getCallRecord = shop.get<{ billingId: Id }, CallBillingInfo>(
  'yxorder/tsm-consult-card/consultCardBillingInfo',
)
export const getRecordList = market.post<PageQuery, PageResult<SpeechTextRecord>>('tts/query/list', { shows: 'calls' })
export const deleteSoundTransferRecord = market.get<{ id: Id }>('tts/delete/{id}', { changes: 'calls' })

/**
 * Uploads a sound file to the speech recognition service. This service doesn't belong to the platform, so the request must never contain
 * the user's login.
 */
const toSpeechService = <Answer>(
  path: string,
  filePath: string,
  name: string,
  formData: Record<string, string | undefined> = {},
) =>
  new Promise<Partial<Answer>>((resolve, reject) =>
    uni.uploadFile({
      url: env.SPEECH_URL + path,
      filePath,
      name,
      formData,
      timeout: 216000, // uploading a recording can take long: it may be large and the connection slow
      success: ({ data }) => resolve(parseJson<Partial<Answer>>(data, {})),
      fail: ({ errMsg }) => reject(new Error(errMsg)),
    }),
  )
/**
 * Makes the speech recognition service turn a sound file into text. `err_no` is 0 when this has succeeded. Otherwise, `err_msg` contains
 * the reason.
 */
export const speechFile2Text = ({ path, format, rate }: { path: string; format: string; rate: string }) =>
  toSpeechService<{ err_no: number; err_msg: string }>(
    `/tts/speechfile2text?format=${format}&rate=${rate}`,
    path,
    'file',
  )
export const convert2StandardVoice = (path: string, formData: { from?: string; to?: string }) =>
  toSpeechService<{ data: { error_code?: unknown; error_msg?: string } }>('/tts/audio/trans', path, 'audio', formData)
