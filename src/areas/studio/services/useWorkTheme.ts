import { showLoadFailure } from '@/utils/state/toast'
import { useRecord } from '@/services/pages/useRecord'
import { creationKinds, type CreationKind } from './creationKinds'

/**
 * Loads the theme of a new work, with its category. `find` loads the theme with the given id; without an id, the platform chooses a theme.
 */
export function useWorkTheme(request: CreationKind['topic'] = creationKinds.painting.topic) {
  let id: string | number = ''
  const { record: topic, ...theme } = useRecord(async () => {
    const answer = await showLoadFailure(request(id))
    // an answer without a theme counts as a failure, because no work can be created without one
    if (answer.code === 200 && !answer.data) throw answer
    return answer
  })
  function find(topicId: string | number = '') {
    id = topicId
    return theme.reload()
  }
  return { topic, ...theme, find }
}
