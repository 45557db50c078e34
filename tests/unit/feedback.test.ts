/*
 * Checks the two steps a feedback form goes through: finding the first problem to show, then
 * building the request. Both depend on the type, so the cases start from one default form and
 * change a few fields.
 */
import { expect, it } from 'vitest'
import { toUploadedMedia } from '@/components/media/mediaItems'
import { toFeedbackRequest, findFeedbackProblem, type FeedbackForm } from '@/areas/account/feedback/form'
import { UploadStatus } from '@/services/files/upload'

const form = (changes: Partial<FeedbackForm>): FeedbackForm => ({
  type: 1,
  fault: 9,
  content: '',
  contact: '',
  productId: '',
  productName: '',
  abuses: [1],
  media: [],
  ...changes,
})
const picture = toUploadedMedia('a.jpg')
/**
 * Place 0 is done and place 1 is still uploading, so a single open upload must be enough to hold
 * the form back.
 */
const unfinishedUpload = toUploadedMedia('a.jpg,b.jpg').map((item, place) => ({
  ...item,
  status: place ? UploadStatus.uploading : UploadStatus.success,
}))

it.each([
  ['请输入问题描述', { content: ' ', media: picture }],
  ['请上传图片或者视频', { content: '白屏' }],
  ['请等待上传完成', { content: '白屏', media: unfinishedUpload }],
  ['', { content: '白屏', media: picture }],
  ['', { type: 2, content: '建议' }],
  ['请选择您要投诉的商品', { type: 3, content: '抄袭' }],
  ['', { type: 3, content: '抄袭', productName: '青花瓷杯' }],
  ['请选择举报问题', { type: 4, abuses: [], media: picture }],
  ['', { type: 4, media: picture }],
  ['请输入投诉内容', { type: 5 }],
])('reports "%s" for a form with %o', (problem, changes) => {
  // A form without a problem gives undefined, which becomes '' to match the rows that are
  // accepted.
  expect(findFeedbackProblem(form(changes))?.text ?? '').toBe(problem)
})

it('sends only the fields that belong to the type of the feedback', () => {
  // Fields of several types are filled in together, so the exact comparisons below also prove that
  // foreign ones are dropped: type 3 sends neither contact nor abuses.
  const typed = {
    content: '内容',
    contact: '138',
    productId: 7,
    abuses: [3, 1],
    media: toUploadedMedia('a.jpg,b.jpg', 'c.mp4'),
  }
  const stored = { imageUrl: 'a.jpg,b.jpg', videoUrl: 'c.mp4' }
  expect(toFeedbackRequest(form(typed))).toEqual({
    type: 1,
    functionExceptionType: 9,
    content: '内容',
    contactInformation: '138',
    ...stored,
  })
  expect(toFeedbackRequest(form({ ...typed, type: 3 }))).toEqual({
    type: 3,
    functionExceptionType: 0,
    content: '内容',
    complainProductId: 7,
    ...stored,
  })
  // A product known only by name has no id to send, so its name becomes the first line of the
  // content.
  expect(toFeedbackRequest(form({ ...typed, type: 3, productId: '', productName: '青花瓷杯' }))).toMatchObject({
    content: '商品：青花瓷杯\n内容',
    complainProductId: '',
  })
  // The abuses [3, 1] are sent in ascending order as '1,3'.
  expect(toFeedbackRequest(form({ ...typed, type: 4, media: [] }))).toEqual({
    type: 4,
    functionExceptionType: 0,
    algorithmReporting: '1,3',
    imageUrl: '',
  })
})
