import { page } from '@/utils/pages/page'
import type { EssayHomeQuery } from './home/homeQuery'
import type { AnswerQuery } from './answer/answerQuery'
import type { PracticeQuery } from './practice/practiceQuery'

/** The addresses of the pages, each with the file that shows it. */
export default {
  'pages_adhibition/buyEssayDetail/buyEssayDetail': page('buyPack/buyPack.vue', 'AI申论90分提级'),
  'pages_adhibition/corpusDetails/corpusDetails': page<{ esId?: string | number }>('corpusText.vue', '语料详情', {
    sample: { esId: 900 },
  }),
  'pages_adhibition/essayModule/essayModule': page<EssayHomeQuery>('home/home.vue'),
  /**
   * The page shows an essay that the platform has improved and expanded (高分拓展). Without an `id`, it is the latest such essay. `type` 1: the
   * page shows a polished manuscript (文稿润色) instead.
   */
  'pages_adhibition/highScoreHistoryDetail/highScoreHistoryDetail': page<{
    id?: string | number
    type?: string | number
    isShare?: string
  }>('expandedEssay/expandedEssay.vue', '高分拓展', { sample: { id: 8001 } }),
  'pages_adhibition/lookAnswer/lookAnswer': page<AnswerQuery>('answer/answer.vue', '答案详情', {
    sample: { type: 1, item: '{"id":9000,"share":0}' },
  }),
  'pages_adhibition/practice/practice': page<PracticeQuery>('practice/practice.vue', '申论练笔', {
    sample: { id: 4100, areaCode: 10 },
  }),
  /**
   * `data`: the exam, a `QuestionUploadTarget` as JSON text. `url`: the path of an uploaded document, whose questions the page imports.
   */
  'pages_adhibition/selfTeaching/selfTeaching': page<{ data?: string; url?: string }>(
    'ownQuestion/ownQuestion.vue',
    '自行传题',
    {
      ofUser: 'url',
      sample: {
        data: '{"typeId":1,"areaCode":10,"city":"国考"}',
      },
    },
  ),
  'pages_adhibition/topicList/topicList': page<{ title?: string }>('corpusByLabel.vue', '', {
    sample: { title: '基层治理' },
  }),
}
