let at = -Infinity

/** The tap that saves a form also leaves the field one is in: what that has changed is read before it is saved. */
export const noteCorrection = () => {
  at = Date.now()
}
/** A finger that goes on tapping has read nothing yet. */
export function justCorrected() {
  const just = Date.now() - at < 500
  if (just) noteCorrection()
  return just
}
