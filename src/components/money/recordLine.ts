/** A fact in one line. With `open` a tap leads on, under the words `how`. */
export type RecordLine = [label: string, value: string, open?: () => unknown, how?: string]

/** Leaves out the lines that are `false`. */
export const recordLines = (...lines: (RecordLine | false)[]) => lines.filter(line => line !== false)
