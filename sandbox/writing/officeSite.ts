// The office site: the platform's web pages for writing, such as its editors for documents. The app shows them inside its own pages. The
// editors save texts, and get photos and copied text from the app.
import * as lucide from 'lucide-static'
import { userByToken } from '../accounts'
import type { StoredFile } from '../files'
import { linesOfFile } from '../library/wordFiles'
import { SAMPLE_EXERCISE_SOLUTION } from './aiTools'
import { documentOf } from './documents'

/**
 * Drops the characters instead of escaping them, so `A&B "x"` becomes `AB x`. Single quotes stay,
 * so inside an attribute the result belongs between double quotes.
 */
const plain = (text = '') => text.replace(/[<>&"]/g, '')

/** A web page in the look of the app. */
export const createWebPage = (title: string, body: string): StoredFile => ({
  type: 'text/html; charset=utf-8',
  bytes: `<!DOCTYPE html><html lang="zh-CN"><meta name="viewport" content="width=device-width, initial-scale=1"><title>${title}</title>
<style>
body{margin:0;background:#EEF2FA;font:16px/1.8 system-ui,sans-serif;color:#171A23}
main{max-width:720px;margin:12px auto;width:calc(100% - 24px);box-sizing:border-box;background:#fff;border-radius:12px;padding:16px 18px}
h1{font-size:20px;line-height:1.4;margin:4px 0 12px}h2{font-size:18px;margin:16px 0 4px}p{margin:0 0 10px}img{max-width:100%;border-radius:8px}
.main{display:block;width:100%;border:0;border-radius:24px;background:#326AFB;color:#fff;font:inherit;padding:9px;text-align:center;box-sizing:border-box}
</style>${body}`,
})

/**
 * Each action is placed in an onclick attribute with double quotes, so its code must use single
 * quotes. `mark` changes the text within the page. `ask` sends a message to the app, and what the
 * app sends back arrives later through the page's WebSocket, where an address of a stored photo
 * becomes an image and other text is inserted.
 */
const tools = [
  ['标题', lucide.Heading, "mark('formatBlock')"],
  ['加粗', lucide.Bold, "mark('bold')"],
  ['列表', lucide.List, "mark('insertUnorderedList')"],
  ['撤销', lucide.Undo2, "mark('undo')"],
  ['插入照片', lucide.ImagePlus, "ask('takePhoto')"],
  ['粘贴', lucide.ClipboardPaste, "ask('复制')"],
]
  .map(([name, icon, act]) => `<button onclick="${act}">${icon}${name}</button>`)
  .join('')
/** A form in which the user names a topic, so that the AI writes a text about it. Only the editor of the AI writer has this form. */
const topicForm = `<form onsubmit="compose(event)"><input placeholder="想写什么？例如：年会发言稿" aria-label="想写什么"><button>AI写作</button></form>`

/**
 * The server fills in the `${}` parts; the rest of the script runs in the browser, so backslashes
 * in it are doubled and it can't contain backticks. `text` goes in as HTML, so it must have been
 * cleaned or escaped when it was stored. Input during a save sets `hasChanges`, and the loop then
 * sends the newest text again with the id from the first answer. After a failure `isSaving` is
 * released, so the next input retries. Preventing mousedown in the header keeps the cursor in the
 * text when a button is pressed.
 */
const editor = (uid: unknown, name: string, text: string, isWriter: boolean) => `
<style>
header{position:sticky;top:0;z-index:1;display:flex;background:#fff;border-bottom:1px solid #E6EAF2}
header button{flex:1;border:0;background:none;padding:8px 0 6px;font:11px/1.4 system-ui;color:#4E5668}
header svg{display:block;width:22px;height:22px;margin:0 auto 2px}
form{display:flex;gap:8px;margin:12px 12px 0}
input{flex:1;min-width:0;border:0;border-radius:20px;padding:8px 16px;font:inherit;font-size:15px}
form button{border:0;border-radius:20px;background:#326AFB;color:#fff;padding:0 16px;font:inherit;font-size:15px}
.about{display:flex;gap:12px;font-size:12px;color:#8A92A6;margin-bottom:8px}
.about h1{flex:1;min-width:0;margin:0;font:inherit;white-space:nowrap;overflow:hidden;text-overflow:ellipsis}
#text{min-height:56vh;outline:none;overflow-wrap:anywhere}
#text:not(.full)::before{content:'从这里开始写…';color:#A7AEBF;float:left;height:0}
</style>
<header onmousedown="event.preventDefault()">${tools}</header>${isWriter ? topicForm : ''}
<main><div class="about"><h1>${plain(name)}</h1><span id="state"></span></div>
<div id="text" contenteditable role="textbox" aria-label="正文" oninput="save()">${text}</div></main>
<script>
const query = new URLSearchParams(location.search)
const token = query.get('token')
const [app, me] = ['${String(uid)}/1', '${String(uid)}/2']
const area = document.querySelector('#text')
const state = document.querySelector('#state')
const post = (path, body) => fetch(path, {
  method: 'POST',
  keepalive: true,
  headers: { 'content-type': 'application/x-www-form-urlencoded', authorization: 'bearer ' + token },
  body: new URLSearchParams(body),
}).then(answer => answer.json())
const ask = content => post('/cimapi/api/message/send', { receiver: app, sender: me, action: 0, content })
const count = () => area.textContent.trim().length + '字'
const updatePlaceholder = () => area.classList.toggle('full', !!area.textContent || !!area.querySelector('img, li, h2'))

let id = query.get('id') || query.get('fileId') || ''
// The app opens a new document without an id, also after a reload. So the id is kept in the app's entry of the browser's history.
// The phone edition has a single entry for all its pages, whose state is a text: there the next new document would get this id, too.
const entry = parent.history
const hasOwnEntry = typeof entry.state === 'object'
if (!id && entry.state?.documentId) location.replace(location.href + '&id=' + entry.state.documentId)
let [hasChanges, isSaving] = [false, false]
/** Sends one call after the other, because two at once would create a new document twice. */
async function save() {
  updatePlaceholder()
  hasChanges = true
  if (isSaving) return
  isSaving = true
  try {
    while (hasChanges) {
      hasChanges = false
      state.textContent = '保存中…'
      const { code, data } = await post('/sandbox/office', { id, text: area.innerHTML, contentType: ${isWriter ? 1 : 2} })
      if (code !== 200) throw code
      if (!id && hasOwnEntry) entry.replaceState({ ...entry.state, documentId: data.id }, '')
      id = data.id
      document.querySelector('h1').textContent = data.title
      state.textContent = '已保存 · ' + count()
    }
  } catch {
    state.textContent = '保存失败，继续输入会重试'
  }
  isSaving = false
}
/** Puts the cursor at the end of the text, unless it is in the text already. */
function focusText() {
  const selection = getSelection()
  if (area.contains(selection.anchorNode)) return
  area.focus()
  selection.selectAllChildren(area)
  selection.collapseToEnd()
}
function mark(command) {
  focusText()
  const isHeading = document.queryCommandValue('formatBlock') === 'h2'
  document.execCommand(command, false, isHeading ? 'p' : 'h2')
  // these commands have moved the cursor to the beginning of the line
  if (/List|Block/.test(command)) getSelection().modify('move', 'forward', 'lineboundary')
}
function insert(text) {
  focusText()
  document.execCommand('insertText', false, text)
}
area.onpaste = event => {
  event.preventDefault()
  insert(event.clipboardData.getData('text/plain'))
}
async function compose(event) {
  event.preventDefault()
  const field = event.target.firstChild
  if (!field.value.trim()) return field.focus()
  state.textContent = 'AI写作中…'
  const { data } = await post('/sandbox/writer', { query: field.value })
  field.value = ''
  getSelection().removeAllRanges() // so that the new text is added at the end
  insert(data)
}
const socket = new WebSocket(location.origin.replace('http', 'ws') + '/cim/wss/?token=' + token)
socket.onopen = () => socket.send(JSON.stringify({ type: 3, content: JSON.stringify({ data: { uid: me } }) }))
socket.onmessage = ({ data }) => {
  const { type, content } = JSON.parse(data)
  if (type !== 2) return
  const text = JSON.parse(content).content
  if (!/^https?:.*\\/oss\\//.test(text)) return insert(text)
  area.append(Object.assign(new Image(), { src: text, alt: '照片' }))
  save()
}
document.execCommand('defaultParagraphSeparator', false, 'p')
updatePlaceholder()
if (id) state.textContent = count()
</script>`

/**
 * The form field must be called `file`, since the handler of `openDocument` reads it under that
 * name. No content type is set, because the browser has to add the boundary of the multipart body
 * itself. The token comes from the page's own address, and a refusal shows the server's message in
 * place of the hint.
 */
const upload = `
<main><h1>导入文档</h1><p id="state">支持 .docx 和 .doc 文件，导入后可在历史文档中继续编辑。</p>
<label class="main">选择文件<input type="file" accept=".doc,.docx" hidden onchange="send(this.files[0])"></label></main>
<script>
async function send(file) {
  const state = document.querySelector('#state')
  state.textContent = '正在导入…'
  const body = new FormData()
  body.append('file', file)
  const token = new URLSearchParams(location.search).get('token')
  const answer = await fetch('/inkvaleapi/aiwriting/openDocument', { method: 'POST', headers: { authorization: 'bearer ' + token }, body })
  const { code, message } = await answer.json()
  state.textContent = code === 200 ? '已导入，可在历史文档中打开' : message
}
</script>`

/**
 * The solution is the same sample text for whatever photo is given; the photo itself is merely
 * shown above it.
 */
const solutionPage = (photo: string) =>
  `<main><h1>题目解析</h1><p><img src="${plain(photo)}" alt="题目"></p>${SAMPLE_EXERCISE_SOLUTION}</main>`
/**
 * A document of the writing assistant, laid out for reading. The phone's browser shows this page. The user isn't signed in there, so the
 * page must not ask for a login.
 */
const layoutPage = (name: string, file: string) =>
  `<main><h1 style="text-align:center">${plain(name)}</h1>${linesOfFile(file)
    .filter(line => line !== name)
    .map(line => `<p style="text-indent:2em">${plain(line)}</p>`)
    .join('')}</main>`

/** Returns an editor or another page of the office site, and undefined for any other path. */
export function getOfficePage({ pathname, searchParams }: URL): StoredFile | undefined {
  // A missing parameter becomes an empty string, so the `||` chains below skip missing and empty
  // values alike.
  const param = (name: string) => searchParams.get(name) ?? ''
  // This must stay above the token check, since the phone's browser opens the page without a
  // login.
  if (pathname === '/works/layout') return createWebPage('排版', layoutPage(param('fileName'), param('filePath')))
  // The pattern covers the whole path, so "/office/markdown/" with a slash at the end isn't a page
  // and gives undefined.
  const page = /^\/office\/(toolHome|markdown|markdownEditor|uploadFile|mathjax)$/.exec(pathname)?.[1]
  if (!page) return
  const user = userByToken(param('token'))
  // A token without a user still gets a page, so that the frame in the app shows a message.
  // Returning undefined would mean that the path doesn't exist.
  if (!user) return createWebPage('请先登录', '<main><h1>请先登录</h1></main>')
  if (page === 'uploadFile') return createWebPage('导入文档', upload)
  if (page === 'mathjax') return createWebPage('题目解析', solutionPage(param('imgSrc')))
  // The script of the editor reads `id` and then `fileId` in the same order. Both places must
  // agree, or the page would show one document and save into another. A document that isn't found
  // among the user's own opens as an empty editor.
  const document = documentOf(user.userId, param('id') || param('fileId'))
  // This name is just the first heading. It doesn't change the stored title, and the first save
  // replaces it with the title that the server returns.
  const name = param('flieName') || document?.title || '新文档'
  // Pages other than `toolHome` get the form for a topic and save with `contentType` 1; `toolHome`
  // saves with 2. That number also decides whether an automatic title ends in .docx.
  return createWebPage('文档', editor(user.userId, name, document?.text ?? '', page !== 'toolHome'))
}
