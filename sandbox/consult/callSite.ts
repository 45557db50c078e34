// The platform's web page for calls to a professional. It shows the names of both sides, and charges the consultation card when the call
// ends.
import { userByToken } from '../accounts'
import { answer, declarePostEndpoint, Refusal } from '../answers'
import { personOf } from '../shopping/catalogue'
import { chargeCall } from './consultCalls'
import { canPayForCall } from './consultCards'
import type { StoredFile } from '../files'

const withoutMarkup = (text = '') => text.replace(/[<>&"]/g, '')

/** Returns the web page for a phone call. Its URL contains the user's login token, which the page must not show. */
export function createCallWebPage({ searchParams }: URL): StoredFile {
  const { userID, type, callUserID, cardId, token = '' } = Object.fromEntries(searchParams)
  const user = userByToken(token)
  const person = personOf(callUserID)
  const kind = type === '2' ? '视频咨询' : '语音咨询'
  const isRefused = !user || String(user.userId) !== userID || (callUserID && !canPayForCall(cardId, user.userId))
  const body = isRefused
    ? '<h1>无法发起咨询</h1>'
    : `<h1>${person ? kind : '我的咨询室'}</h1><p>${withoutMarkup(user.nickName)}${person ? ` 与 ${withoutMarkup(person.name)}` : ''}</p>
${person ? '<button onclick="end()">挂断</button>' : ''}
<script>
const start = Date.now()
const query = new URLSearchParams(location.search)
async function end() {
  document.querySelector('button').remove()
  await fetch('/sandbox/hangup', {
    method: 'POST',
    headers: { 'content-type': 'application/json', authorization: 'bearer ' + query.get('token') },
    body: JSON.stringify({ cardId: query.get('cardId'), type: query.get('type'), seconds: (Date.now() - start) / 1000 }),
  })
  document.querySelector('p').textContent = '通话已结束'
}
</script>`
  return {
    type: 'text/html; charset=utf-8',
    bytes: `<!DOCTYPE html><html lang="zh-CN"><meta name="viewport" content="width=device-width"><title>咨询</title>
<body style="font:16px/1.7 system-ui;padding:24px;text-align:center;color:#171A23">${body}`,
  }
}

interface Ended {
  cardId: string
  type: string
  seconds: number
}
answer(declarePostEndpoint<Ended>('/sandbox/hangup'), (call, { user }) => {
  if (!canPayForCall(call.cardId, user.userId)) return new Refusal(4001, '咨询卡不存在')
  chargeCall(call.cardId, user.userId, Number(call.type), call.seconds)
})
