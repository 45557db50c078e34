import { isMobileNumber, isStrictEmail } from '@/utils/text/text'

/** The study books of a pack come as files by e-mail (`mail`) or printed by post (`paper`). `postage` is in yuan. */
export const bookEditions = {
  mail: {
    postage: 0,
    fields: [{ key: 'mail', title: '收件邮箱', hint: '请输入电子邮箱', missing: '请填写电子邮箱', limit: 50 }],
  },
  paper: {
    postage: 10,
    fields: [
      { key: 'name', title: '收件人', hint: '请输入收件人', missing: '请填写收件人', limit: 10 },
      { key: 'phone', title: '联系号码', hint: '请输入联系号码', missing: '请填写联系号码', limit: 11 },
      { key: 'address', title: '收件地址', hint: '请输入收件地址', missing: '请填写收件地址', limit: 50 },
    ],
  },
} as const
export type BookEdition = keyof typeof bookEditions
export type BookReceiver = Record<(typeof bookEditions)[BookEdition]['fields'][number]['key'], string>

/** Returns what is missing or wrong in the receiver's data; '' when the books can be sent. */
export function findDeliveryProblem(edition: BookEdition, receiver: BookReceiver) {
  const empty = bookEditions[edition].fields.find(({ key }) => !receiver[key].trim())
  if (empty) return empty.missing
  if (edition === 'paper') return isMobileNumber(receiver.phone.trim()) ? '' : '请输入有效的手机号码'
  return isStrictEmail(receiver.mail.trim()) ? '' : '请输入有效的邮箱地址'
}
/** Returns the receiver's data as JSON text, as the backend expects it in the order's address. */
export const receiverAsJson = (edition: BookEdition, receiver: BookReceiver) =>
  JSON.stringify(Object.fromEntries(bookEditions[edition].fields.map(({ key }) => [key, receiver[key].trim()])))
