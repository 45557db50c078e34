/** A line of a `RecordCard`. With `open`, the user can tap on it; `linkText` is the text of this link. */
export type RecordLine = [label: string, value: string, open?: () => unknown, linkText?: string]

/** Leaves out the lines that are `false`, so that callers can write `condition && [label, value]`. */
export const removeMissingLines = (...lines: (RecordLine | false)[]) => lines.filter(line => line !== false)
