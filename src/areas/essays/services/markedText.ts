interface Note {
  label: string
  textInfo?: { text: string; title?: string }[] | null
}
/**
 * A text that the platform's AI has written. `text` contains reference marks such as "[2]". A highlighted passage stands between two equal
 * tags such as "<5>".
 */
export interface AnnotatedDocument {
  title?: string
  text: string
  createTime?: string
  sources?: { title: string }[] | null
  /** The notes under the heading "点睛之笔". */
  materialTagsSearchResult?: Note[] | null
  /** The notes under the heading "参阅金句". Only AI answers have them, expanded essays don't. */
  resultTagsSearchResult?: Note[] | null
  /** The address of the document as a Word file. */
  ossUrl?: string
}
/** A part of the text that is drawn in one style. */
export interface TextPiece {
  text: string
  look: 'plain' | 'passage' | 'mark'
}
/** Notes below the text, under one heading. */
export interface NoteSection {
  title: string
  notes: Note[]
}

/** A highlighted passage. It ends at the next tag with the same number, on the same line. */
const PASSAGE = /<(\d+)>(.*?)<\1>/g
const TAG = /<\d+>/g

/**
 * Splits a text into pieces. `toPieces` turns each match of `pattern` into pieces of its own; the text between the matches stays plain.
 */
function splitText(text: string, pattern: RegExp, toPieces: (match: RegExpMatchArray, count: number) => TextPiece[]) {
  const pieces: TextPiece[] = []
  let start = 0
  let count = 0
  for (const match of text.matchAll(pattern)) {
    pieces.push({ text: text.slice(start, match.index), look: 'plain' }, ...toPieces(match, ++count))
    start = match.index! + match[0].length
  }
  return [...pieces, { text: text.slice(start), look: 'plain' } as TextPiece]
    .map(piece => ({ ...piece, text: piece.text.replace(TAG, '') }))
    .filter(({ text }) => text)
}
/** Returns the pieces of an AI answer. Its reference marks are shown, but its passages aren't highlighted. */
export const getAnswerPieces = ({ text }: AnnotatedDocument) =>
  splitText((text ?? '').replace(TAG, '').replace(/\n\n/g, '\n'), /\[\d+\]/g, ([mark]) => [
    { text: mark, look: 'mark' },
  ])
/** Returns the pieces of an expanded essay. Its passages are highlighted and numbered from the first to the last. */
export const getExpandedEssayPieces = ({ text }: AnnotatedDocument) =>
  splitText(text ?? '', PASSAGE, ([, , passage], count) => [
    { text: passage!, look: 'passage' },
    { text: `[${count}]`, look: 'mark' },
  ])
export const joinTextPieces = (pieces: TextPiece[]) => pieces.map(({ text }) => text).join('')

const sources = ({ sources }: AnnotatedDocument) => sources?.map(({ title }) => ({ label: title }))
const existingSections = (sections: { title: string; notes?: Note[] | null }[]) =>
  sections.filter((section): section is NoteSection => !!section.notes)

const allOfAnswer = (document: AnnotatedDocument) => [
  { title: '【金句引用】', notes: sources(document) },
  { title: '【点睛之笔】', notes: document.materialTagsSearchResult },
  { title: '【参阅金句】', notes: document.resultTagsSearchResult },
]
export const getAnswerNoteSections = (document: AnnotatedDocument) => existingSections(allOfAnswer(document))
export const getMaterialNotesSection = ({ materialTagsSearchResult }: AnnotatedDocument): NoteSection => ({
  title: '点睛之笔',
  notes: (materialTagsSearchResult ?? []).map(note => ({ ...note, label: `${note.label ?? ''}。` })),
})
export const getExpandedEssayNoteSections = (document: AnnotatedDocument) => [
  ...(document.sources?.length ? existingSections([{ title: '数据来源', notes: sources(document) }]) : []),
  getMaterialNotesSection(document),
]

/** The notes as plain text. The heading is written even when there are no notes. */
const sectionText = ({ title, notes }: { title: string; notes?: Note[] | null }) =>
  `${title}\n${(notes ?? [])
    .map(({ label, textInfo }, index) =>
      [
        `[${index + 1}]${label ?? ''}\n`,
        ...(textInfo ?? []).map(({ text, title }) => `${text ?? ''}来源${title ?? ''}\n`),
      ].join(''),
    )
    .join('')}`
const notesOfAnswer = (document: AnnotatedDocument) => allOfAnswer(document).map(sectionText).join('')

export const getAnswerAsText = (document: AnnotatedDocument) =>
  joinTextPieces(getAnswerPieces(document)) + notesOfAnswer(document)
/** Returns the text of an expanded essay for copying. With `polished`, for a polished manuscript, it also contains the sources. */
export const getExpandedEssayAsText = (document: AnnotatedDocument, polished = false) =>
  [
    joinTextPieces(getExpandedEssayPieces(document)),
    '\n',
    polished ? sectionText({ title: '【数据来源】', notes: sources(document) }) : '',
    sectionText({ title: '【点睛之笔】', notes: document.materialTagsSearchResult }),
  ].join('')

const escaped = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;')
/** Returns the HTML from which the platform makes a Word file. */
export const getAnswerAsWordHtml = (document: AnnotatedDocument) =>
  [
    ...getExpandedEssayPieces(document).map(({ text, look }) =>
      look === 'plain' ? escaped(text) : `<span>${escaped(text)}</span>`,
    ),
    '\n',
    escaped(notesOfAnswer(document)),
  ]
    .join('')
    .replace(/\n/g, '<br>')
