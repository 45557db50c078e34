interface Note {
  label: string
  textInfo?: { text: string; title?: string }[] | null
}
/** A text that the platform writes. Its body carries reference marks such as "[2]" and, around a highlighted passage, two equal tags such as "<5>". */
export interface MarkedDocument {
  title?: string
  text: string
  createTime?: string
  sources?: { title: string }[] | null
  /** "点睛之笔". */
  materialTagsSearchResult?: Note[] | null
  /** "参阅金句"; answers alone have them. */
  resultTagsSearchResult?: Note[] | null
  /** The document as a Word file. */
  ossUrl?: string
}
/** A stretch of the body, drawn in one way. */
export interface Piece {
  text: string
  look: 'plain' | 'passage' | 'mark'
}
/** What stands below the body. */
export interface NoteSection {
  title: string
  notes: Note[]
}

/** A passage ends on its own line, at the next tag with the same number. */
const PASSAGE = /<(\d+)>(.*?)<\1>/g
const TAG = /<\d+>/g

/** Cuts a text at what `found` matches. */
function cut(text: string, found: RegExp, draw: (match: RegExpMatchArray, count: number) => Piece[]) {
  const pieces: Piece[] = []
  let from = 0
  let count = 0
  for (const match of text.matchAll(found)) {
    pieces.push({ text: text.slice(from, match.index), look: 'plain' }, ...draw(match, ++count))
    from = match.index! + match[0].length
  }
  return [...pieces, { text: text.slice(from), look: 'plain' } as Piece]
    .map(piece => ({ ...piece, text: piece.text.replace(TAG, '') }))
    .filter(({ text }) => text)
}
/** An answer shows its references; its passages are not highlighted. */
export const answerPieces = ({ text }: MarkedDocument) =>
  cut((text ?? '').replace(TAG, '').replace(/\n\n/g, '\n'), /\[\d+\]/g, ([mark]) => [{ text: mark, look: 'mark' }])
/** An expansion highlights its passages and numbers them in their order. */
export const expansionPieces = ({ text }: MarkedDocument) =>
  cut(text ?? '', PASSAGE, ([, , passage], count) => [
    { text: passage!, look: 'passage' },
    { text: `[${count}]`, look: 'mark' },
  ])
export const plainPieces = (pieces: Piece[]) => pieces.map(({ text }) => text).join('')

const sources = ({ sources }: MarkedDocument) => sources?.map(({ title }) => ({ label: title }))
const present = (sections: { title: string; notes?: Note[] | null }[]) =>
  sections.filter((section): section is NoteSection => !!section.notes)

const allOfAnswer = (document: MarkedDocument) => [
  { title: '【金句引用】', notes: sources(document) },
  { title: '【点睛之笔】', notes: document.materialTagsSearchResult },
  { title: '【参阅金句】', notes: document.resultTagsSearchResult },
]
export const answerSections = (document: MarkedDocument) => present(allOfAnswer(document))
export const punchlines = ({ materialTagsSearchResult }: MarkedDocument): NoteSection => ({
  title: '点睛之笔',
  notes: (materialTagsSearchResult ?? []).map(note => ({ ...note, label: `${note.label ?? ''}。` })),
})
export const expansionSections = (document: MarkedDocument) => [
  ...(document.sources?.length ? present([{ title: '数据来源', notes: sources(document) }]) : []),
  punchlines(document),
]

/** In a copied text every heading stands, also without notes. */
const written = ({ title, notes }: { title: string; notes?: Note[] | null }) =>
  `${title}\n${(notes ?? [])
    .map(({ label, textInfo }, index) =>
      [
        `[${index + 1}]${label ?? ''}\n`,
        ...(textInfo ?? []).map(({ text, title }) => `${text ?? ''}来源${title ?? ''}\n`),
      ].join(''),
    )
    .join('')}`
const notesOfAnswer = (document: MarkedDocument) => allOfAnswer(document).map(written).join('')

export const copyOfAnswer = (document: MarkedDocument) => plainPieces(answerPieces(document)) + notesOfAnswer(document)
/** A polished manuscript names its sources. */
export const copyOfExpansion = (document: MarkedDocument, polished = false) =>
  [
    plainPieces(expansionPieces(document)),
    '\n',
    polished ? written({ title: '【数据来源】', notes: sources(document) }) : '',
    written({ title: '【点睛之笔】', notes: document.materialTagsSearchResult }),
  ].join('')

const escaped = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;')
/** The markup of which the platform makes a Word file. */
export const wordOfAnswer = (document: MarkedDocument) =>
  [
    ...expansionPieces(document).map(({ text, look }) =>
      look === 'plain' ? escaped(text) : `<span>${escaped(text)}</span>`,
    ),
    '\n',
    escaped(notesOfAnswer(document)),
  ]
    .join('')
    .replace(/\n/g, '<br>')
