/** What a text can be at the cursor, and is no longer at a second press. */
export type Mark =
  | 'title'
  | 'subtitle'
  | 'bold'
  | 'italic'
  | 'underline'
  | 'strike'
  | 'left'
  | 'center'
  | 'right'
  | 'justify'
  | 'bullets'
  | 'numbers'
export type Act =
  'undo' | 'redo' | 'outdent' | 'indent' | 'clear' | 'rule' | 'table' | 'row' | 'column' | 'noTable'
/** What has one of many values: `h2`, a family of fonts, pixels, colours. */
export type Choice = 'block' | 'font' | 'size' | 'listStyle' | 'color' | 'ground'

/** How it stands at the cursor. */
export type Now = {
  on: (Mark | 'link' | 'inTable')[]
  /** What can't be done. */
  off: Act[]
  values: Partial<Record<Choice, string | null>>
}
export const NOTHING: Now = { on: [], off: ['undo', 'redo'], values: {} }

/** What the tools work on: a text, or a whole layout. */
export type Surface = {
  press: (command: Mark | Act) => void
  set: (choice: Choice, value: string) => void
  /** In place of what is chosen. */
  insertText: (text: string) => void
  insertHtml: (html: string) => void
  linkAt: () => string
  /** Around what is chosen, or with its address as text; an empty one takes the link away. */
  link: (address: string) => void
  /** Chooses the next place with these words. */
  find: (words: string) => boolean
  /** What is chosen, as text. */
  chosen: () => string
  /** Hands over what was typed last; a long layout waits for a pause. */
  finish: () => void
  /** The cursor's place, however much is written meanwhile. */
  keepPlace: () => {
    /** Answers whether the text is still there. */
    insertHtml: (html: string) => boolean
    letGo: () => void
  }
}

export type PaperProps = {
  label: string
  /** What it starts with; later changes need a new paper. */
  content: string
  disabled: boolean
  look: 'page' | 'mail'
  onChange: (html: string) => void
  onSurface: (surface: Surface | null) => void
  onNow: (now: Now) => void
  /** Pasted or dropped ones. Answers whether there was anything for it among them. */
  onFiles: (files: FileList | null | undefined) => boolean
  /** From where the page doesn't hear it. */
  onEscape: () => void
  /** The whole text, with a layout in it that was pasted: this paper can't hold it. */
  onLayout: (html: string) => void
}

export const attribute = (text: string) =>
  text.replaceAll('&', '&amp;').replaceAll('"', '&quot;').replaceAll('<', '&lt;')
