/*
 * Drives a whole layout in its own document through the browser's editing commands, and reads back
 * how things stand at the cursor. `layoutNow` turns the document's answers into a `Now`, and
 * `layoutSurface` wraps the same document as a `Surface`. Commands go through `run`, which focuses
 * the page, executes and then calls `onPress`; what is written straight into the DOM calls
 * `onChange` instead. The selection is read afresh at each call, except for the range that
 * `keepPlace` holds.
 */
import { type Act, attribute, type Mark, type Now, type Surface } from '@/ui/richText/surface'

/** The browser's own commands: they change what is chosen, and nothing else of a layout. */
const COMMANDS: Partial<Record<Mark | Act, [command: string, value?: string]>> = {
  title: ['formatBlock', 'h2'],
  subtitle: ['formatBlock', 'h3'],
  bold: ['bold'],
  italic: ['italic'],
  underline: ['underline'],
  strike: ['strikeThrough'],
  left: ['justifyLeft'],
  center: ['justifyCenter'],
  right: ['justifyRight'],
  justify: ['justifyFull'],
  bullets: ['insertUnorderedList'],
  numbers: ['insertOrderedList'],
  undo: ['undo'],
  redo: ['redo'],
  outdent: ['outdent'],
  indent: ['indent'],
  clear: ['removeFormat'],
  rule: ['insertHorizontalRule'],
}
/**
 * Each mark here needs an entry in `COMMANDS`, since `layoutNow` looks it up with `!`. Headings
 * are told by `values.block` instead.
 */
const SHOWN = [
  'bold',
  'italic',
  'underline',
  'strike',
  'center',
  'right',
  'justify',
  'bullets',
  'numbers',
] as const
const CELL = '<td style="border:1px solid #ddd;padding:8px 12px">&nbsp;</td>'
const TABLE = `<table width="100%" style="border-collapse:collapse">${`<tr>${CELL.repeat(3)}</tr>`.repeat(3)}</table>`

export function layoutNow(page: Document): Now {
  // Only `h1` to `h4` pass as they are; `div`, `h5` or an empty answer counts as `p`.
  const block = page.queryCommandValue('formatBlock')
  return {
    on: [
      ...SHOWN.filter(mark => page.queryCommandState(COMMANDS[mark]![0])),
      ...(linkOf(page) ? ['link' as const] : []),
    ],
    off: [],
    values: {
      block: /^h[1-4]$/.test(block) ? block : 'p',
      color: hex(page.queryCommandValue('foreColor')),
      ground: hex(page.queryCommandValue('backColor')),
    },
  }
}

type Listeners = { onChange: () => void; onPress: () => void; finish: () => void }

export function layoutSurface(page: Document, { onChange, onPress, finish }: Listeners): Surface {
  // The focus comes first, because a press on a tool outside the frame may have taken it.
  // `onPress` is called whatever the browser answered.
  const run = (command: string, value?: string) => {
    page.defaultView?.focus()
    page.execCommand(command, false, value)
    onPress()
  }
  const insertHtml = (html: string) => run('insertHTML', html)
  return {
    press: command => {
      if (command === 'table') return insertHtml(TABLE)
      // `row`, `column` and `noTable` have no entry, so pressing them does nothing here.
      const known = COMMANDS[command]
      if (known) run(...known)
    },
    set: (choice, value) => {
      if (choice === 'size') return resize(page, value, run, onChange)
      if (choice === 'listStyle') {
        const at = page.getSelection()?.anchorNode
        const list = (at instanceof Element ? at : at?.parentElement)?.closest<HTMLElement>('ul, ol')
        if (list) list.style.listStyleType = value
        return onChange()
      }
      const command = { block: 'formatBlock', font: 'fontName', color: 'foreColor', ground: 'backColor' }[
        choice
      ]
      run(command, value || (choice === 'font' ? 'inherit' : 'transparent'))
    },
    insertText: text => run('insertText', text),
    insertHtml,
    linkAt: () => linkOf(page)?.getAttribute('href') ?? '',
    link: address => {
      const link = linkOf(page)
      if (link && address) {
        link.setAttribute('href', address)
        return onChange()
      }
      if (!address) return run('unlink')
      // `createLink` needs chosen text. With a bare cursor, or no selection at all, the address
      // itself is inserted as the link's text.
      if (page.getSelection()?.isCollapsed === false) return run('createLink', address)
      insertHtml(`<a href="${attribute(address)}">${attribute(address)}</a>`)
    },
    chosen: () => page.getSelection()?.toString() ?? '',
    find: words => {
      // `find` is not standard, hence the cast. The three flags mean: ignore case, search
      // forwards, go on from the top after the end.
      const view = page.defaultView as (Window & { find?: (...how: unknown[]) => boolean }) | null
      return view?.find?.(words, false, false, true) ?? false
    },
    finish,
    keepPlace: () => {
      // Cloned, so that the place doesn't follow the cursor when it moves on. Without a selection
      // the place is the end of the body.
      const selection = page.getSelection()
      // A range of the page moves along with it.
      const range = selection?.rangeCount ? selection.getRangeAt(0).cloneRange() : endOf(page)
      return {
        insertHtml: html => {
          // The frame has gone, and another text may stand in its place.
          if (!page.defaultView) return false
          // Collapsed to its end, so the HTML lands behind what was chosen and replaces nothing.
          range.collapse(false)
          range.insertNode(range.createContextualFragment(html))
          onChange()
          return true
        },
        letGo: () => undefined,
      }
    },
  }
}

function linkOf(page: Document): Element | null {
  const node = page.getSelection()?.anchorNode
  const element = node instanceof page.defaultView!.Element ? node : node?.parentElement
  return element?.closest('a[href]') ?? null
}

function endOf(page: Document): Range {
  const range = page.createRange()
  range.selectNodeContents(page.body)
  return range
}

/** Browsers know seven sizes by name: the largest marks the place, and gets the pixels. */
function resize(
  page: Document,
  value: string,
  run: (command: string, value: string) => void,
  onChange: () => void,
) {
  run('fontSize', '7')
  // Browsers write the largest size either as a style or as a `font` element, so both are looked
  // for.
  for (const part of page.querySelectorAll<HTMLElement>('[style*="xxx-large"], font[size="7"]')) {
    part.removeAttribute('size')
    part.style.fontSize = value
  }
  // The pixels were written after `run` had already told of its change, so they need a notice of
  // their own.
  onChange()
}

/**
 * `rgb(220, 38, 0)` gives `#dc2600`: the padding keeps 0 as two digits. Colours with an alpha part
 * give undefined.
 */
function hex(color: string): string | undefined {
  const parts = color.match(/^rgb\((\d+), (\d+), (\d+)\)$/)?.slice(1)
  return parts && `#${parts.map(part => Number(part).toString(16).padStart(2, '0')).join('')}`
}
