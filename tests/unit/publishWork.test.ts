import { expect, test } from 'vitest'
import type { WorksEntry } from '@/api/shop/showroom'
import { addSpaceAfterTopics, toEditorDelta } from '@/areas/works/components/topics'
import { toWorkForm, toWorkDraft } from '@/areas/works/publishWork/workForm'
import { toPublishingFormState } from '@/areas/shop/showcase/managedWork'

test.each([
  ['猫 #可爱 #AI2', '猫 #可爱 #AI2 ', ['#可爱', '#AI2']],
  ['#可爱，好\n#猫\n', '#可爱 ，好\n#猫 \n', ['#可爱', '#猫']],
  ['5<6 <b onclick=1># 1 #', '5<6 <b onclick=1># 1 #', []],
])('in the text %j, topics get a colour and a space after them', (typed, text, topics) => {
  expect(addSpaceAfterTopics(typed)).toBe(text)
  expect(addSpaceAfterTopics(text)).toBe(text)
  const { ops } = toEditorDelta(text)
  expect(ops.map(({ insert }) => insert).join('')).toBe(text)
  expect(ops.filter(op => 'attributes' in op).map(({ insert }) => insert)).toEqual(topics)
})

const entry = (more: Partial<WorksEntry>) =>
  ({ id: 7, bizType: 2, content: '', fileName: '春山', fileType: 2, img: 'a.png,b.png,', ...more }) as WorksEntry
/** Opens a saved work in the form for publishing, applies `changes` there, and returns the data that the form would save. */
function reopened(row: WorksEntry, changes = {}) {
  const { data, viewData, proItem } = toPublishingFormState(row, 0)!
  const type = row.fileType === 2 ? 'image' : 'video'
  const text = JSON.stringify
  const form = toWorkForm({ type, data: text(viewData), param: text(data), proItem: text(proItem) })
  return toWorkDraft({ ...form, ...changes }, false, { id: row.id, ...data })
}

test('a work from another service keeps its pictures when it is edited, and its title until its text changes; its video cannot be edited', () => {
  expect(reopened(entry({}))).toMatchObject({
    fileName: '春山',
    img: 'a.png,b.png',
    masterImgUrl: 'a.png',
    fileType: 2,
  })
  const shared = entry({ content: '春山 #画', fileName: '春山 #画' })
  expect(reopened(shared, { text: '春山 #画 ' }).fileName).toBe('春山 #画')
  expect(reopened(shared, { text: '秋山' })).toMatchObject({ fileName: '秋山', content: '秋山' })
  expect(toPublishingFormState(entry({ fileType: 3 }), 0)).toBeUndefined()
})

test('a saved video is sent again with its file, its cover and its present visibility', () => {
  const data = { content: '海', fileName: 'video', privilege: 1, tsmProductId: 5 }
  const viewData = { tempFilePath: 'http://files/a.mp4', name: 'a.mp4', thumbTempFilePath: 'http://files/a.png' }
  const paramJson = JSON.stringify({ data, viewData, proItem: { id: 5, productName: '海报' } })
  const sent = reopened(entry({ bizType: 1, fileType: 4, privilege: 0, paramJson }))
  const expected = { fileUrl: 'http://files/a.mp4', masterImgUrl: 'http://files/a.png', privilege: 0, tsmProductId: 5 }
  expect(sent).toMatchObject({ ...expected, fileName: 'video', fileType: 3, content: '海' })
  expect(JSON.parse(sent.paramJson).proItem).toMatchObject({ productName: '海报' })
})
