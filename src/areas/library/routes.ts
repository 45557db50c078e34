import { page, unbuiltPage } from '@/utils/pages/page'
import type { ReaderQuery } from './components/DocumentReader/documentKinds'
import type { MaterialPageQuery } from '@/components/study/materialRoutes'
import type { ContentPageQuery } from '@/components/study/contentRoutes'
import type { Id } from '@/utils/text/id'

/** The addresses of the library's pages, each with the file that shows the page. */
export default {
  'pages_AIAid/commonDownLoadPage/commonDownLoadPage': page<{ url: string; fileName?: string }>(
    'fileDownload.vue',
    '文件下载',
    {
      sample: {
        url: '/files/word/季度工作计划.docx',
        fileName: '季度工作计划',
      },
    },
  ),
  'pages_adhibition/materialDetails/materialDetails': page<MaterialPageQuery>('material.vue', '考点金句详情', {
    sample: {
      esId: 3000,
      indexNo: 0,
      data: '{"eceAreaId":1,"keyword":"","orderBy":"","page":1,"sortType":"","type":0}',
    },
  }),
  'pages_adhibition/moreMaterial/moreMaterial': page<{ title?: string }>('topicMaterials.vue', '', {
    sample: { title: '乡村振兴' },
  }),
  'pages_adhibition/textAndImgDetails/textAndImgDetails': page<ContentPageQuery>('article.vue', '', {
    sample: { id: 100 },
  }),
  'pages_adhibition/videoList/videoList': page<ContentPageQuery>('contentFeed.vue', '', {
    style: { navigationBarTextStyle: 'white' },
    sample: { id: 105, type: 'video', commonTopicId: 0 },
  }),
  /** With `tabs_xz` 1, the page shows the history of viewed items first. */
  'pages_invoice/collectCenter/collectCenter': page<{ tabs_xz?: Id }>('favourites/favourites.vue', '收藏中心', {
    login: true,
  }),
  'pages_invoice/informationBaseDetails/informationBaseDetails': page<ReaderQuery>('document.vue', '文库详情', {
    sample: {
      type: 3,
      md5Label: 'text0',
      topicItem: '{"bizid":0,"textMd5":"text0","dataType":"WK","topUserType":1,"tyxTopicId":1}',
    },
  }),
  'pages_invoice/materialDetails/materialDetails': page<MaterialPageQuery>('material.vue', '', {
    sample: {
      esId: 3001,
      titleName: '写作素材',
      dataType: 'ZW',
      paramJson: '{"title":"一粒种子的力量"}',
    },
  }),
  'pages_invoice/moreMaterial/moreMaterial': page<{ title?: string }>('topicMaterials.vue', '', {
    sample: { title: '乡村振兴' },
  }),
  'pages_invoice/poetryPage/poetryPage': unbuiltPage('laterPage.vue'),
  'pages_invoice/textAndImgDetails/textAndImgDetails': page<ContentPageQuery>('article.vue', '', {
    sample: { id: 100, isHome: 'true', commonTopicId: 0 },
  }),
  'pages_invoice/userPortfolio/userPortfolio': page('downloads/downloads.vue', '下载中心', { login: true }),
  'pages_invoice/videoList/videoList': page<ContentPageQuery>('contentFeed.vue', '', {
    style: { navigationBarTextStyle: 'white' },
    sample: { id: 106, type: 'image' },
  }),
  'pages_secondary/booksDetails/booksDetails': unbuiltPage('laterPage.vue'),
  'pages_secondary/informationBaseDetails/informationBaseDetails': page<ReaderQuery>('document.vue', '文库详情', {
    sample: { type: 3, md5Label: 'text0' },
  }),
  'pages_secondary/textDetails/textDetails': page<ReaderQuery>('document.vue', '文库详情', {
    sample: { type: 5, textMd5: 'text6' },
  }),
  'pages_secondary/topicFalshDetail/topicFalshDetail': unbuiltPage('laterPage.vue'),
  'pages_secondary/topicSucaiDetail/topicSucaiDetail': unbuiltPage('laterPage.vue'),
}
