import { expect, test } from 'vitest'
import type { PublishedJob } from '@/api/jobs'
import { formatSalary } from '@/components/cards/salary'
import { shortenInMiddle, shortenRegionName, shortenJobTitle } from '@/areas/jobs/services/job'
import { selectBenefits } from '@/areas/jobs/services/jobOptions'
import {
  cleanTitle,
  createEmptyPosition,
  convertDraftToPositionForm,
  toPositionForm,
  isValidJobTitle,
  findPositionProblems,
  toPositionDraft,
  toJobPosting,
  findWageProblem,
  formatWage,
} from '@/areas/jobs/publishJob/position'
import { createEmptyService, findServiceProblem } from '@/areas/consult/publishConsultation/consultService'

const published = {
  productName: '前端开发',
  detailedDescription: '写界面',
  images: [{ url: 'https://s/oss/film.mp4?frame', id: 7 }, { url: 'https://s/oss/a.png' }],
  video: { id: 3, url: 'https://s/oss/film.mp4', name: 'film.mp4' },
  categoryId: 112,
  categoryName: '前端开发',
  oneCategoryId: 11,
  workNature: 1,
  workNatureName: '全职',
  benefits: '1,2',
  benefitsName: '五险一金,双休',
  workExperience: 0,
  workExperienceName: '不限',
  educationRequirement: 3,
  educationRequirementName: '本科',
  jobTag: '',
  salaryNegotiable: false,
  minSalary: 8000,
  maxSalary: null,
  companyName: '知衡',
  workAddress: '文华路88号',
  workLongitude: 120.1,
  workLatitude: 30.2,
  price: 500,
  expectedDuration: null,
  isPublic: 0,
  stockNum: 2,
  executorId: 1003,
  executorName: '周慕云',
} as unknown as PublishedJob

test('a published position and its draft open with the same values again', () => {
  const form = toPositionForm(published)
  expect(findPositionProblems(form)).toEqual({})
  const sent = toJobPosting(form)
  expect(sent).toMatchObject({
    jobName: '前端开发',
    images: [{ id: 7 }, { src: 'https://s/oss/a.png', name: 'a.png' }],
    video: { id: 3, src: 'https://s/oss/film.mp4', name: 'film.mp4' },
    workExperience: 0,
    jobTag: '',
    minSalary: '8000',
    maxSalary: '',
    jobNumber: '2',
    isPublic: 0,
  })
  const reopened = convertDraftToPositionForm(JSON.parse(JSON.stringify(toPositionDraft(form))))
  expect(toJobPosting(reopened)).toEqual(sent)
  expect(reopened.choices).toEqual(form.choices)
  expect(toJobPosting(convertDraftToPositionForm({}))).toEqual(toJobPosting(createEmptyPosition()))
  const withoutVideo = toJobPosting({ ...form, media: form.media.filter(({ isVideo }) => !isVideo) })
  expect(withoutVideo.video).toEqual({ id: 3, src: null, name: 'film.mp4' }) // the backend needs the id of the video that was removed
})

test.each([
  [{ price: '0.015' }, 'price'],
  [{ price: '0.00' }, 'price'],
  [{ price: '0.01' }, undefined],
  [{ jobNumber: '1.5' }, 'jobNumber'],
  [{ jobNumber: '0' }, 'jobNumber'],
  [{ wage: { salaryNegotiable: false, min: 'abc', max: '' } }, 'wage'],
  [{ category: { parent: { id: 11, title: '' } } }, 'category'],
])('a position with %o reports a problem at the field: %s', (change, field) => {
  expect(Object.keys(findPositionProblems({ ...toPositionForm(published), ...change }))).toEqual(field ? [field] : [])
})

test.each([
  ['', '', '请填写薪资范围', '面议'],
  ['8000', '8000', '最低薪资必须小于最高薪资', '8000元 - 8000元'],
  ['9000', '10000', '', '9000元 - 10000元'],
  ['', '9000', '', '最高9000元'],
  ['9000', '', '', '9000元起'],
])('a salary from "%s" to "%s" reports "%s" and is shown as "%s"', (min, max, problem, title) => {
  expect(findWageProblem({ salaryNegotiable: false, min, max })).toBe(problem)
  expect(formatWage({ salaryNegotiable: false, min, max })).toBe(title)
})

test('titles are checked and cleaned, long names are shortened, and the option "no benefits" excludes all others', () => {
  expect(['产品经理', 'UI设计师', 'java8', 'java', '123'].map(isValidJobTitle)).toEqual([
    true,
    true,
    true,
    false,
    false,
  ])
  expect(cleanTitle('店长！（夜班）、兼职/早*')).toBe('店长（夜班）、兼职/早*')
  expect([shortenRegionName('香港特别行政区'), shortenJobTitle('资深法律编辑兼短视频脚本')]).toEqual([
    '香港...政区',
    '资深法律编......兼短视频脚本',
  ])
  expect(shortenInMiddle('12345', 5, 2, 2, '…')).toBe('12345')
  expect([{ minSalaryK: 8 }, { maxSalaryK: 8 }, { salaryNegotiable: true }].map(formatSalary)).toEqual([
    '8起',
    '最高8',
    '面议',
  ])
  expect([selectBenefits([0, 2], [0], 0), selectBenefits([2, 0], [2], 0), selectBenefits([], [2], 0)]).toEqual([
    [2],
    [0],
    [0],
  ])
})

test.each([
  [{ detailedDescription: ` ${'说'.repeat(29)} ` }, '服务简介最少输入30个字'],
  [{ executorId: '' }, '服务商不能为空'],
  [{ price: '0.5' }, '付费咨询最低1元/分，最高不超过100元/分钟(6000元/小时)。'],
  [{ price: '' }, '单价不能为空!'],
  [{}, undefined],
])('a consultation service with %o reports: %s', (change, problem) => {
  const service = {
    ...createEmptyService(),
    detailedDescription: '说'.repeat(30),
    executorId: 1002,
    businessDays: [{ dayOfWeeks: [1], businessHours: [] }],
  }
  expect(findServiceProblem({ ...service, ...change })?.text).toBe(problem)
})
