import { page } from '@/utils/pages/page'
import type { Id } from '@/utils/text/id'
import type { JobQuery } from './jobDetails/useJobDetails'
import type { PositionQuery } from './publishJob/usePositionForm'

/** The addresses of the pages about positions, each with the file that shows the page. */
export default {
  'pages_invoice/moreWorks/moreWorks': page('sharedJobs.vue', '同店共享'),
  'pages_invoice/preview/preview': page<JobQuery>('jobDetails/jobDetails.vue', '职位信息', {
    sample: { productId: 601 },
  }),
  'pages_invoice/preview/result': page<{ flag?: boolean }>('paymentResult.vue', '订单支付', {
    sample: { flag: true },
    stored: { oderInfo: { price: '500.00', name: '新媒体运营', orderId: 9001 } },
  }),
  /**
   * `tabIndex`: the tab that is open first. 1 is the position centre, 3 the tab with the user's own positions, 4 the tab with the orders.
   * In tab 3, `index` chooses one of the lists.
   */
  'pages_invoice/professional/index/index': page<{ tabIndex?: Id; index?: Id; navIndex?: Id }>(
    'jobMarket/jobMarket.vue',
    '工作推荐',
    {
      sample: {
        tabIndex: 3,
      },
    },
  ),
  'pages_invoice/professional/publishWork/publishWork': page<PositionQuery>('publishJob/publishJob.vue', '新增职位', {
    login: '登录后即可发布职位',
  }),
  /** `id`: the id of a category of the first level. */
  'pages_invoice/professional/typePage/index': page<{ id?: Id; title?: string }>('jobsOfCategory.vue', '全部', {
    sample: { id: 11, title: '互联网' },
  }),
}
