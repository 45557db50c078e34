import {
  DARK_BACKGROUND_STYLE,
  CardHomePageStyle,
  type BusinessCard,
  type CardContactEntry,
  type CardCustomBlock,
} from '@/api/card'
import { getEditableCardFields } from '@/components/people/CardInfo/faceForm'
import { toUploadedFile } from '@/components/media/mediaItems'
import { UploadStatus, type UploadFileItem } from '@/services/files/upload'
import { createDefaultShareTemplate } from '@/store/card'
import { fieldProblem } from '@/utils/pages/useFormCheck'
import { isEmail, isMobileNumber } from '@/utils/text/text'

/** A contact on a business card. `error` is true if the user has typed an impossible value, such as a phone number that is too short. */
export interface ContactEntry extends CardContactEntry {
  error?: boolean
}
export interface CardBlock extends Omit<CardCustomBlock, 'files'> {
  files: UploadFileItem[]
  /** Whether a file of this part of the introduction is being uploaded. */
  loading?: boolean
}
type Face =
  'headImg' | 'name' | 'position' | 'workUnit' | 'mobile' | 'email' | 'detailAddress' | 'longitude' | 'latitude'
type Look = 'layoutId' | 'styleId' | 'bgimgId' | 'bgimg' | 'bgimgStyle' | 'homepageBgImg'
/** The fields of a card that the user edits. The settings from the page for sharing are kept together in `shareTemplate`. */
export interface CardForm extends Pick<BusinessCard, 'id' | Face | Look | 'briefIntroduction' | 'professionInfo'> {
  contactInfo: ContactEntry[]
  diyInfo: CardBlock[]
  shareTemplate: ReturnType<typeof createDefaultShareTemplate>
}

export const createCardEntryId = () => `${Date.now().toString(36)}${Math.random().toString(36).slice(2, 10)}`
const isStored = (path = '') => path.startsWith('http')

const firstContacts = (): ContactEntry[] =>
  [
    { key: 'mobile', title: '手机', cueWord: '请输入手机号' },
    { key: 'email', title: '邮箱', cueWord: '请输入电子邮箱' },
  ].map(entry => ({ ...entry, id: createCardEntryId(), content: '', tooltip: false }))

/**
 * Returns the initial values of the form for a business card: from a stored card, from a draft, or from the little that the app knows about
 * the owner.
 */
export function toCardForm(card: Partial<BusinessCard>): CardForm {
  const { shareTemplateId, welcomeText, isPublicScoped, isWeChatPrivate, isPosterPrivate, isHomePagePrivate } = card
  const template = createDefaultShareTemplate()
  return {
    ...(getEditableCardFields(card, {}) as Pick<BusinessCard, Face>),
    ...({ id: card.id, homepageBgImg: card.homepageBgImg } as Pick<BusinessCard, 'id' | 'homepageBgImg'>),
    layoutId: card.layoutId ?? 5,
    styleId: card.styleId || CardHomePageStyle.classic,
    bgimgId: card.bgimgId ?? '',
    bgimg: card.bgimg ?? '',
    bgimgStyle: card.bgimgStyle ?? DARK_BACKGROUND_STYLE,
    briefIntroduction: card.briefIntroduction ?? '',
    contactInfo: card.contactInfo ?? firstContacts(),
    professionInfo: card.professionInfo ?? [],
    diyInfo: (card.diyInfo ?? []).map(block => {
      const { loading: _, ...fields } = block as CardBlock
      const files = (block.files ?? []).map(({ path, name, tempFilePath: _, ...more }) =>
        toUploadedFile(path, {
          ...more,
          name: name ?? '',
          status: isStored(path) ? UploadStatus.success : UploadStatus.fail,
        }),
      )
      // Files that were never uploaded stay in a list of documents. They are removed from pictures and videos, because they couldn't be
      // shown.
      return {
        ...fields,
        title: block.title ?? '',
        content: block.content ?? '', // without this empty text, the part of the introduction would have no text field
        files: block.key === 'cloud' ? files : files.filter(({ path }) => isStored(path)),
      }
    }),
    shareTemplate: {
      templateId: shareTemplateId ?? template.templateId,
      welcomeText: welcomeText ?? template.welcomeText,
      isPublicScoped: isPublicScoped ?? template.isPublicScoped,
      isWeChatPrivate: !!isWeChatPrivate,
      isPosterPrivate: !!isPosterPrivate,
      isHomePagePrivate: !!isHomePagePrivate,
    },
  }
}

/** Converts the form to the business card that the platform stores. Files are only included if they are uploaded. */
export function toCardRequest({ shareTemplate, ...form }: CardForm) {
  const { templateId: shareTemplateId, ...sharing } = shareTemplate
  const bgimg = form.bgimg.split('?')[0]!
  return {
    ...form,
    bgimg,
    shareTemplateId,
    ...sharing,
    diyInfo: form.diyInfo.map(({ loading: _, files, ...block }) => ({
      ...block,
      files: files.flatMap(({ path, name, size }) => (isStored(path) ? [{ path, name, size }] : [])),
    })),
    // the platform also expects these fields in groups
    templateInfo: { id: form.layoutId },
    backgroundInfo: { id: form.bgimgId, url: bgimg, style: form.bgimgStyle },
    baseInfo: getEditableCardFields(form as Partial<BusinessCard>, {}),
  }
}

const wrongContact = { mobile: '请填写正确的手机号码', email: '请填写正确的邮箱信息' }
const isWrong = {
  mobile: (text: string) => !isMobileNumber(text),
  email: (text: string) => !isEmail(text),
}
/** Whether a contact has an impossible value. Only phone numbers and email addresses are checked. */
export const isWrongContact = ({ key, content }: ContactEntry) => !!isWrong[key as keyof typeof isWrong]?.(content)

export const isUploading = ({ loading, files }: CardBlock) =>
  !!loading || files.some(({ status }) => status === UploadStatus.uploading || status === UploadStatus.wait)

/**
 * Returns the first problem that the user has to solve before he can save his card. The problems are ordered as their fields on the page.
 */
export function findCardFormProblem(form: CardForm) {
  const face: [missing: string, text: string, wrong?: keyof typeof isWrong][] = [
    ['请上传头像信息', form.headImg],
    ['请填写名片姓名', form.name],
    ['请输入手机号', form.mobile, 'mobile'],
    ['请输入电子邮箱', form.email, 'email'],
    ['请输入地址信息', form.detailAddress],
  ]
  for (const [missing, text, wrong] of face) {
    if (!text) return fieldProblem('face', missing)
    if (wrong && isWrong[wrong](text)) return fieldProblem('face', wrongContact[wrong])
  }
  const row = form.contactInfo.findIndex(({ error }) => error)
  if (row >= 0)
    return fieldProblem(`contact-${row}`, wrongContact[form.contactInfo[row]!.key as keyof typeof wrongContact])
  if (!form.briefIntroduction) return fieldProblem('strengths', '请填写我的擅长/优势')
  if (!form.professionInfo.length) return fieldProblem('labels', '请添加行业标签信息')
  if (form.diyInfo.some(isUploading)) return { text: '文件正在上传中,请稍后再提交' }
}
