let correctedAt = -Infinity

/**
 * Call this when a field corrects its text because the user leaves it. He may leave it by tapping 保存, and must be able to read the
 * corrected text before it is saved.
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
