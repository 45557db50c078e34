import { platform, templates } from '@/api/services'
import type { BuyDialogText } from '@/store'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'
import type { ProofreadOperation } from '@/utils/text/proofreading'

interface DocumentId {
  id: Id
}
/** The filters for the user's documents. An empty title returns all documents. */
interface DocumentQuery extends PageQuery {
  title: string
}

export interface WritingDocument {
  id: Id
  /** The name of the file, usually with its extension. */
  title: string
  /** The name of the document when `title` is empty. */
  fileTitle?: string
  /** 1 when the AI has written the document. Any other number: it is a Word document. */
  contentType: number
  /** The size of the file in bytes. */
  size?: number
  createTime: string
  updateTime: string
  isCollect: boolean | number
}

/** The kinds of texts that the app's page for reading can show. */
export const ReaderTextType = { library: 3, template: 4, news: 5, material: 6 } as const
/** The ids and types with which the app's page for reading loads a text and its comments. */
export interface LibraryTextIds {
  textMd5: string
  bizid: Id
  dataType: string | number
  topUserType: string | number
  tyxTopicId: Id
}
/** A text of the library. Its name and its excerpt contain HTML. */
export interface LibraryText extends LibraryTextIds {
  fileName: string
  nodeText?: string
  hot?: number
  createTime?: string
  publishTime?: string
  /** The source of the text. `authoritative` says how reliable the source is. */
  origin?: string
  authoritative?: number | string
  /** The pictures of the text's pages. `fileUrl` is the path of a picture in the file storage. */
  tyxWordToImageS?: { fileUrl: string }[]
}
export interface LibraryCategory {
  id: Id
  parentId: Id
  conName: string
  /** The id that the app sends to request the texts of this category. */
  labelId: string
  img?: string
  /** The number of texts in the category that were added today. */
  addNum: number
  /** 0 when the category has subcategories, otherwise 1. */
  isLeaf: 0 | 1
  children?: LibraryCategory[]
  /** The name to show when the category is selected. */
  levelName?: string
}
export interface TemplateQuery extends PageQuery {
  keyword: string
  labelId: string
  searchField?: 1
  field: 'time_sort' | 'hot'
  sort: 'DESC' | 'ASC'
  /** With 1, the backend only returns the texts that were added today. */
  todayUpdate?: 1 | ''
  orderByHot?: boolean | ''
}
export interface ResumeTemplate {
  title: string
  url: string
  coverUrl: string
  publishTime: string
}

/** A folder that other users can send files to. */
export interface CollectionFolder {
  id: Id
  fileTitle: string
  /** The deadline for sending files, in the form "yyyy-mm-dd hh:MM:ss"; empty when there is none. */
  endTime: string
  /** The name of the folder's owner. */
  nickname?: string
  fileList?: CollectionFile[]
}
export interface CollectionFile {
  id: Id
  url: string
  fileTitle: string
  createTime: string
}

/**
 * The result of checking whether an AI has written a text. `highlyAigc`, `moderateAigc` and `mildAigc` say how many per cent of the text
 * are under high, medium and low suspicion.
 */
export interface AigcDetectionResult {
  is_gpt: boolean
  aigcProbability: number
  highlyAigc: number
  moderateAigc: number
  mildAigc: number
  input?: unknown
  text_length: number
  /** The result for each part of the text. `probability_fake` says how probably an AI has written this part, from 0 to 1. */
  output: { batches?: { text: string; probability_fake: number }[] }
}

export interface ProofreadFragment {
  operation: ProofreadOperation
  ori_frag: string
  correct_frag: string
  /** The explanation of the correction, as HTML. */
  explain: string
  explain_long: string
}
export interface ProofreadCorrection {
  sentence: string
  sentence_fixed: string
}
/** A corrected sentence of a document: the original sentence and the new one. */
export interface ProofreadChange {
  id: Id
  sentence: string
  sentenceFixed: string
}
export interface ProofreadSentence extends ProofreadCorrection {
  vec_fragment: ProofreadFragment[]
}

export const getAiwritingList = platform.post<DocumentQuery, PageResult<WritingDocument>>('aiwriting/list', {
  shows: 'documents',
})
export const getcollectList = platform.post<DocumentQuery, PageResult<WritingDocument>>('aiwriting/collectList', {
  shows: 'documents',
})
/** Returns a document that the AI has written. `content` is HTML. */
export const getAiWriteLog = platform.postQuery<DocumentId, { title: string; content: string }>('aiwriting/info')
/** Changes the title of a document. Returns the new title. */
export const wordUpdate = platform.form<DocumentId & { title: string }, string>('aiwriting/updTitle', {
  changes: 'documents',
})
export const wordCopy = platform.form<DocumentId>('aiwriting/copy', { changes: 'documents' })
export const wordDel = platform.form<DocumentId>('aiwriting/del', { changes: 'documents' })
/** Marks a document with a star, or removes the star. */
export const isCollect = platform.form<DocumentId>('aiwriting/collect')
export const syncCloud = platform.form<{ ids: Id }>('aiwriting/syncCloud')

/** Stores the file as a document of the user, so that the editor for Office files can open it. */
export const openUrl = platform.form<
  { url: string; title: string },
  DocumentId & { title: string; createTime: string }
>('aiwriting/openUrl', { changes: 'documents' })
/** Turns HTML into a Word file. Returns the address of the file. */
export const shareWriteFile = platform.post<{ text: string }, string>('aiwriting/html2word')
export const word2pdf = platform.form<DocumentId, string>('aiwriting/word2pdf')
/** Returns pictures of a document's pages. When the conversion has failed, the `status` of the answer is 500. */
export const wordConvertPicture = platform.form<{ page: 3; url: string }, string[], { status?: number }>(
  'common/wordConvertPicture',
)

/**
 * Returns categories of texts. `parentId` 3 returns the categories of templates, 12 those of the library. `labelId` alone returns the
 * subcategories of the category with this label.
 */
export const libraryTypeHierarchy = platform.form<{ parentId?: Id; labelId: string }, LibraryCategory[]>(
  'yx/information/yxlibrary',
)
export const libraryTemplate = platform.form<TemplateQuery, PageResult<LibraryText>>('yx/information/templateTextPage')
/** Opens a template as a new document. `md5Label` consists of the template's `textMd5`, "/" and the `labelId` of a category. */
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
>('aiwritingcollection/addorUpdateFolder', { changes: 'fileCollections' })
export const collectionFileList = platform.post<{ parentId: ''; fileTitle: string }, PageResult<CollectionFolder>>(
  'aiwritingcollection/collectionFileList',
  { shows: 'fileCollections' },
)
export const getFolderById = platform.form<DocumentId, CollectionFolder>('aiwritingcollection/getFolderById', {
  shows: 'fileCollections',
})
/** Returns a folder to which several users send files. The answer only contains the files that the signed-in user has sent. */
export const getFolderBySubmitUserId = platform.form<DocumentId, CollectionFolder>(
  'aiwritingcollection/getFolderBySubmitUserId',
  { shows: 'fileCollections' },
)
export const delFolderById = platform.form<DocumentId>('aiwritingcollection/delFolderById', {
  changes: 'fileCollections',
})
export const delFileById = platform.form<DocumentId>('aiwritingcollection/delFileById', { changes: 'fileCollections' })
export const getWxCode = platform.form<object, unknown>('aiwritingcollection/getWxCode')

/**
 * Checks whether the user may use a paid tool. Code 200: he may use it. Codes 7003 and 7004: he has no uses left. Then `data` contains the
 * text of the dialog that offers him a membership or a payment with points.
 */
export const checks = platform.form<{ key: string }, BuyDialogText | null>('platform-equity/check')
/** Checks whether the user may use a paid tool `count` times. The answer has the same codes as the answer of `checks`. */
export const checkBatch = platform.form<{ key: string; count?: number }, BuyDialogText | null>(
  'platform-equity/checkBatch',
)
/** Checks whether the user may make a presentation. The answer has the same codes as the answer of `checks`. */
export const useEquity = platform.form<{ key: string }, BuyDialogText | null>('platform-equity/useEquity')
/** Pays with points for using a tool once, or `count` times. */
export const usePoints = platform.post<{ key: string; count?: number }>('platform-equity/usePoints', {
  changes: 'points',
})
export const gptkit = platform.post<{ text: string }, AigcDetectionResult>('aiwriting/gptkit')
/** Returns the text in a picture. */
export const takingCharacters = platform.postQuery<{ fileUrl: string }, string>(
  'yx/my-business-card/takingCharacters',
  { changes: 'documents' },
)

/** Whether `content` in a request for proofreading is a text, or the address of a document. */
export const CheckedContentType = { text: 1, document: 2 } as const
export const verifyPremium = platform.form<
  { content: string; type: (typeof CheckedContentType)[keyof typeof CheckedContentType]; fileName?: string },
  DocumentId
>('verify/verifyPremium', { changes: 'documents' })
/** Returns the result of proofreading a text or a document. Code 2001: the proofreading is still running. Code 2002: it has failed. */
export const verifyPremiumResult = platform.form<DocumentId, ProofreadSentence[]>('verify/verifyPremiumResult')
export const verifyPremiumItem = platform.get<{ id: Id }, ProofreadChange[]>('verify/verifyPremiumItem', {
  shows: 'documents',
})
export const verifyPremiumDocument = platform.post<{ recordId: Id; vcData: ProofreadCorrection[] }>(
  'verify/verifyPremiumDocument',
  { changes: 'documents' },
)
/** Returns the address of the corrected document. */
export const verifyPremiumDownload = platform.form<{ recordId: Id }, string>('verify/verifyPremiumDownload')

/** Follows a user, or stops following him. Returns the message to show. */
export const userAttentionYxAdd = platform.post<{ toUserId: Id; toUserType: Id }, string>('userAttention/yxAdd', {
  changes: 'follows',
})
export const yxSearchAttention = platform.post<object, unknown>('userAttention/yxSearchAttention')
export const aigcChat = platform.get<object, unknown>('aigc/chat')
export const setting = platform.get<object, unknown>('contextual/setting')
export const gethistory = platform.get<object, unknown>('quote/history')
export const addhistory = platform.post<object, unknown>('quote/history')
export const getProductListGroup = platform.form<object, unknown>('side/getProductListGroup')
