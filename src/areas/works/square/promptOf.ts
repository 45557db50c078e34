import { parseJson } from '@/utils/text/text'

/** The words that a work was made from. Videos keep them in JSON text, beside their settings. */
export const promptOf = (text?: string | null) => parseJson<{ prompt?: string }>(text, {}).prompt ?? text ?? ''
