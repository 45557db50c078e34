import { parseJson } from '@/utils/text/text'

/** Returns the description that a work was made from. For videos, it is part of a JSON text with the other settings. */
export const descriptionOf = (text?: string | null) => parseJson<{ prompt?: string }>(text, {}).prompt ?? text ?? ''
