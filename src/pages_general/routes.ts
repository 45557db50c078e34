import { page } from '@/utils/page'

export default {
  'aboutUs/aboutUs': page('关于Yondrel'),
  'aboutUs/pareat': page(),
  'accountAndSecurity/accountAndSecurity': page('账号安全'),
  'certificate/certificate': page('资质证照'),
  'certificate/certificateImg': page<{ type?: number }>('资质证照', { type: 9 }),
  'freeback/dysfunction': page('功能异常'),
  'freeback/freeback': page('反馈与建议'),
  'schedule/schedule': page<{ isBack?: boolean }>('反馈进度'),
  'schedule/scheduleDetail': page<{ id: string | number }>('反馈详情', { id: 1 }),
  'survey/survey': page<{ type?: number; functionExceptionType?: number }>('反馈', {
    type: 1,
    functionExceptionType: 9,
  }),
}
