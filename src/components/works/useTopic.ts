import { ref } from 'vue'
import type { TopicTitles } from '@/api/aiVideo'
import { getSceneSubjectPSubject } from '@/api/painting'
import { quiet } from '@/utils/request'
import { tell } from '@/utils/useBusy'

/** The theme that the studio pages work in, with its parent; without an id the platform names one. */
export function useTopic() {
  const topic = ref<TopicTitles>()
  async function find(id: string | number = '') {
    const answer = await getSceneSubjectPSubject({ id }, quiet).catch(() => undefined)
    if (answer?.code === 200) topic.value = answer.data
    else if (answer) tell(answer)
  }
  return { topic, find }
}
