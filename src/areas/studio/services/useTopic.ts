import { tellUser } from '@/utils/state/toast'
import { useRecord } from '@/services/pages/useRecord'
import { creationKinds, type CreationKind } from './creationKinds'

/** The theme of a new work, with its category. Without an id, the platform chooses a theme. */
export function useTopic(request: CreationKind['topic'] = creationKinds.painting.topic) {
  let id: string | number = ''
  const {
    record: topic,
    state,
    failure,
    reload,
  } = useRecord(async () => {
    const answer = await request(id)
    if (answer.code === 200 && !answer.data) throw answer // no work can be created without a theme
    return answer
  })
  async function load() {
    const answer = await reload()
    if (answer && answer.code !== 200) tellUser(answer)
    return answer
  }
  function find(topicId: string | number = '') {
    id = topicId
    return load()
  }
  return { topic, state, failure, reload: load, find }
}
