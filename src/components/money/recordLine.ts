/** A fact in one line; one with a third part leads on, and says how. */
export type RecordLine = [label: string, value: string, open?: () => unknown, how?: string]

/** The lines that hold: `false` leaves one out. */
export const recordLines = (...lines: (RecordLine | false)[]) => lines.filter(line => line !== false)
