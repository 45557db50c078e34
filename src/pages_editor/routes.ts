import type { WebAppQuery } from '@/components/WebApp/webApp'
import { page } from '@/utils/page'
import type { FolderQuery } from './folder'

type Id = string | number

const folder = JSON.stringify({ id: 71, fileTitle: '年度评优申报材料', endTime: '2027-01-15 18:00:00' })

export default {
  'textAnalyze/textAnalyze': page<{ data?: string }>(),
  'textCheck/textCheck': page<{ url?: string; fileName?: string }>(),
  /** `obj`: a template; its pictures are there or have yet to be made. */
  'PreviewWord/PreviewWord': page<{ obj?: string }>('预览', {
    obj: JSON.stringify({
      url: '/files/word/sample.docx',
      title: '劳动合同范本.docx',
      createTime: '2026-12-01 09:00:00',
      imgList: ['/files/sheets/1.svg', '/files/sheets/2.svg', '/files/sheets/3.svg'],
    }),
  }),
  'InviteAddFile/InviteAddFile': page<FolderQuery & { id?: Id; scene?: string }>('提交文件', { data: folder }),
  'caseMore/caseMore': page('新建 Word'),
  'collectDetails/collectDetails': page<FolderQuery>('收集详情', { data: folder }),
  'createdSuccess/createdSuccess': page<FolderQuery>('分享文件', { data: folder }),
  /** `wjsj`: begins with the starred documents. */
  'editWord/editWord': page<{ wjsj?: Id }>('Yondrel'),
  'fileShare/index': page<{ type?: Id; fileUrl?: string; fileName?: string }>('分享文件', {
    fileUrl: '/files/word/sample.docx',
    fileName: '年度总结.docx',
  }),
  'home/home': page('我的文档'),
  'moreApply/moreApply': page('更多应用'),
  'moreHot/moreHot': page<{ labelId?: string }>('模板库'),
  'moreResume/moreResume': page('简历助手'),
  'setTerm/setTerm': page<FolderQuery>('收集文件资料'),
  'stencil/stencil': page<{ labelId?: string }>('模板库'),
  'webView/webView': page<WebAppQuery>('', { webUrl: '/office/toolHome' }, { navigationStyle: 'default' }),
}
