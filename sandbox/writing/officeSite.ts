// the editors of the office's host: one page that keeps a text and asks the app for photos and for the clipboard
import { userByToken } from '../accounts'
import { documentOf } from './documents'
import type { StoredFile } from '../files'

const plain = (text = '') => text.replace(/[<>&"]/g, '')

const editor = (uid: unknown, name: string, text: string) => `
<h1>${plain(name) || '未命名文档'}</h1>
<p><button onclick="ask('takePhoto')">插入照片</button> <button onclick="ask('复制')">粘贴</button></p>
<textarea aria-label="正文" oninput="save()">${plain(text)}</textarea>
<div id="photos"></div>
<script>
const query = new URLSearchParams(location.search)
const token = query.get('token')
const [app, me] = ['${String(uid)}/1', '${String(uid)}/2']
const area = document.querySelector('textarea')
const post = (path, body) => fetch(path, {
  method: 'POST',
  headers: { 'content-type': 'application/x-www-form-urlencoded', authorization: 'bearer ' + token },
  body: new URLSearchParams(body),
})
const ask = content => post('/cimapi/api/message/send', { receiver: app, sender: me, action: 0, content })
const id = query.get('id') || query.get('fileId')
const save = () => id && post('/sandbox/office', { id, text: area.value })
const socket = new WebSocket(location.origin.replace('http', 'ws') + '/cim/wss/?token=' + token)
socket.onopen = () => socket.send(JSON.stringify({ type: 3, content: JSON.stringify({ data: { uid: me } }) }))
socket.onmessage = ({ data }) => {
  const { type, content } = JSON.parse(data)
  if (type !== 2) return
  const given = JSON.parse(content).content
  if (/^https?:.*\\/oss\\//.test(given)) document.querySelector('#photos').append(Object.assign(new Image(160), { src: given, alt: '照片' }))
  else area.value += given
  save()
}
</script>`

const upload = `
<h1>导入文档</h1><p>支持 .doc 和 .docx 文件</p><input type="file" accept=".doc,.docx" onchange="send(this.files[0])">
<script>
async function send(file) {
  const body = new FormData()
  body.append('file', file)
  const token = new URLSearchParams(location.search).get('token')
  const answer = await fetch('/inkvaleapi/aiwriting/openDocument', { method: 'POST', headers: { authorization: 'bearer ' + token }, body })
  const { code, message } = await answer.json()
  document.querySelector('p').textContent = code === 200 ? '已导入，可在历史文档中打开' : message
}
</script>`

/** An editor or the import page, for those who are signed in; nothing for any other path. */
export function officePage({ pathname, searchParams }: URL): StoredFile | undefined {
  const page = /^\/office\/(toolHome|markdown|markdownEditor|uploadFile)$/.exec(pathname)?.[1]
  if (!page) return
  const user = userByToken(searchParams.get('token') ?? '')
  const id = searchParams.get('id') ?? searchParams.get('fileId') ?? ''
  const document = user && documentOf(user.userId, id)
  const body = !user
    ? '<h1>请先登录</h1>'
    : page === 'uploadFile'
      ? upload
      : editor(user.userId, searchParams.get('flieName') ?? document?.title ?? '', document?.text ?? '')
  return {
    type: 'text/html; charset=utf-8',
    bytes: `<!DOCTYPE html><html lang="zh-CN"><meta name="viewport" content="width=device-width"><title>${page}</title>
<style>body{font:16px/1.7 system-ui;padding:16px;color:#171A23}h1{font-size:20px}textarea{box-sizing:border-box;width:100%;height:50vh;font:inherit}button{font:inherit}</style>${body}`,
  }
}
