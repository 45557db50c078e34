import { parseJson } from '@/utils/text/text'

/** Returns the prompt of a work. For videos, the prompt is part of a JSON text with the other settings. */
export const extractPromptText = (text?: string | null) => parseJson<{ prompt?: string }>(text, {}).prompt ?? text ?? ''
