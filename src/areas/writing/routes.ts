import { page } from '@/utils/pages/page'
import type { DraftQuery } from './briefcase/themes'
import type { FolderQuery } from './fileCollection/folder'
import type { WebAppQuery } from '@/components/pages/webApp'
import type { Id } from '@/utils/text/id'

const CASE = '<h1>买卖合同纠纷案</h1><p>买方逾期付款的，应当按照合同约定支付违约金。</p>'
const folder = JSON.stringify({ id: 71, fileTitle: '年度评优申报材料', endTime: '2027-01-15 18:00:00' })

/** The addresses of the pages, each with the file that shows it. */
export default {
  'pages_AIAid/AiVideo/AiVideo': page('shortVideos/home.vue', 'AI短视频'),
  'pages_AIAid/VideoCreation/VideoCreation': page('shortVideos/createVideo/createVideo.vue', '创作详情'),
  'pages_AIAid/casePage/casePage': page('legal/caseText.vue', '', { stored: { textvalue: { html: CASE } } }),
  'pages_AIAid/checkHistory/checkHistory': page('proofreading/checkHistory.vue'),
  'pages_AIAid/compositeImage/compositeImage': page('photoTools/faceSwap/faceSwap.vue', '人脸融合'),
  'pages_AIAid/customCheck/customCheck': page('proofreading/ownRules.vue'),
  'pages_AIAid/evaluate/evaluate': page('legal/home.vue', 'AI法务'),
  /** `activeList`: the ids of the legal claims that the user has chosen, joined by ",". */
  'pages_AIAid/evaluate/evaluateForm': page<{ activeList: string }>('legal/caseFacts/caseFacts.vue', '填写案情事实', {
    sample: { activeList: '201,202' },
  }),
  'pages_AIAid/evaluate/evaluateList': page<{ causeId: Id; causename?: string }>('legal/claims.vue', '', {
    sample: { causeId: 2, causename: '劳动争议' },
  }),
  'pages_AIAid/evaluate/evaluateResult': page('legal/assessment/assessment.vue', '评估结果', {
    ofUser: true,
    stored: { caseFacts: { content: '双方签订了书面劳动合同' } },
  }),
  'pages_AIAid/photoAnswer/photoAnswer': page('photoTools/photoAnswer/photoAnswer.vue', '拍照解题'),
  'pages_AIAid/subjectHistory/subjectHistory': page('photoTools/answerHistory.vue', '历史记录'),
  'pages_AIAid/textCheck/textCheck': page<{ url?: string; fileName?: string }>(
    'proofreading/proofread/proofread.vue',
    '',
    { ofUser: 'url' },
  ),
  'pages_AIAid/typeHistory/typeHistory': page('documentTools/typesettingHistory.vue'),
  'pages_AIAid/typeSetting/typeSetting': page<{ data?: string }>('documentTools/typesetting.vue', '', {
    ofUser: 'data',
  }),
  'pages_AIThesis/history/history': page('theses/history/history.vue', '历史记录', { login: true }),
  'pages_AIThesis/home/home': page('theses/home.vue', 'AI论文'),
  'pages_AIThesis/search/search': page<{ searchKey?: string }>('theses/search.vue', '搜索', {
    sample: { searchKey: '论文' },
  }),
  'pages_adhibition/AIBriefcase/AIBriefcase': page('briefcase/home/home.vue', 'AI公文包'),
  'pages_adhibition/ElectronicHome/ElectronicHome': page('photoTools/scanCard.vue', '电子名片'),
  'pages_adhibition/articleDrafting/articleDrafting': page<DraftQuery>('briefcase/topicDraft/topicDraft.vue', '', {
    ofUser: 'history',
    sample: {
      data: '{"cityId":1,"sectionId":100,"dataId":1,"title":"主题参阅材料","id":"","boxTitle":"主题词","placeholder":"请输入主题词"}',
    },
  }),
  'pages_adhibition/buyBriefcase/buyBriefcase': page('briefcase/buyUses.vue', 'AI公文包'),
  'pages_adhibition/cameraTakingChar/cameraTakingChar': page('photoTools/photoText.vue', '拍照取字', { ofUser: true }),
  'pages_adhibition/photographicRecord/photographicRecord': page(
    'photoTools/photoTextHistory/photoTextHistory.vue',
    '拍照取字记录',
  ),
  'pages_adhibition/resolutionPaper/resolutionPaper': page<DraftQuery>('briefcase/formDraft/formDraft.vue', '', {
    ofUser: 'history',
    sample: {
      data: '{"cityId":1,"sectionId":100,"dataId":1,"title":"会议通知","id":111}',
    },
  }),
  'pages_adhibition/searchDraftPage/searchDraftPage': page<{ data?: string }>('briefcase/draftThemes.vue', '', {
    sample: {
      data: '{"cityId":1,"sectionId":100,"dataId":1,"type":1,"category":2}',
    },
  }),
  'pages_adhibition/startGenerating/startGenerating': page<{ Title?: string; words?: string; id?: string | number }>(
    'briefcase/draftProgress.vue',
    'AI文稿写作生成',
    {
      ofUser: true,
      sample: {
        Title: '会议通知',
        id: 500,
      },
    },
  ),
  'pages_adhibition/vipPage/vipPage': page('membership/buyMembership.vue', 'VIP购买'),
  'pages_editor/InviteAddFile/InviteAddFile': page<FolderQuery & { id?: Id; scene?: string }>(
    'fileCollection/submitFiles.vue',
    '提交文件',
    { login: '登录后即可提交文件', sample: { data: folder } },
  ),
  /** `obj`: a `PreviewDocument` as JSON text. */
  'pages_editor/PreviewWord/PreviewWord': page<{ obj?: string }>(
    'documents/templatePreview/templatePreview.vue',
    '预览',
    {
      sample: {
        obj: JSON.stringify({
          url: '/files/word/劳动合同.docx',
          title: '劳动合同范本.docx',
          createTime: '2026-12-01 09:00:00',
          imgList: ['/files/sheets/劳动合同.svg'],
        }),
      },
    },
  ),
  'pages_editor/caseMore/caseMore': page('documents/createDocument.vue', '新建 Word'),
  'pages_editor/collectDetails/collectDetails': page<FolderQuery>('fileCollection/receivedFiles.vue', '收集详情', {
    login: '登录后即可查看收集',
    sample: { data: folder },
  }),
  'pages_editor/createdSuccess/createdSuccess': page<FolderQuery>('fileCollection/folderCreated.vue', '分享文件', {
    sample: { data: folder },
  }),
  /** With `wjsj`, the page opens with the tab of the starred documents. */
  'pages_editor/editWord/editWord': page<{ wjsj?: Id }>('documents/workspace/workspace.vue', 'Yondrel', {
    login: '登录后即可查看文档',
  }),
  'pages_editor/fileShare/index': page<{ type?: Id; fileUrl?: string; fileName?: string }>(
    'documents/shareFile.vue',
    '分享文件',
    {
      sample: {
        fileUrl: '/files/word/年度总结.docx',
        fileName: '年度总结.docx',
      },
    },
  ),
  'pages_editor/home/home': page('documents/myDocuments/myDocuments.vue', '我的文档', { login: '登录后即可查看文档' }),
  'pages_editor/moreApply/moreApply': page('documents/moreTools.vue', '更多应用'),
  'pages_editor/moreHot/moreHot': page<{ labelId?: string }>('documents/templateSearch.vue', '模板库'),
  'pages_editor/moreResume/moreResume': page('documents/resumes.vue', '简历助手'),
  'pages_editor/setTerm/setTerm': page<FolderQuery>('fileCollection/collectFiles.vue', '收集文件资料', {
    login: '登录后即可收集文件',
  }),
  'pages_editor/stencil/stencil': page<{ labelId?: string }>('documents/templates/templates.vue', '模板库'),
  'pages_editor/textAnalyze/textAnalyze': page<{ data?: string }>('proofreading/aiDetection.vue', '', {
    ofUser: 'data',
  }),
  'pages_editor/textCheck/textCheck': page<{ url?: string; fileName?: string }>(
    'proofreading/proofread/proofread.vue',
    '',
    { ofUser: 'url' },
  ),
  'pages_editor/webView/webView': page<WebAppQuery>('documents/onlineEditor.vue', '', {
    sample: { webUrl: '/office/toolHome' },
    style: { navigationStyle: 'default' },
  }),
  /** `time`: the period of a promotion. The page ignores it and loads the present period from the platform. */
  'pages_invoice/dragonVIPage/dragonVIPage': page<{ time?: string }>('membership/buyMembership.vue', 'VIP购买'),
  /** `conversion`: shows only the records of this tool. */
  'pages_invoice/quick_tools/details': page<{ conversion?: string }>(
    'documentTools/conversionHistory.vue',
    '转换记录',
    { login: true },
  ),
  /** `text`: a `PhotoTool` as JSON text. */
  'pages_invoice/quick_tools/photoPage': page<{ text: string }>('documentTools/convertPhoto/convertPhoto.vue', '', {
    login: true,
    sample: {
      text: '{"name":"拍图转Word","icon":"i-lucide-scan-text text-brand","type":"IMAGE_TO_DOCX"}',
    },
  }),
  'pages_invoice/quick_tools/quick_tools': page('documentTools/home.vue', '文档工具'),
  /** `idxs`: the index of the tool's group in `fileTools`. `idx`: the index of the tool in that group. */
  'pages_invoice/quick_tools/uploadPage': page<{ idxs: Id; idx: Id }>(
    'documentTools/convertFiles/convertFiles.vue',
    '',
    { login: true, sample: { idxs: 2, idx: 0 } },
  ),
  'pages_ppt/generate/generating': page<{ pptId: string | number; fileName?: string; theme?: string }>(
    'ppt/progress.vue',
    '生成进度',
    {
      login: true,
      sample: {
        pptId: 8801,
      },
    },
  ),
  'pages_ppt/generate/index': page('ppt/createPpt/createPpt.vue', 'AI生成PPT', { login: true }),
  'pages_ppt/generate/new': page('ppt/createPpt/createPpt.vue', 'AI生成PPT', { login: true }),
  'pages_ppt/history/index': page('ppt/history/history.vue', '历史记录', { login: true }),
  /** `type`: the product that the page sells, always "VIP". */
  'pages_secondary/vipPage/vipPage': page<{ type?: string }>('membership/buyMembership.vue', 'VIP购买'),
  'pages_three_level/ElectronicBusinessCard/ElectronicBusinessCard': page('photoTools/scannedCard.vue', '电子名片', {
    stored: {
      identifyBusinessCardInfo: {
        name: '顾明远',
        position: '总经理',
        workUnit: '杭州明远科技有限公司',
        mobile: '13900000088',
      },
    },
  }),
}
