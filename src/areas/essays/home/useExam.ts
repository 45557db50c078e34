import { ref } from 'vue'
import { inBackground } from '@/utils/calls/request'
import { type ExamArea, ExamType, queryShenLunType } from '@/api/essays/essay'
import { ignoreFailure } from '@/utils/calls/reportFault'
import { sameId } from '@/utils/text/id'

/** The exam that the user practises for. */
export interface ExamChoice {
  type: ExamType
  /** The id of the region that holds the exam. Only requests for golden sentences (金句) use this id; all others use `areaCode`. */
  id: string | number
  /**
   * The code of the province or city that holds the exam; 10 for the national exam. Requests for questions, answers and expanded essays
   * contain this code.
   */
  areaCode: string | number
  name: string
}
export const nationalExam: ExamChoice = { type: ExamType.national, id: 1, areaCode: 10, name: '国考' }

/** Shortens the name of an area, such as "广西壮族自治区" to "广西". */
export const shortenAreaName = (name: string) =>
  name.replace(/(回族|壮族|维吾尔)?自治区|特别行政区|行政区|直辖市|地级市|省|市/g, '')

/** The areas that have exams of their own, by the kind of exam. */
export type ExamAreas = Record<typeof ExamType.province | typeof ExamType.city, ExamArea[]>
/** The exam that the user has chosen, and the areas that he can choose from. */
export function useExam() {
  const exam = ref(nationalExam)
  const areas = ref<ExamAreas>({ [ExamType.province]: [], [ExamType.city]: [] })

  async function loadAreas(flags?: typeof inBackground) {
    const answer = await queryShenLunType(undefined, flags).catch(ignoreFailure)
    if (answer?.code !== 200) return
    const [, provinces, cities] = answer.data ?? []
    areas.value = { [ExamType.province]: provinces?.eceAreas ?? [], [ExamType.city]: cities?.eceAreas ?? [] }
    if (!exam.value.name) chooseArea(exam.value.areaCode)
  }
  /** Chooses the exam of an area by its code. The name of the exam stays empty until the areas have loaded. */
  function chooseArea(areaCode: string | number) {
    if (sameId(areaCode, nationalExam.areaCode)) return void (exam.value = nationalExam)
    const isIn = (type: keyof ExamAreas) => areas.value[type].some(area => sameId(area.areaCode, areaCode))
    // Until the areas have loaded, only the length of the code shows whether the area is a city or a province: the code of a city has more
    // digits.
    const isCity = isIn(ExamType.city) || (!isIn(ExamType.province) && String(areaCode).length > 2)
    const type = isCity ? ExamType.city : ExamType.province
    const area = areas.value[type].find(area => sameId(area.areaCode, areaCode))
    exam.value = { type, id: area?.id ?? '', areaCode, name: area ? shortenAreaName(area.name) : '' }
  }
  return { exam, areas, loadAreas, chooseArea }
}
