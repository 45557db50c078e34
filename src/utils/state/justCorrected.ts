let at = -Infinity

/** The tap that saves a form also leaves the field one is in: what that has changed is read before it is saved. */
export const noteCorrection = () => {
  at = Date.now()
}
export const justCorrected = () => Date.now() - at < 500
