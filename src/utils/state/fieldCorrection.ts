let correctedAt = -Infinity

/**
 * To be called when a field has corrected its text because the user has left the field. If he left it by tapping 保存, the form must not be
 * saved before he can read the corrected text.
 */
export const rememberFieldCorrection = () => {
  correctedAt = Date.now()
}
/**
 * Whether a field was corrected in the last half second. Then don't save the form, because the user can't have read the new text. Each
 * further tap within that time starts the half second again.
 */
export function wasFieldJustCorrected() {
  const isRecent = Date.now() - correctedAt < 500
  if (isRecent) rememberFieldCorrection()
  return isRecent
}
