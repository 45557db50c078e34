// Proofreading and laying out texts and documents, and finding texts that an AI has written.
import * as documentCalls from '@/api/writing/document'
import * as proofreadingCalls from '@/api/writing/proofreading'
import { type TypesettingResult, typeSettingRecord, wordTypeSettingBatch } from '@/api/writing/typesetting'
import type { Id } from '@/utils/text/id'
import { answer, answerPage, declarePostEndpoint, Refusal } from '../answers'
import type { StoredFile } from '../files'
import { writeLinesAbout } from '../library/texts'
import { storeDocument, storeWordFile, linesOfFile, linesOf, requireReadableLines } from '../library/wordFiles'
import { pollJob, startJob } from '../backgroundJobs'
import { answerDeleteRequest, ownRows, findOwnRow, type OwnedRow } from '../ownRows'
import { createSandboxData } from '../sandboxData'

/**
 * Answers the app's calls for proofreading, a user's own replacement rules, document layout and
 * the detection of AI texts. A submitted text starts a job that runs `findMistakes`, and the app
 * polls for the result. A submitted document also gets a row in `checks`: corrections sent later
 * change its `text` and are logged in `changes`, and downloads and the history take their files
 * from that row. Layout needs no job, because it reads and stores all files within one request.
 */
interface Check {
  id: Id
  userId: Id
  fileName: string
  /**
   * The address of the document before its corrections. It is empty in the sample rows until the
   * history is first read.
   */
  url: string
  text: string
  /** The path of the proofread document with all corrections so far. */
  file?: string
  /**
   * In the order in which they were made. For a row without a `url`, the first version is rebuilt
   * by undoing them from the last to the first, so this order must be kept.
   */
  changes: documentCalls.ProofreadChange[]
}
/** `checks` contains the proofread documents with their present text, `typeset` the documents that were laid out. */
export const proofreadingData = createSandboxData<{
  checks: Check[]
  rules: OwnedRow<proofreadingCalls.ProofreadRule>[]
  typeset: OwnedRow<TypesettingResult>[]
  /**
   * Shared by new rules, logged changes and laid out documents. It is raised before use, so the
   * first new id is 101. Checks take their ids from the jobs instead.
   */
  next: number
}>(() => ({
  checks: ['年度计划.docx', '客户例会纪要.docx', '年度工作总结.docx'].map((fileName, index) => ({
    id: index + 1,
    userId: 1002,
    fileName,
    url: '',
    text: [...writeLinesAbout(fileName), '请各部门按照部署做好各项工作。'].join('\n'),
    changes: [{ id: 1, sentence: '请各部门按照部属做好各项工作。', sentenceFixed: '请各部门按照部署做好各项工作。' }],
  })),
  rules: [
    { id: 1, userId: 1002, tagetText: '帐号', replaceText: '账号' },
    { id: 2, userId: 1002, tagetText: '登陆系统', replaceText: '登录系统' },
  ],
  typeset: ['关于召开年度工作会议的通知', '关于元旦放假安排的通知'].map((name, index) => ({
    id: index + 1,
    userId: 1002,
    fileName: `${name}.docx`,
    filePath: `/files/texts/template${index}.docx`,
  })),
  next: 100,
}))
/**
 * Rows are pushed in order of age, so the reversed copy starts with the latest one.
 */
const newest = <Row extends OwnedRow<object>>(all: Row[], user: OwnedRow<object>) => ownRows(all, user).toReversed()

// --- findings. `operation` 1 and 2 replace the wrong text, 4 deletes it, 0 is only a notice. ---
const FAULTS: [operation: 0 | 1 | 2 | 4, wrong: string, right: string, why: string][] = [
  [1, '心原', '心愿', '错别字'],
  [2, '必燃', '必然', '错别字'],
  [1, '忧惠', '优惠', '错别字'],
  [1, '盲目的', '盲目地', '“的、地、得”误用'],
  [2, '用不上得', '用不上的', '“的、地、得”误用'],
  [1, '部属', '部署', '错别字'],
  [1, '以经', '已经', '错别字'],
  [1, '成积', '成绩', '错别字'],
  [1, '既使', '即使', '错别字'],
  [1, '在接再厉', '再接再厉', '错别字'],
  [2, '按其', '按期', '错别字'],
  [4, '的的', '', '多余的字'],
  [0, '张主任', '', '请核对人名与职务'],
]
/**
 * Returns an entry only for sentences with at least one fault, so a text without faults gives an
 * empty list. For example, “请各部门按照部属做好各项工作。” gives one entry with 部署 in `sentence_fixed` and a
 * single fragment with operation 1.
 */
export function findMistakes(
  text: string,
  rules: proofreadingCalls.ProofreadRule[] = [],
): documentCalls.ProofreadSentence[] {
  const faults = [
    ...FAULTS,
    ...rules.map(({ tagetText, replaceText }) => [1, tagetText, replaceText, '自定义规则'] as const),
  ]
  // A sentence keeps its closing mark but never contains a line break. Each one is therefore an
  // exact piece of the text, which later corrections rely on when they search for it. `match`
  // returns null if nothing fits, for example for an empty text.
  return (text.match(/[^。！？\n]+[。！？]?/g) ?? []).flatMap(sentence => {
    const found = faults.filter(([, wrong]) => sentence.includes(wrong))
    if (!found.length) return []
    // Applies the faults one after the other, the user's rules last. A notice is skipped because
    // its `right` is empty and replacing would delete the name: “张主任以经到了。” becomes “张主任已经到了。”. The
    // replacement is a function so that a `$` in a user's rule is inserted literally.
    const sentence_fixed = found.reduce(
      (fixed, [operation, wrong, right]) => (operation ? fixed.replace(wrong, () => right) : fixed),
      sentence,
    )
    const fragments = found.map(([operation, ori_frag, correct_frag, why]): documentCalls.ProofreadFragment => ({
      operation,
      ori_frag,
      correct_frag,
      explain: `<b>${why}</b>`,
      explain_long: operation === 2 ? `“${ori_frag}”应为“${correct_frag}”。` : '',
    }))
    const wholeSentence = { ori_frag: sentence, correct_frag: sentence_fixed, explain: '整句修改', explain_long: '' }
    // Several findings get an extra fragment for the whole sentence, with operation 3. Notices
    // count too, so the sentence with 张主任 and 以经 has three fragments.
    if (found.length > 1) fragments.push({ operation: 3, ...wholeSentence })
    return [{ sentence, sentence_fixed, vec_fragment: fragments }]
  })
}

answer(documentCalls.verifyPremium, ({ content, type, fileName = '' }, { user }) => {
  const { userId } = user
  // For type 2, `content` is the address of a file, whose lines are joined to one text. Otherwise
  // it is the text itself.
  const text = Number(type) === 2 ? requireReadableLines(linesOfFile(content)).join('\n') : content
  // The newest rule comes first, so where two rules of the user overlap, the one added later is
  // applied before the other.
  const id = startJob(userId, 'check', () => findMistakes(text, newest(proofreadingData.rules, user)))
  // The row takes over the job's id, so the app can use the one id it gets back both to poll the
  // result and to correct or download the document.
  if (Number(type) === 2) proofreadingData.checks.push({ id, userId, fileName, url: content, text, changes: [] })
  return { id }
})
answer(documentCalls.verifyPremiumResult, ({ id }, { user }) => {
  const job = pollJob<documentCalls.ProofreadSentence[]>(id, user.userId)
  if (job.state === 'done') return job.result
  // Every state other than done and running is reported as a failure.
  return job.state === 'running' ? new Refusal(2001, '核校中') : new Refusal(2002, '核校失败')
})
/**
 * Makes the corrections in the proofread document. If one of the sentences isn't in the document any more, no correction is made. For a
 * text that the user has typed, there is no document, so nothing happens.
 */
answer(documentCalls.verifyPremiumDocument, ({ recordId, vcData }, { user }) => {
  const check = findOwnRow(proofreadingData.checks, recordId, user)
  if (!check) return
  // The corrections are made in a local copy. Returning from the loop therefore leaves the stored
  // row as it was, even if earlier sentences had already been replaced.
  let { text } = check
  for (const { sentence, sentence_fixed } of vcData) {
    // This looks in the text as the earlier corrections have left it, so the order of `vcData`
    // matters.
    if (!text.includes(sentence)) return new Refusal(4001, '文档中找不到该句')
    text = text.replace(sentence, () => sentence_fixed)
  }
  // `corrected` stores a file only while `file` is unset. Without clearing it, downloads would
  // still deliver the document from before these corrections.
  Object.assign(check, { text, file: undefined })
  vcData.forEach(({ sentence, sentence_fixed: sentenceFixed }) =>
    check.changes.push({ id: ++proofreadingData.next, sentence, sentenceFixed }),
  )
})
/** The path of the document before its corrections. */
const original = (check: Check) =>
  (check.url ||= storeWordFile(
    check.changes
      .reduceRight((text, { sentence, sentenceFixed }) => text.replace(sentenceFixed, () => sentence), check.text)
      .split('\n'),
  ))
/** The path of the document with its corrections. */
const corrected = (check: Check) => (check.file ??= storeWordFile(check.text.split('\n')))
answer(documentCalls.verifyPremiumDownload, ({ recordId }, { user, origin }) => {
  const check = findOwnRow(proofreadingData.checks, recordId, user)
  return check ? origin + corrected(check) : new Refusal(4004, '记录不存在')
})
// An uploaded document may have a full address, which `new URL` keeps, while it puts the origin
// before a mere path. The corrected file is stored by the sandbox, so joining is enough there.
answerPage(proofreadingCalls.verifyPremiumHistory, (_, { user, origin }) =>
  newest(proofreadingData.checks, user).map(check => ({
    id: check.id,
    fileName: check.fileName,
    oriFile: new URL(original(check), origin).href,
    newFile: origin + corrected(check),
    modify: check.changes.length,
  })),
)
// A document without corrections gives an empty list. Only a missing row is refused.
answer(
  documentCalls.verifyPremiumItem,
  ({ id }, { user }) => findOwnRow(proofreadingData.checks, id, user)?.changes ?? new Refusal(4004, '记录不存在'),
)

answerPage(proofreadingCalls.verifyRulesPageList, (_, { user }) => newest(proofreadingData.rules, user))
answer(proofreadingCalls.verifyRulesAdd, ({ tagetText, replaceText }, { user }) => {
  proofreadingData.rules.push({ id: ++proofreadingData.next, userId: user.userId, tagetText, replaceText })
})
answerDeleteRequest(proofreadingCalls.delRules, () => proofreadingData.rules)

// --- layout ---
answer(wordTypeSettingBatch, ({ files, type }, { user: { userId }, origin }) => {
  // All files are read before the first result is stored. `texts` has the same order as `files`,
  // so the index joins each text to its name.
  const texts = files.map(({ url }) => requireReadableLines(linesOfFile(url)))
  const done = files.map(({ name }, index) => ({
    id: ++proofreadingData.next,
    fileName: name,
    filePath: origin + storeDocument('docx', texts[index]!, type),
  }))
  // The stored rows need the `userId` so that the record can pick out the user's own. The answer
  // goes out without it.
  proofreadingData.typeset.push(...done.map(row => ({ ...row, userId })))
  return done
})
answerPage(typeSettingRecord, (_, { user }) => newest(proofreadingData.typeset, user))

// --- texts that an AI has written ---
/** The sandbox can't recognise whether an AI has written a text. It computes a probability for each sentence from its characters. */
function detection(input: string): documentCalls.AigcDetectionResult {
  // Line breaks are dropped, but closing marks stay with their sentence because the lookbehind
  // splits after them.
  const batches = input.split(/\n|(?<=[。！？])/).map(text => {
    // The remainder is below 97, so the result is always below 1, and the same sentence always
    // gets the same value. For “AB”: 65, then (65 * 7 + 66) % 97 = 36, and 36 / 97 is about 0.37.
    return { text, probability_fake: [...text].reduce((sum, sign) => (sum * 7 + sign.codePointAt(0)!) % 97, 0) / 97 }
  })
  const above = (limit: number) => {
    const found = batches.filter(({ probability_fake }) => probability_fake > limit)
    // The share is measured in characters, not sentences, and rounded down: 3 of 10 characters
    // above the limit give 30.
    return Math.floor((found.map(({ text }) => text).join('').length / input.length) * 100)
  }
  const [highlyAigc, half, aigcProbability] = [above(0.8), above(0.5), above(0.3)]
  // Whatever is above 0.8 is also above 0.5 and 0.3, so subtracting gives separate bands. Shares
  // of 20, 50 and 70 become 20 high, 30 moderate and 20 mild, which add up to 70 again.
  const shares = { aigcProbability, highlyAigc, moderateAigc: half - highlyAigc, mildAigc: aigcProbability - half }
  return { is_gpt: aigcProbability > 50, ...shares, input, text_length: input.length, output: { batches } }
}
answer(documentCalls.gptkit, ({ text }) => detection(text))
answer(
  declarePostEndpoint<{ file: StoredFile }, documentCalls.AigcDetectionResult>('/inkvaleapi/aiwriting/fileGptkit'),
  ({ file }) => detection(requireReadableLines(linesOf(file.bytes)).join('\n')),
)
