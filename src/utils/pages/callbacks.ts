/** Named callbacks through which a page hands a result back to its opener. */
export const storeStateCallback: Record<string, (value: string) => void> = { cardAvatarUploaded() {} }
