import { page, unbuiltPage } from '@/utils/pages/page'
import type { Id } from '@/utils/text/id'
import type { LibraryColumn } from './informationList/libraryColumn'
import type { SearchPageQuery } from './search/searchEntry'

/** The address of each page, with the file that shows it. */
export default {
  'pages/index/index': page('welcome.vue'),
  'pages_first_one/AllHomeIndex/AllHomeIndex': page<{ index?: number; cardIndex?: number }>(
    'homeShell/homeShell.vue',
    '',
    { sample: { index: 0 } },
  ),
  'pages_first_one/application/appDetails': page<{ id?: string | number; title?: string }>(
    'appDetails/appDetails.vue',
    '',
    { sample: { id: 1, title: '拍照解题' } },
  ),
  'pages_first_one/application/application': page<{ isPage?: boolean; index?: number }>('appCentre/appCentre.vue', '', {
    sample: { isPage: true, index: 1 },
  }),
  'pages_first_one/application/applicationDetails': page<{ libraryVal: LibraryColumn; navIndex?: string | number }>(
    'informationList/informationList.vue',
    '',
    {
      sample: {
        libraryVal: { labelId: 'ZLdangnfg00001', conName: '党内法规' },
      },
    },
  ),
  'pages_first_one/application/templateDetails': page('informationCategories/informationCategories.vue', '分类'),
  'pages_first_one/findConnectionsSecondaryPage/findConnectionsSecondaryPage': page<{
    id?: string | number
    sortShow?: true
  }>('servicesAndPeople/peopleOfCategory.vue', '找人脉', { sample: { id: 21 } }),
  'pages_first_one/findServicesSecondaryPage/findServicesSecondaryPage': page<{
    id?: string | number
    sortShow?: true
  }>('servicesAndPeople/servicesOfCategory.vue', '找服务', {
    sample: {
      id: 11,
    },
  }),
  'pages_first_one/lookForConnections/lookForConnections': page<{ tabs?: 0 | 1 }>(
    'servicesAndPeople/servicesAndPeople.vue',
    '',
    { sample: { tabs: 0 } },
  ),
  'pages_first_one/positioningCityPage/positioningCityPage': page('chooseCity/chooseCity.vue', '选择城市'),
  'pages_invoice/moreFunction/moreFunction': page('moreFunctions.vue', '更多功能'),
  'pages_invoice/releasePage/middle': page('publishMenu.vue'),
  'pages_invoice/searchPage/searchPage': page<SearchPageQuery>('search/search.vue', '', {
    sample: { type: 11, current: 2 },
  }),
  'pages_invoice/searchResult/searchResult': page<{ keyWord: string; type?: Id }>(
    'searchResults/searchResults.vue',
    '',
    { sample: { keyWord: '合同' } },
  ),
  'pages_three_level/RecordAudienceComponentView/RecordAudienceComponentView': unbuiltPage('live/iosReplayPlayer.vue'),
  'pages_three_level/iOSCompment/iOSCompment': unbuiltPage('live/iosLivePlayer.vue'),
  'pages_three_level/libraryHome/components/livePlayer/livePlayer': unbuiltPage('live/livePlayer.vue'),
  'pages_three_level/libraryHome/components/liveVodPlayer/liveVodPlayer': unbuiltPage('live/replayPlayer.vue'),
}
