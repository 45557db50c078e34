import { platform, templates } from '@/api/services'
import type { BuyDialogText } from '@/store'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'
import type { Operation } from '@/utils/text/proofreading'

interface DocumentId {
  id: Id
}
/** An empty title finds all. */
interface DocumentQuery extends PageQuery {
  title: string
}

export interface WritingDocument {
  id: Id
  /** A file name, as a rule with its extension. */
  title: string
  /** Its name where it has no title. */
  fileTitle?: string
  /** 1: written by the AI writer, any other a Word document. */
  contentType: number
  /** Bytes. */
  size?: number
  createTime: string
  updateTime: string
  isCollect: boolean | number
}

/** The kinds of texts that the reader of the information base shows. */
export const ReaderType = { library: 3, template: 4, news: 5, material: 6 } as const
/** What the reader of the information base is opened with. */
export interface LibraryTopic {
  textMd5: string
  bizid: Id
  dataType: string | number
  topUserType: string | number
  tyxTopicId: Id
}
/** A text of the information base. Name and excerpt hold HTML. */
export interface LibraryText extends LibraryTopic {
  fileName: string
  nodeText?: string
  hot?: number
  createTime?: string
  publishTime?: string
  /** The source, and how much it counts. */
  origin?: string
  authoritative?: number | string
  /** Pictures of the pages, on the file storage. */
  tyxWordToImageS?: { fileUrl: string }[]
}
export interface LibraryCategory {
  id: Id
  parentId: Id
  conName: string
  /** Picks the texts of this category. */
  labelId: string
  img?: string
  /** New today. */
  addNum: number
  /** 0 when there are categories below. */
  isLeaf: 0 | 1
  children?: LibraryCategory[]
  /** How the category is named once it is picked. */
  levelName?: string
}
export interface TemplateQuery extends PageQuery {
  keyword: string
  labelId: string
  searchField?: 1
  field: 'time_sort' | 'hot'
  sort: 'DESC' | 'ASC'
  /** Only those of today. */
  todayUpdate?: 1 | ''
  orderByHot?: boolean | ''
}
export interface ResumeTemplate {
  title: string
  url: string
  coverUrl: string
  publishTime: string
}

/** A folder to which others send files. */
export interface CollectionFolder {
  id: Id
  fileTitle: string
  /** "yyyy-mm-dd hh:MM:ss", or empty without a deadline. */
  endTime: string
  /** The owner. */
  nickname?: string
  fileList?: CollectionFile[]
}
export interface CollectionFile {
  id: Id
  url: string
  fileTitle: string
  createTime: string
}

/** Shares are per cent. */
export interface AigcDetectionResult {
  is_gpt: boolean
  aigcProbability: number
  highlyAigc: number
  moderateAigc: number
  mildAigc: number
  input?: unknown
  text_length: number
  /** `probability_fake` is 0 to 1. */
  output: { batches?: { text: string; probability_fake: number }[] }
}

export interface ProofreadFragment {
  operation: Operation
  ori_frag: string
  correct_frag: string
  /** HTML. */
  explain: string
  explain_long: string
}
export interface ProofreadCorrection {
  sentence: string
  sentence_fixed: string
}
/** A correction that was made in a document. */
export interface ProofreadChange {
  id: Id
  sentence: string
  sentenceFixed: string
}
export interface ProofreadSentence extends ProofreadCorrection {
  vec_fragment: ProofreadFragment[]
}

export const getAiwritingList = platform.post<DocumentQuery, PageResult<WritingDocument>>('aiwriting/list')
export const getcollectList = platform.post<DocumentQuery, PageResult<WritingDocument>>('aiwriting/collectList')
/** `content` is HTML. */
export const getAiWriteLog = platform.postQuery<DocumentId, { title: string; content: string }>('aiwriting/info')
/** Answers the new title. */
export const wordUpdate = platform.form<DocumentId & { title: string }, string>('aiwriting/updTitle')
export const wordCopy = platform.form<DocumentId>('aiwriting/copy')
export const wordDel = platform.form<DocumentId>('aiwriting/del')
/** Flips the star. */
export const isCollect = platform.form<DocumentId>('aiwriting/collect')
export const syncCloud = platform.form<{ ids: Id }>('aiwriting/syncCloud')

/** Makes the file a document of the user that the office page can open. */
export const openUrl = platform.form<
  { url: string; title: string },
  DocumentId & { title: string; createTime: string }
>('aiwriting/openUrl')
/** HTML to a Word file. */
export const shareWriteFile = platform.post<{ text: string }, string>('aiwriting/html2word')
export const word2pdf = platform.form<DocumentId, string>('aiwriting/word2pdf')
/** Pictures of the pages; `status` 500 says that there are none. */
export const wordConvertPicture = platform.form<{ page: 3; url: string }, string[], { status?: number }>(
  'common/wordConvertPicture',
)

/** The categories below a parent (3: the templates, 12: the information base) or below a label. */
export const libraryTypeHierarchy = platform.form<{ parentId?: Id; labelId: string }, LibraryCategory[]>(
  'yx/information/yxlibrary',
)
export const libraryTemplate = platform.form<TemplateQuery, PageResult<LibraryText>>('yx/information/templateTextPage')
/** `md5Label` is the template's `textMd5`, "/" and a label. */
export const openTemplateFile = platform.form<{ md5Label: string; originalId: 0; templateId: '' }, { ossUrl: string }>(
  'analysis/openNewTemplateFile',
)
export const resume = templates.post<PageQuery & { title?: string; type?: string }, PageResult<ResumeTemplate>>(
  'common/resume-template/pageList',
)
export const wctemplate = templates.post<object, unknown>('common/wc-template/pageList')
export const templateSearch = platform.form<object, unknown>('template/templateSearch')

export const addorUpdateFolder = platform.post<
  { id: Id; parentId: ''; fileTitle: string; endTime: string },
  CollectionFolder
>('aiwritingcollection/addorUpdateFolder')
export const collectionFileList = platform.post<{ parentId: ''; fileTitle: string }, PageResult<CollectionFolder>>(
  'aiwritingcollection/collectionFileList',
)
export const getFolderById = platform.form<DocumentId, CollectionFolder>('aiwritingcollection/getFolderById')
/** With the caller's own files only. */
export const getFolderBySubmitUserId = platform.form<DocumentId, CollectionFolder>(
  'aiwritingcollection/getFolderBySubmitUserId',
)
export const delFolderById = platform.form<DocumentId>('aiwritingcollection/delFolderById')
export const delFileById = platform.form<DocumentId>('aiwritingcollection/delFileById')
export const getWxCode = platform.form<object, unknown>('aiwritingcollection/getWxCode')

/** Codes 7003 and 7004 refuse the tool; `data` then says what the points dialog offers. */
export const checks = platform.form<{ key: string }, BuyDialogText | null>('platform-equity/check')
/** As `checks`, for several uses at once. */
export const checkBatch = platform.form<{ key: string; count?: number }, BuyDialogText | null>(
  'platform-equity/checkBatch',
)
/** As `checks`; the PPT writer's. */
export const useEquity = platform.form<{ key: string }, BuyDialogText | null>('platform-equity/useEquity')
/** Pays one use with points, or `count` of them. */
export const usePoints = platform.post<{ key: string; count?: number }>('platform-equity/usePoints')
export const gptkit = platform.post<{ text: string }, AigcDetectionResult>('aiwriting/gptkit')
/** The text in a picture. */
export const takingCharacters = platform.postQuery<{ fileUrl: string }, string>('yx/my-business-card/takingCharacters')

/** What a check is given as its `content`: the text itself, or a document's address. */
export const CheckedContent = { text: 1, document: 2 } as const
export const verifyPremium = platform.form<
  { content: string; type: (typeof CheckedContent)[keyof typeof CheckedContent]; fileName?: string },
  DocumentId
>('verify/verifyPremium')
/** Code 2001: still running, 2002: failed. */
export const verifyPremiumResult = platform.form<DocumentId, ProofreadSentence[]>('verify/verifyPremiumResult')
export const verifyPremiumItem = platform.get<{ id: Id }, ProofreadChange[]>('verify/verifyPremiumItem')
export const verifyPremiumDocument = platform.post<{ recordId: Id; vcData: ProofreadCorrection[] }>(
  'verify/verifyPremiumDocument',
)
/** The corrected document. */
export const verifyPremiumDownload = platform.form<{ recordId: Id }, string>('verify/verifyPremiumDownload')

/** Follows or unfollows; answers the text to show. */
export const userAttentionYxAdd = platform.post<{ toUserId: Id; toUserType: Id }, string>('userAttention/yxAdd')
export const yxSearchAttention = platform.post<object, unknown>('userAttention/yxSearchAttention')
export const aigcChat = platform.get<object, unknown>('aigc/chat')
export const setting = platform.get<object, unknown>('contextual/setting')
export const gethistory = platform.get<object, unknown>('quote/history')
export const addhistory = platform.post<object, unknown>('quote/history')
export const getProductListGroup = platform.form<object, unknown>('side/getProductListGroup')
