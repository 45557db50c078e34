import { ref } from 'vue'
import { updateCardInfo } from '@/api/card'
import { useStore } from '@/store'
import { useCardStore, type firstTemplate } from '@/store/card'
import { askToLeave } from '@/utils/pages/layers'
import { tell } from '@/utils/state/toast'

export const SWITCHES = ['isPublicScoped', 'isWeChatPrivate', 'isPosterPrivate', 'isHomePagePrivate'] as const
type Switch = (typeof SWITCHES)[number]
type Template = ReturnType<typeof firstTemplate>
/** A switch that the card's record lacks is shown off, and is sent only once it has been used. */
export type Sharing = Omit<Template, Switch> & Partial<Template>

/** How a card is shared. Without a `cardId` the editor below keeps it until there is a card. */
export function useSharing(first: Sharing, cardId?: string) {
  const store = useCardStore()
  const form = ref({ ...first })
  let saved = { ...first }
  askToLeave(() => (['templateId', 'welcomeText'] as const).some(field => form.value[field] !== saved[field]))
  let queue = Promise.resolve()
  let waiting = 0
  /** An older answer must not come after a newer one. */
  function inTurn(work: () => Promise<void>) {
    const done = queue.then(work)
    queue = done.catch(() => {})
    return done
  }

  async function send(flipped: Partial<Sharing> = {}) {
    const { templateId, welcomeText } = form.value
    const next = { ...saved, templateId, welcomeText, ...flipped }
    if (!welcomeText.trim()) throw new Error('欢迎语不能为空')
    if (cardId) {
      const { templateId: shareTemplateId, ...more } = next
      const card = { id: cardId, shareTemplateId, ...more }
      const answer = await updateCardInfo(card).catch(() => undefined)
      if (answer?.code !== 200) throw new Error('设置风格失败，请稍后再试')
      useStore().setUpdateText({ card })
    }
    saved = next
    store.setShareTemplate({ ...store.shareTemplate, ...next })
  }

  return {
    form,
    /** Each flip is sent; in the end the switches show what is saved. */
    flip(name: Switch, on: boolean) {
      form.value[name] = on
      waiting++
      inTurn(() => send({ [name]: on }))
        .catch(tell)
        .finally(() => {
          if (!--waiting) for (const each of SWITCHES) form.value[each] = saved[each]
        })
    },
    save: () => inTurn(send),
  }
}
