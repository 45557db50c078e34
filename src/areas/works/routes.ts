import { page } from '@/utils/pages/page'
import type { Id } from '@/utils/text/id'
import type { AiWorkViewerQuery } from './aiWorks/viewerQuery'
import type { PublishWorkQuery } from './publishWork/workForm'
import type { PublishedWorksQuery } from './publishedWorks/usePublishedWorks'

/** The addresses of the pages about works, each with the file that shows the page. */
export default {
  'pages_draw/drawSquareInfo/drawSquareInfo': page<{ id: string | number; type?: 'paint' | 'font' | 'video' }>(
    'square/squareWork.vue',
    '',
    {
      sample: {
        id: 7100,
        type: 'paint',
      },
    },
  ),
  'pages_draw/search/search': page<{ keyword?: string }>('searchWorks/searchWorks.vue'),
  'pages_draw/searchList/searchList': page<AiWorkViewerQuery>('aiWorks/aiWorks.vue', '', {
    style: { navigationBarTextStyle: 'white' },
    sample: { plaza: true },
    stored: { searchData: [7100, 7102, 7107].map(id => ({ id })) },
  }),
  'pages_draw/searchListVideo/searchListVideo': page<{ videoItem?: string }>('topicVideo.vue', '', {
    style: { navigationBarTextStyle: 'white' },
    sample: {
      videoItem: JSON.stringify({
        id: 9301,
        topUserType: 1,
        content: '/files/clip.mp4',
        titleName: '三分钟看懂合同里的违约条款',
        tyxTopicName: '法律小课堂',
        createTime: '2026-12-18 10:20:00',
      }),
    },
  }),
  'pages_draw/square/square': page('square/square.vue'),
  'pages_first_one/publishingWorks/publishingWorks': page<PublishWorkQuery>('publishWork/publishWork.vue'),
  'pages_first_one/publishingWorks/worksView': page<Pick<PublishWorkQuery, 'type' | 'data'> & { index?: number }>(
    'publishWork/workPreview.vue',
    '',
    {
      style: { navigationBarTextStyle: 'white' },
      sample: {
        type: 'image',
        data: '[{"src":"/files/works/1-0.jpg"},{"src":"/files/works/1-1.jpg"},{"src":"/files/works/1-2.jpg"}]',
        index: 1,
      },
    },
  ),
  /**
   * The query decides which works the page shows. `isManageWorks`: a single work. `userId`: the works of this author. `isUser`: the user's
   * own works. Without these fields, the page shows the works of a tab of the discover page.
   */
  'pages_first_one/videoList/videoList': page<PublishedWorksQuery>('publishedWorks/publishedWorks.vue', '', {
    style: { navigationBarTextStyle: 'white' },
    sample: { id: 762, firstLevelTab: 1, secondLevelTab: 1 },
  }),
  'pages_secondary/userWorks/userWorks': page<{ userObj?: string; commonTopicId?: Id }>('theirWorks.vue', 'TA的作品'),
}
