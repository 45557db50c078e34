import { ref } from 'vue'
import { updateCardInfo } from '@/api/card'
import type { createDefaultShareTemplate } from '@/store/card'
import { pickedCardSharing, savedCardFields } from '@/store/handovers'
import { failWith } from '@/utils/calls/reportFault'
import { accepted } from '@/utils/calls/request'
import { askBeforeLeaving } from '@/utils/pages/layers'
import { createQueue } from '@/utils/state/timing'
import { tellUser } from '@/utils/state/toast'

export const SHARING_SWITCHES = ['isPublicScoped', 'isWeChatPrivate', 'isPosterPrivate', 'isHomePagePrivate'] as const
type Switch = (typeof SHARING_SWITCHES)[number]
type Template = ReturnType<typeof createDefaultShareTemplate>
/** The settings for sharing a card. Switches can be missing: they are shown as off, and are only sent after the user has used them. */
export type SharingSettings = Omit<Template, Switch> & Partial<Template>

/**
 * Edits the settings for sharing a card. Without a `cardId` there is no card yet: then the editor saves them with the card.
 */
export function useCardSharingSettings(first: SharingSettings, cardId?: string) {
  const form = ref({ ...first })
  let saved = { ...first }
  askBeforeLeaving(() => (['templateId', 'welcomeText'] as const).some(field => form.value[field] !== saved[field]))
  let runningCount = 0
  /** Sends the changes of the settings one after the other. Otherwise, an older answer could arrive after a newer one. */
  const queue = createQueue()

  async function send(changed: Partial<SharingSettings> = {}) {
    const { templateId, welcomeText } = form.value
    const next = { ...saved, templateId, welcomeText, ...changed }
    if (!welcomeText.trim()) throw new Error('欢迎语不能为空')
    if (cardId) {
      const { templateId: shareTemplateId, ...more } = next
      const card = { id: cardId, shareTemplateId, ...more }
      await accepted(updateCardInfo(card)).catch(failWith('设置风格失败，请稍后再试'))
      savedCardFields.put(card)
    }
    saved = next
    pickedCardSharing.put(next)
  }

  return {
    form,
    /**
     * Saves one switch of the sharing settings at once. When the platform has answered all running requests, the switches show what is
     * really saved, because a request may have failed.
     */
    flip(name: Switch, on: boolean) {
      form.value[name] = on
      runningCount++
      queue(() => send({ [name]: on }))
        .catch(tellUser)
        .finally(() => {
          if (!--runningCount) for (const switchName of SHARING_SWITCHES) form.value[switchName] = saved[switchName]
        })
    },
    save: () => queue(() => send()),
  }
}
