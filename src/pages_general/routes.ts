import { later } from '@/utils/page'

export default {
  'aboutUs/aboutUs': later(),
  'aboutUs/pareat': later(),
  'accountAndSecurity/accountAndSecurity': later(),
  'certificate/certificate': later(),
  'certificate/certificateImg': later(),
  'freeback/dysfunction': later(),
  'freeback/freeback': later(),
  'schedule/schedule': later(),
  'schedule/scheduleDetail': later(),
  'survey/survey': later(),
}
