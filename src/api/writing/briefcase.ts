import type { ScannedCard } from '@/api/card'
import { briefcase } from '@/api/services'
import type { PackProduct } from '@/api/shopping/platformOrder'
import type { PageQuery, PageResult } from '@/utils/calls/request'
import type { Id } from '@/utils/text/id'

interface ById {
  id: Id
}

/** A region of the country. `odAreas` contains the regions within it: a province contains cities, a city contains districts. */
export interface OdAreaNode {
  id?: Id
  name: string
  odAreas?: OdAreaNode[]
}
export interface OdDepartment {
  id: Id
  name: string
  odDeparts?: { id: Id; name: string }[]
}

/**
 * The texts that the AI uses to write a document: 1 official texts and the user's own, 2 only official texts, 3 only the user's own texts.
 */
export type DraftDataSource = 1 | 2 | 3
/** Limits the texts that the AI uses: to a region, to one of its departments, and to official texts or the user's own. */
export interface TextSourceScope {
  areaId: Id
  departId: Id
  dataId: DraftDataSource
}

/** The kinds of documents: everyday documents, national standards, documents of the Communist Party. */
export const DraftThemeCategory = { everyday: 1, standard: 2, party: 3 } as const
export type DraftThemeCategory = (typeof DraftThemeCategory)[keyof typeof DraftThemeCategory]
export interface DraftTheme {
  /** The id of the form for this kind of document; empty when there is none. */
  id: Id
  title: string
  intro?: string
  icon?: string
  boxTitle?: string
  placeholder?: string
}
export interface DraftThemeGroup {
  title: string
  typeList?: DraftTheme[]
}
interface ThemeQuery extends PageQuery {
  type?: DraftThemeCategory
}

export interface DraftRecord extends TextSourceScope {
  id?: Id
  title: string
  keyWords: string
  createTime: string
  /** The address of the finished document. */
  ossUrl?: string
  /**
   * From which input the AI has written the document. 1 or more: from a form, and the number is the id of the form. Any other number: from
   * keywords.
   */
  type: number
  /** The values that the user has entered into the form, as JSON text. */
  data?: string
}
/** The value of `status` when the platform couldn't write the document. */
export const DRAFT_STATUS_FAILED = -1
export interface DraftJobStatus {
  /** `DRAFT_STATUS_FAILED` when the platform couldn't write the document. Any other number: it is still being written, or finished. */
  status: number
  /** The address of the finished document. Empty while the platform is writing it. */
  ossUrl?: string
  /** The address of a second version of the document, which names its sources. */
  extraOssUrl?: string
  logsList?: { node: string; nodeText: string; status: number }[]
}

/** How the user fills in a field of a form. */
export const InputType = { line: 1, choice: 2, text: 4, date: 5 } as const
export interface DocumentFormField extends ById {
  title: string
  paramName: string
  inputType: (typeof InputType)[keyof typeof InputType]
  isRequired: 0 | 1
  placeholder?: string
  optionArray?: { name: string; value: string }[]
  defaultValue?: string
}
export interface DocumentForm {
  title: string
  icon?: string
  boxTitle: string
  intro?: string
  options?: DocumentFormField[]
}
export interface FormInputRecord extends ById {
  inputName: string
  inputValue: string
}
/** A field of a form. The app sends it to load or delete the texts that the user has entered into this field before. */
interface FieldInputs {
  type: Id
  inputName: string
}

export interface PolishRecord extends ById {
  originalContent: string
  createTime: string
}
export interface PhotoTextRecord extends ById {
  characterContent: string
  imgUrl: string
  updateTime: string
}

export const queryEreaLevel = briefcase.post<void, OdAreaNode[]>('queryEreaLevel')
export const queryDepartLevel = briefcase.post<ById, OdDepartment[]>('queryDepartLevel')

export const hotList = briefcase.post<ThemeQuery, PageResult<DraftTheme>>('hotList')
export const commonList = briefcase.post<ThemeQuery, PageResult<DraftTheme>>('commonList')
export const groupList = briefcase.post<
  { page: 1; type?: DraftThemeCategory; search?: string },
  DraftThemeGroup[] | null
>('groupList')

/**
 * Makes the AI write a document from keywords. Returns the id with which the app requests the progress. `dataType` contains the kinds of
 * texts that the AI may use, as numbers joined by ","; empty for all kinds.
 */
export const referenceDetails = briefcase.post<TextSourceScope & { keyWords: string; dataType: string }, Id>(
  'referenceDetails',
  { changes: ['aiUses', 'documents'] },
)
/**
 * Makes the AI write a document from a form. Returns the id with which the app requests the progress. `data` contains the user's entries by
 * the `paramName` of the fields.
 */
export const getDocumentResolution = briefcase.post<
  TextSourceScope & ById & { data: Record<string, string | number> },
  Id
>('getDocumentResolution', { changes: ['aiUses', 'documents'] })
export const getReferenceDetailsById = briefcase.post<ById, DraftJobStatus>('getReferenceDetailsById')
export const getReferenceDetailsList = briefcase.post<PageQuery, PageResult<DraftRecord>>('getReferenceDetailsList', {
  shows: 'documents',
})

export const findForm = briefcase.post<ById, DocumentForm>('findForm')
export const getOdLogRecordsList = briefcase.post<FieldInputs, FormInputRecord[]>('getOdLogRecordsList')
export const clearedList = briefcase.post<FieldInputs>('clearedList')
export const deleteSingleRecords = briefcase.post<ById>('deleteSingleRecords')

export const manuscriptPolishing = briefcase.post<TextSourceScope & { content: string }, Id>('manuscriptPolishing', {
  changes: 'aiUses',
})
export const PolishingStatus = { running: 0, done: 1, failed: 2 } as const
/** Returns whether the AI has finished polishing a text. `PolishingStatus` contains the values of `status`. */
export const finalExpansionResultDetail = briefcase.post<ById, ById & { status: 0 | 1 | 2 }>(
  'finalExpansionResultDetail',
)
export const finalExpansionResultList = briefcase.post<PageQuery & { keywords: string }, PageResult<PolishRecord>>(
  'finalExpansionResultList',
  { shows: 'documents' },
)

export const getTakingCharactersList = briefcase.post<PageQuery & { text: string }, PageResult<PhotoTextRecord>>(
  'getTakingCharactersList',
  { shows: 'documents' },
)
export const editTakingCharacter = briefcase.post<ById & { characterContent: string }>('editTakingCharacter', {
  changes: 'documents',
})
export const deleteTakingCharactersById = briefcase.post<{ ids: Id[] }>('deleteTakingCharactersById', {
  changes: 'documents',
})
export const identifyBusinessCardInfo = briefcase.post<{ frontImg: string; reverseImg: string }, ScannedCard>(
  'identifyBusinessCardInfo',
)

/** Returns products that the user can buy so that the AI writes documents for him. The app only offers the first one. */
export const queryAiDocumentProduct = briefcase.post<void, PackProduct[]>('queryAiDocumentProduct')

/** Returns how many hours of work the AI has saved for this user. */
export const userSavetime = briefcase.post<void, number>('userSavetime', { shows: 'documents' })
/** Returns how many hours of work the AI has saved for all users together, and the number of these users. */
export const allProvinceUserSavetime = briefcase.post<void, { savetimeNum: number; userNum: number }>(
  'allProvinceUserSavetime',
)
