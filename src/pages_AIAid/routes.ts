import type { WebAppQuery } from '@/components/WebApp/webApp'
import { later, page } from '@/utils/page'
import type { ChatQuery } from './centerMessage/useChat'
import type { RecordQuery } from './recordPage/liveSocket'
import { sampleTask } from './transferRoom/sample'

type Id = string | number

const CASE = '<h1>买卖合同纠纷案</h1><p>买方逾期付款的，应当按照合同约定支付违约金。</p>'

export default {
  'RecordingSetting/RecordingSetting': page<{ type: Id }>('', { type: 2 }),
  'audioRecord/audioRecord': page(),
  'centerMessage/centerMessage': page('信息'),
  'centerMessage/interactionMessage': page<{ typeId: Id; numtype?: Id; labelId?: Id }>('信息', {
    typeId: 11,
    labelId: 'system',
  }),
  'centerMessage/msgdialogue': page<ChatQuery>(
    '',
    { listId: 41, fromUserType: 2 },
    {},
    { vals: { id: 41, userId: 1003, nickName: '知衡法律服务', fromUserType: 1, storeId: 301 } },
  ),
  'commonDownLoadPage/commonDownLoadPage': page<{ url: string; fileName?: string }>('文件下载', {
    url: '/files/word/sample.docx',
    fileName: '文字文档',
  }),
  'collectionPage/collectionPage': page<{ oid?: Id }>('', { oid: 9102 }),
  'AiVideo/AiVideo': page('AI短视频'),
  'VideoCreation/VideoCreation': page('创作详情'),
  'compositeImage/compositeImage': page('人脸融合'),
  'evaluate/evaluate': page('AI法务'),
  'evaluate/evaluateList': page<{ causeId: Id; causename?: string }>('', { causeId: 2, causename: '劳动争议' }),
  /** `activeList`: ids of claims, joined by ",". */
  'evaluate/evaluateForm': page<{ activeList: string }>('填写案情事实', { activeList: '201,202' }),
  'evaluate/evaluateResult': page('评估结果', {}, {}, { caseFacts: { content: '双方签订了书面劳动合同' } }),
  'feedData/feedData': page<{ type?: Id }>('喂养数据', { type: 0 }),
  'findUserQA/findUserQA': page<{ id: Id }>('查看QA', { id: 1 }),
  'casePage/casePage': page('', {}, {}, { textvalue: { html: CASE } }),
  'informationAi/casePage': page('', {}, {}, { textvalue: { html: CASE } }),
  'informationAi/dialogue': page('', {}, {}, { vals: { id: 41, userId: 1003, nickName: '周慕云' } }),
  'informationAi/informationAi': page<{ index?: string | number }>(),
  'teaching/teaching': page<{ userInfo?: string }>(),
  'photoAnswer/photoAnswer': page('拍照解题'),
  'subjectHistory/subjectHistory': later(),
  'recordHistory/recordHistory': page<{ type: Id }>('', { type: 2 }),
  'recordPage/recordPage': page<RecordQuery>('会议记录', { key: 'cn', translateValue: 'en', price: '', type: 1 }),
  'transferRoom/transferRoom': page('', {}, {}, { currentRecord: sampleTask }),
  'textCheck/textCheck': page<{ url?: string; fileName?: string }>(),
  'customCheck/customCheck': page(),
  'checkHistory/checkHistory': page(),
  'typeSetting/typeSetting': page<{ data?: string }>(),
  'typeHistory/typeHistory': page(),
  'webView/webView': page<WebAppQuery>('', { webUrl: '/office/toolHome' }, { navigationStyle: 'default' }),
}
