import { ref } from 'vue'
import { silent } from '@/utils/calls/request'
import { queryShenLunType, type ExamArea } from '@/areas/essays/api/essay'
import { sameId } from '@/utils/text/id'

/** The exam that the user practises for: 1 the national one, 2 that of a province, 3 that of a city. */
export interface ExamChoice {
  type: 1 | 2 | 3
  /** How golden sentences name it. */
  id: string | number
  /** How questions, answers and expansions name it. */
  areaCode: string | number
  name: string
}
export const nationalExam: ExamChoice = { type: 1, id: 1, areaCode: 10, name: '国考' }

/** What remains of an area's name: "广西" of "广西壮族自治区". */
export const shortName = (name: string) =>
  name.replace(/(回族|壮族|维吾尔)?自治区|特别行政区|行政区|直辖市|地级市|省|市/g, '')

/** The chosen exam, and the areas one can choose from. */
export function useExam() {
  const exam = ref(nationalExam)
  const areas = ref<{ 2: ExamArea[]; 3: ExamArea[] }>({ 2: [], 3: [] })

  async function loadAreas(flags?: typeof silent) {
    const answer = await queryShenLunType(undefined, flags).catch(() => undefined)
    if (answer?.code !== 200) return
    const [, provinces, cities] = answer.data ?? []
    areas.value = { 2: provinces?.eceAreas ?? [], 3: cities?.eceAreas ?? [] }
    if (!exam.value.name) take(exam.value.areaCode)
  }
  /** The exam that a page was opened for; the areas tell its name. */
  function take(areaCode: string | number) {
    if (sameId(areaCode, nationalExam.areaCode)) return void (exam.value = nationalExam)
    const type = areas.value[3].some(area => sameId(area.areaCode, areaCode)) ? 3 : 2
    const area = areas.value[type].find(area => sameId(area.areaCode, areaCode))
    exam.value = { type, id: area?.id ?? '', areaCode, name: area ? shortName(area.name) : '' }
  }
  return { exam, areas, loadAreas, take }
}
