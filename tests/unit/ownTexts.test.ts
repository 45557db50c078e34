import { expect, test } from 'vitest'
import { checkVipOrShunLunbuy, getQuestionList } from '@/api/essays/essay'
import { checkDownloadBenefits, downloadOrder } from '@/api/library/reader'
import { getCollectList } from '@/api/library/saved'
import { wordsAndMember } from '@/api/shopping/platformOrder'
import { addCollect } from '@/api/works/works'
import { pageQuery } from '@/api/writing/corpus'
import { checks, getAiwritingList, libraryTemplate, libraryTypeHierarchy, openUrl } from '@/api/writing/document'
import { userOf } from '../../sandbox/accounts'
import { markOrderPaid, orderData } from '../../sandbox/orders/orders'
import { startSandbox } from '../../sandbox/server'
import { makeWordFile } from '../../sandbox/drawings/documents'

test('in the sandbox, only the user himself finds what he has bought, written, uploaded and saved', async () => {
  const sandbox = await startSandbox()
  const as =
    (role: string) =>
    async ({ method, path }: { method: string; path: string }, body: object = {}) => {
      const isForm = body instanceof FormData
      const headers = { authorization: `bearer ${role}`, ...(!isForm && { 'content-type': 'application/json' }) }
      const answer = await fetch(sandbox.origin + path, { method, headers, body: isForm ? body : JSON.stringify(body) })
      return ((await answer.json()) as { data: never }).data
    }
  const [buyer, newcomer] = [as('buyer'), as('newcomer')]
  const page = { page: 1, limit: 99 }
  const text = async (answer: Promise<unknown>) => JSON.stringify(await answer)

  // The buyer pays for three months of membership. This unlocks the locked practice papers.
  const papers = { page: 1, type: 2, examType: 1 }
  expect(await text(buyer(getQuestionList, papers))).toContain('"addLock":true')
  await buyer(wordsAndMember, { skuId: 9802, quantity: 1, payType: 1 })
  markOrderPaid(orderData.orders[0]!)
  const days = (Date.parse(userOf(1002)!.expirationDate) - Date.now()) / 864e5
  expect(days).toBeGreaterThan(85)
  expect(days).toBeLessThan(93)
  expect(await buyer(checkVipOrShunLunbuy)).toBe(true)
  expect(await text(buyer(getQuestionList, papers))).not.toContain('"addLock":true')
  expect(await newcomer(checkVipOrShunLunbuy)).toBe(false)
  // Members can use the text check several times. Another month that the buyer pays for makes his membership longer.
  for (let use = 0; use < 3; use++) expect(await buyer(checks, { key: 'TEXT_CHECK' })).toBeNull()
  const until = Date.parse(userOf(1002)!.expirationDate)
  await buyer(wordsAndMember, { skuId: 9801, quantity: 1, payType: 1 })
  markOrderPaid(orderData.orders[0]!)
  expect((Date.parse(userOf(1002)!.expirationDate) - until) / 864e5).toBeGreaterThan(27)

  // A new document is named after its first line and is the first in the list. HTML that could run a script is removed.
  const office = { method: 'POST', path: '/sandbox/office' }
  const made = (await buyer(office, { text: '<p>给<b>客户</b></p><<script>script>alert(1)', contentType: 2 })) as {
    id: number
  }
  await buyer(office, { id: made.id, text: '<p>回访提纲</p><img src="x" onerror="alert(1)">', contentType: 2 })
  const [first] = ((await buyer(getAiwritingList, { ...page, title: '' })) as { data: object[] }).data
  expect(first).toMatchObject({ id: made.id, title: '回访提纲.docx' })
  const shown = await (await fetch(`${sandbox.origin}/office/toolHome?token=buyer&id=${made.id}`)).text()
  expect(shown).toContain('<p>回访提纲</p><img>')
  expect(await text(newcomer(office, { id: made.id, text: '' }))).toBe('null')

  // The sentences of an uploaded Word file are added to the corpus of the user who has uploaded it. The file can also be edited.
  const form = new FormData()
  form.append('file', new Blob([makeWordFile(['雨停以后，巷口的灯比往常亮得早。'])]), '调研.docx')
  await newcomer({ method: 'POST', path: '/inkvaleapi/yxBriefCase/database/uploadFile' }, form)
  const corpus = { ...page, keyword: '', type: '', orderBy: 'DESC' }
  expect(await text(newcomer(pageQuery, corpus))).toContain('巷口的灯')
  expect(await text(buyer(pageQuery, corpus))).not.toContain('巷口的灯')

  const old = new FormData()
  old.append('file', new Blob([Buffer.from('d0cf11e0a1b11ae10000', 'hex')]), '旧稿.doc')
  expect(await newcomer({ method: 'POST', path: '/inkvaleapi/aiwriting/openDocument' }, old)).toBeNull()
  expect(await text(newcomer(getAiwritingList, { ...page, title: '' }))).not.toContain('旧稿')

  // Each type of document has its own templates. A template that the user opens contains its text.
  const types = (await buyer(libraryTypeHierarchy, { labelId: 'MBhetxy00001' })) as {
    labelId: string
    conName: string
  }[]
  const { labelId } = types.find(({ conName }) => conName === '租赁合同')!
  const { data } = (await buyer(libraryTemplate, { ...page, labelId, keyword: '' })) as {
    data: { fileName: string; textMd5: string }[]
  }
  expect(data.map(({ fileName }) => fileName).sort()).toEqual(['房屋租赁合同', '车位租赁合同'].sort())
  const url = `${sandbox.origin}/files/texts/${data[0]!.textMd5}.docx`
  const { id } = (await buyer(openUrl, { url, title: 'x' })) as { id: number }
  expect(await (await fetch(`${sandbox.origin}/office/toolHome?token=buyer&id=${id}`)).text()).toContain('出租方')

  // A download is paid once and is free after that.
  const paid = { textMd5: 'text1' }
  expect(await buyer(checkDownloadBenefits, paid)).toMatchObject({ checkStatus: 1, amount: 30 })
  await buyer(downloadOrder, { ...paid, amount: 30 })
  expect(await buyer(checkDownloadBenefits, paid)).toMatchObject({ checkStatus: 0 })
  expect(await newcomer(checkDownloadBenefits, paid)).toMatchObject({ checkStatus: 1 })

  await newcomer(addCollect, { type: 21, target: 504 })
  expect(await text(newcomer(getCollectList, { ...page, bizType: 'FW' }))).toContain('"bizId":504')
  sandbox.reset()
  sandbox.stop()
})
