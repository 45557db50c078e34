import type { ContentPageQuery } from '@/components/study/contentRoutes'
import type { MaterialQuery } from '@/components/study/materialRoutes'
import type { ViewerQuery } from '@/components/WebViewer/viewer'
import { page } from '@/utils/page'
import type { HomeQuery } from './essayModule/homeQuery'
import type { AnswerQuery } from './lookAnswer/answerQuery'
import type { PracticeQuery } from './practice/practiceQuery'
import type { DraftQuery } from './themes'

export default {
  'agreement/agreement': page<ViewerQuery>('', { url: '/office/agreement' }, { navigationStyle: 'default' }),
  'AIBriefcase/AIBriefcase': page('AI公文包'),
  'articleDrafting/articleDrafting': page<DraftQuery>('', {
    data: '{"cityId":1,"sectionId":100,"dataId":1,"title":"主题参阅材料","id":"","boxTitle":"主题词","placeholder":"请输入主题词"}',
  }),
  'cameraTakingChar/cameraTakingChar': page('拍照取字'),
  'ElectronicHome/ElectronicHome': page('电子名片'),
  'resolutionPaper/resolutionPaper': page<DraftQuery>('', {
    data: '{"cityId":1,"sectionId":100,"dataId":1,"title":"会议通知","id":111}',
  }),
  'searchDraftPage/searchDraftPage': page<{ data?: string }>('', {
    data: '{"cityId":1,"sectionId":100,"dataId":1,"type":1,"category":2}',
  }),
  'startGenerating/startGenerating': page<{ Title?: string; id?: string | number }>('AI文稿写作生成', {
    Title: '会议通知',
    id: 500,
  }),
  'buyEssayDetail/buyEssayDetail': page('AI申论90分提级'),
  'essayModule/essayModule': page<HomeQuery>(),
  'lookAnswer/lookAnswer': page<AnswerQuery>('答案详情', { type: 1, item: '{"id":9000,"share":0}' }),
  'practice/practice': page<PracticeQuery>('申论练笔', { id: 4100, areaCode: 10 }),
  'photographicRecord/photographicRecord': page('拍照取字记录'),
  'buyBriefcase/buyBriefcase': page('AI公文包'),
  'vipPage/vipPage': page('VIP购买'),
  'corpusDetails/corpusDetails': page<{ esId?: string | number }>('语料详情', { esId: 900 }),
  'topicList/topicList': page<{ title?: string }>('', { title: '基层治理' }),
  /** Without an `id` the latest expansion; `type` 1: a polished manuscript. */
  'highScoreHistoryDetail/highScoreHistoryDetail': page<{
    id?: string | number
    type?: string | number
    isShare?: string
  }>('高分拓展', { id: 8001 }),
  /** `data`: the exam, as JSON text; `url`: a document of the file storage to begin with. */
  'selfTeaching/selfTeaching': page<{ data?: string; url?: string }>('自行传题', {
    data: '{"typeId":1,"areaCode":10,"city":"国考"}',
  }),
  'materialDetails/materialDetails': page<MaterialQuery>('考点金句详情', {
    esId: 3000,
    indexNo: 0,
    data: '{"eceAreaId":1,"keyword":"","orderBy":"","page":1,"sortType":"","type":0}',
  }),
  'moreMaterial/moreMaterial': page<{ title?: string }>('', { title: '乡村振兴' }),
  'textAndImgDetails/textAndImgDetails': page<ContentPageQuery>('', { id: 100 }),
  'videoList/videoList': page<ContentPageQuery>('', { id: 105, type: 'video', commonTopicId: 0 }),
}
