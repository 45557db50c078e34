import { tell } from '@/utils/state/toast'
import { useRecord } from '@/services/pages/useRecord'
import { creationKinds, type CreationKind } from './creationKinds'

/** The theme that the studio pages work in, with its parent; without an id the platform names one. */
export function useTopic(ask: CreationKind['topic'] = creationKinds.painting.topic) {
  let id: string | number = ''
  const {
    record: topic,
    state,
    failure,
    reload,
  } = useRecord(async () => {
    const answer = await ask(id)
    if (answer.code === 200 && !answer.data) throw answer // nothing can be painted without one
    return answer
  })
  async function load() {
    const answer = await reload()
    if (answer && answer.code !== 200) tell(answer)
    return answer
  }
  function find(wanted: string | number = '') {
    id = wanted
    return load()
  }
  return { topic, state, failure, reload: load, find }
}
