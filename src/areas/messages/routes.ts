import { page, unbuiltPage } from '@/utils/pages/page'
import type { ChatQuery } from './chat/useChat'
import type { WebAppQuery } from '@/components/pages/webApp'
import type { Id } from '@/utils/text/id'

const CASE = '<h1>买卖合同纠纷案</h1><p>买方逾期付款的，应当按照合同约定支付违约金。</p>'

/** The addresses of the pages about messages and assistants, each with the file that shows the page. */
export default {
  'pages_AIAid/centerMessage/centerMessage': page('inbox/inbox.vue', '信息', { messages: false }),
  'pages_AIAid/centerMessage/interactionMessage': page<{ typeId: Id; numtype?: Id; labelId?: Id }>(
    'inbox/notices.vue',
    '信息',
    {
      sample: {
        typeId: 11,
        labelId: 'system',
      },
      messages: false,
    },
  ),
  'pages_AIAid/centerMessage/msgdialogue': page<ChatQuery>('chat/chat.vue', '', {
    sample: { listId: 41, fromUserType: 2 },
    stored: { vals: { id: 41, userId: 1003, nickName: '知衡法律服务', fromUserType: 1, storeId: 301 } },
    messages: false,
  }),
  'pages_AIAid/feedData/feedData': page<{ type?: Id }>('assistantData/assistantData.vue', '喂养数据', {
    sample: { type: 0 },
  }),
  'pages_AIAid/findUserQA/findUserQA': page<{ id: Id }>('assistantData/fileQuestions.vue', '查看QA', {
    sample: { id: 1 },
  }),
  'pages_AIAid/informationAi/casePage': page('legalCase.vue', '', { stored: { textvalue: { html: CASE } } }),
  'pages_AIAid/informationAi/dialogue': page('robotChat/robotChat.vue', '', {
    login: '登录后即可对话',
    messages: false,
    stored: { vals: { id: 41, userId: 1003, nickName: '周慕云' } },
  }),
  'pages_AIAid/informationAi/informationAi': page<{ index?: string | number }>('assistant/assistant.vue', '', {
    messages: false,
  }),
  'pages_AIAid/teaching/teaching': page<{ userInfo?: string }>('assistantTraining/assistantTraining.vue'),
  'pages_AIAid/webView/webView': page<WebAppQuery>('webPage.vue', '', {
    sample: { webUrl: '/office/toolHome' },
    style: { navigationStyle: 'default' },
  }),
  'pages_three_level/AIdetail/AIdetail': unbuiltPage('aiProduct.vue'),
  'pages_three_level/buyServeDetails/buyServeDetails': unbuiltPage('platformService.vue'),
}
