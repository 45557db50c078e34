import type { JobPosting, PublishedJob } from '@/api/jobs'
import { getVideoFrameUrl, toUploadedFile } from '@/components/media/mediaItems'
import { UploadStatus, type UploadFileItem } from '@/services/files/upload'
import { createTitleChecker } from '@/utils/text/titleRules'
import type { ChosenJobOptions, JobChoices } from '@/areas/jobs/services/jobOptions'
import type { JobCategoryChoice } from '@/areas/jobs/services/useJobSearch'
import type { Id } from '@/utils/text/id'

export interface Wage {
  salaryNegotiable: boolean
  /** `min` and `max` are the lowest and the highest wage in yuan, as the user has typed them. One of them may be empty. */
  min: string
  max: string
}
export interface WorkPlaceForm {
  workAddress: string
  workLongitude: number | null
  workLatitude: number | null
  /** The codes of the regions where the place of work is. They are empty until the app has looked them up. */
  workProvince: string
  workCity: string
  workDistrict: string
}
/** The fields of the form with which the user publishes a position. */
export interface PositionForm {
  jobName: string
  jobDescription: string
  media: UploadFileItem[]
  /**
   * The video that the backend has stored for this position. Its id is also sent when the user has removed or replaced the video, so that
   * the backend knows which video he has changed.
   */
  storedVideo: { id: Id | null; name: string | null }
  category: JobCategoryChoice
  choices: JobChoices
  wage: Wage
  companyName: string
  place: WorkPlaceForm
  price: string
  expectedDuration: string
  jobNumber: string
  isPublic: number
  executor: { id: Id; name: string }
}
const unlimited = (): ChosenJobOptions => ({ id: '', title: '不限' })
export const createEmptyWorkPlace = (): WorkPlaceForm => ({
  workAddress: '',
  workLongitude: null,
  workLatitude: null,
  workProvince: '',
  workCity: '',
  workDistrict: '',
})
export const createEmptyPosition = (): PositionForm => ({
  jobName: '',
  jobDescription: '',
  media: [],
  storedVideo: { id: null, name: null },
  category: {},
  choices: { workExperience: unlimited(), educationRequirement: unlimited(), jobTag: unlimited() },
  wage: { salaryNegotiable: true, min: '', max: '' },
  companyName: '',
  place: createEmptyWorkPlace(),
  price: '',
  expectedDuration: '',
  jobNumber: '',
  isPublic: 1,
  executor: { id: '', name: '' },
})

// --- checks of the form ---
export const JOB_TITLE_RULE = '可输入纯汉字，或者由汉字、英文、数字的至少两种组成，可以输入空格、/、*、（）和、'
export const { clean: cleanTitle, passes: isValidJobTitle } = createTitleChecker('/*()、（）')

const isYuan = (text: string) => /^\d+(\.\d{1,2})?$/.test(text)
export const formatWage = ({ salaryNegotiable, min, max }: Wage) => {
  if (salaryNegotiable || (!min && !max)) return '面议'
  if (!max) return `${min}元起`
  return min ? `${min}元 - ${max}元` : `最高${max}元`
}
/** Returns what is wrong with a wage; '' when it is valid. */
export function findWageProblem({ salaryNegotiable, min, max }: Wage) {
  if (salaryNegotiable) return ''
  if (!min && !max) return '请填写薪资范围'
  if ([min, max].some(text => text && !isYuan(text))) return '请输入数字'
  return min && max && Number(min) >= Number(max) ? '最低薪资必须小于最高薪资' : ''
}

export type PositionField =
  'jobName' | 'jobDescription' | 'category' | 'workNature' | 'wage' | 'companyName' | 'place' | 'price' | 'jobNumber'
/** Returns what is missing or wrong in the form of a position, by field and in the order of the form. A draft may be incomplete. */
export function findPositionProblems(form: PositionForm) {
  const { category, choices, place, price, jobNumber } = form
  const found: [PositionField, boolean, string][] = [
    ['jobName', !form.jobName.trim(), JOB_TITLE_RULE],
    ['jobDescription', !form.jobDescription.trim(), '请输入职位描述'],
    ['category', !category.child?.id, '请选择职位分类'],
    ['workNature', (choices.workNature?.id ?? '') === '', '请选择工作性质'],
    ['wage', !!findWageProblem(form.wage), findWageProblem(form.wage)],
    ['companyName', !form.companyName.trim(), '请输入招工单位名称'],
    ['place', !place.workAddress, '请选择工作地点'],
    ['price', !isYuan(price) || !Number(price), '请输入推荐费'],
    ['jobNumber', !/^\d+$/.test(jobNumber) || !Number(jobNumber), '请输入职位数量'],
  ]
  return Object.fromEntries(found.filter(([, wrong]) => wrong).map(([field, , text]) => [field, text])) as Partial<
    Record<PositionField, string>
  >
}
export const isUploading = ({ media }: PositionForm) => media.some(({ status }) => status !== UploadStatus.success)

// --- from the form to the backend ---
const nameInStorage = (path: string) => path.split('/').pop()!
/**
 * Describes a picture of a position for the backend. If the backend has stored the picture already, the request must contain all fields
 * that the backend has sent for this picture.
 */
const imageOf = (src: string, { path, image }: UploadFileItem) => ({
  name: nameInStorage(path),
  ...(image as object),
  src,
})

export function toJobPosting(form: PositionForm): JobPosting {
  const { media, storedVideo, category, choices, wage, place, executor } = form
  const video = media.find(({ isVideo }) => isVideo)
  const idOf = (key: keyof JobChoices) => choices[key]?.id ?? ''
  return {
    jobName: form.jobName.trim(),
    jobDescription: form.jobDescription.trim(),
    images: [
      ...(video ? [imageOf(getVideoFrameUrl(video.path), video)] : []),
      ...media.filter(({ isVideo }) => !isVideo).map(picture => imageOf(picture.path, picture)),
    ],
    video: {
      id: storedVideo.id,
      name: video ? (video.storedName as string) || nameInStorage(video.path) : storedVideo.name,
      src: video?.path ?? null,
    },
    categoryId: category.child?.id ?? '',
    workNature: idOf('workNature'),
    benefits: String(idOf('benefits')),
    workExperience: idOf('workExperience'),
    educationRequirement: idOf('educationRequirement'),
    jobTag: idOf('jobTag'),
    salaryNegotiable: wage.salaryNegotiable,
    minSalary: wage.salaryNegotiable ? '' : wage.min,
    maxSalary: wage.salaryNegotiable ? '' : wage.max,
    companyName: form.companyName.trim(),
    ...place,
    price: form.price,
    expectedDuration: form.expectedDuration,
    jobNumber: form.jobNumber,
    isPublic: form.isPublic,
    executorId: executor.id,
    flag: true,
  }
}

/** A draft also contains the names of the chosen options, so that the form can show them before their lists have loaded. */
export interface PositionDraft extends JobPosting {
  benefitsTitle: string
  categoryTitle: string
  workNatureTitle: string
  workExperienceTitle: string
  educationRequirementTitle: string
  jobTagTitle: string
}
export function toPositionDraft(form: PositionForm): PositionDraft {
  const titleOf = (key: keyof JobChoices) => form.choices[key]?.title ?? ''
  return {
    ...toJobPosting(form),
    benefitsTitle: titleOf('benefits'),
    categoryTitle: form.category.child?.title ?? '',
    workNatureTitle: titleOf('workNature'),
    workExperienceTitle: titleOf('workExperience'),
    educationRequirementTitle: titleOf('educationRequirement'),
    jobTagTitle: titleOf('jobTag'),
  }
}

// --- from the backend to the form ---
const text = (figure?: number | string | null) => String(figure ?? '')

interface StoredVideo {
  id?: Id | null
  name?: string | null
  src?: string | null
}
/**
 * Returns the pictures and the video of a position for the form. When there is a video, it replaces the first picture, which is only a
 * frame of the video.
 */
function mediaFrom(images: { src: string }[] = [], video?: StoredVideo | null) {
  const media = images.map((image, place) =>
    toUploadedFile(image.src, { _id: `${place} ${image.src}`, name: nameInStorage(image.src), image }),
  )
  if (video?.src)
    media.splice(0, 1, toUploadedFile(video.src, { isVideo: true, storedName: video.name, image: images[0] }))
  return media
}
/** Reads the fields that have the same names in a draft and in a published position. */
function readCommon(record: Partial<Omit<JobPosting, 'video'>> & { video?: StoredVideo | null }): PositionForm {
  const blank = createEmptyPosition()
  return {
    ...blank,
    storedVideo: { id: record.video?.id ?? null, name: record.video?.name ?? null },
    wage: {
      salaryNegotiable: record.salaryNegotiable ?? true,
      min: text(record.minSalary),
      max: text(record.maxSalary),
    },
    companyName: record.companyName ?? '',
    place: {
      workAddress: record.workAddress ?? '',
      workLongitude: record.workLongitude ?? null,
      workLatitude: record.workLatitude ?? null,
      workProvince: record.workProvince ?? '',
      workCity: record.workCity ?? '',
      workDistrict: record.workDistrict ?? '',
    },
    price: text(record.price),
    expectedDuration: text(record.expectedDuration),
    isPublic: record.isPublic ?? 1,
  }
}
function choicesFrom(entries: [keyof JobChoices, Id | null | undefined, string | null | undefined][]): JobChoices {
  const blank = createEmptyPosition().choices
  return Object.fromEntries(
    entries.map(([key, id, title]) => [key, (id ?? '') === '' ? blank[key] : { id, title: title ?? '' }]),
  )
}

/** The backend sends a published position without the codes of its regions, so the app looks them up again. */
export function toPositionForm(job: PublishedJob): PositionForm {
  const common = readCommon({ ...job, images: undefined })
  return {
    ...common,
    jobName: job.productName ?? '',
    jobDescription: job.detailedDescription ?? '',
    media: mediaFrom(
      job.images?.map(({ url, ...image }) => ({ ...image, src: url })),
      job.video && { ...job.video, src: job.video.url },
    ),
    category: {
      parent: { id: job.oneCategoryId ?? '', title: '' },
      child: { id: job.categoryId ?? '', title: job.categoryName ?? '' },
    },
    choices: choicesFrom([
      ['workNature', job.workNature, job.workNatureName],
      ['benefits', job.benefits, job.benefitsName?.replace(/,/g, ';')],
      ['workExperience', job.workExperience, job.workExperienceName],
      ['educationRequirement', job.educationRequirement, job.educationRequirementName],
      ['jobTag', job.jobTag, job.jobTagName],
    ]),
    place: { ...common.place, workProvince: '', workCity: '', workDistrict: '' },
    jobNumber: text(job.stockNum),
    executor: { id: job.executorId ?? '', name: job.executorName ?? '' },
  }
}
export function convertDraftToPositionForm(draft: Partial<PositionDraft>): PositionForm {
  return {
    ...readCommon(draft),
    jobName: draft.jobName ?? '',
    jobDescription: draft.jobDescription ?? '',
    media: mediaFrom(draft.images, draft.video),
    category: draft.categoryId ? { child: { id: draft.categoryId, title: draft.categoryTitle ?? '' } } : {},
    choices: choicesFrom([
      ['workNature', draft.workNature, draft.workNatureTitle],
      ['benefits', draft.benefits, draft.benefitsTitle],
      ['workExperience', draft.workExperience, draft.workExperienceTitle],
      ['educationRequirement', draft.educationRequirement, draft.educationRequirementTitle],
      ['jobTag', draft.jobTag, draft.jobTagTitle],
    ]),
    jobNumber: text(draft.jobNumber),
    executor: { id: draft.executorId ?? '', name: '' },
  }
}
