/*
 * Fulfils `Surface` for a Tiptap editor and reads its state at the cursor. `textNow` asks the
 * editor which marks, nodes and attributes are active; `textSurface` builds a chain of commands
 * for each change, starting with the focus, and nothing happens until that chain's `run()`.
 * Positions are numbers in the editor's document, which searching computes from the text and
 * `keepPlace` carries through later edits.
 */
import type { Editor } from '@tiptap/react'
import { type Act, attribute, type Mark, type Now, type Surface } from '@/ui/richText/surface'

type Chain = ReturnType<Editor['chain']>

/**
 * Each entry only adds its steps to the chain; `press` runs it. Being a full `Record`, it won't
 * compile while a mark or act lacks its command.
 */
const COMMANDS: Record<Mark | Act, (chain: Chain) => Chain> = {
  title: chain => chain.toggleHeading({ level: 2 }),
  subtitle: chain => chain.toggleHeading({ level: 3 }),
  bold: chain => chain.toggleBold(),
  italic: chain => chain.toggleItalic(),
  underline: chain => chain.toggleUnderline(),
  strike: chain => chain.toggleStrike(),
  left: chain => chain.toggleTextAlign('left'),
  center: chain => chain.toggleTextAlign('center'),
  right: chain => chain.toggleTextAlign('right'),
  justify: chain => chain.toggleTextAlign('justify'),
  bullets: chain => chain.toggleBulletList(),
  numbers: chain => chain.toggleOrderedList(),
  undo: chain => chain.undo(),
  redo: chain => chain.redo(),
  outdent: chain => chain.liftListItem('listItem'),
  indent: chain => chain.sinkListItem('listItem'),
  clear: chain => chain.unsetAllMarks().clearNodes(),
  rule: chain => chain.setHorizontalRule(),
  table: chain => chain.insertTable({ rows: 3, cols: 3 }),
  row: chain => chain.addRowAfter(),
  column: chain => chain.addColumnAfter(),
  noTable: chain => chain.deleteTable(),
}

/**
 * The mark to report, then the arguments for `isActive`. `as never` switches off the type check,
 * so a wrong row here shows only at run time.
 */
const IS_ON: [Now['on'][number], ...Parameters<Editor['isActive']>][] = [
  ['title', 'heading', { level: 2 }],
  ['subtitle', 'heading', { level: 3 }],
  ['bold', 'bold'],
  ['italic', 'italic'],
  ['underline', 'underline'],
  ['strike', 'strike'],
  ['center', { textAlign: 'center' }],
  ['right', { textAlign: 'right' }],
  ['justify', { textAlign: 'justify' }],
  ['bullets', 'bulletList'],
  ['numbers', 'orderedList'],
  ['link', 'link'],
  ['inTable', 'table'],
] as never

/**
 * Answers `bulletList` outside of lists too; there it has no attributes to read, and an update
 * finds nothing to change.
 */
const listAt = (editor: Editor) => (editor.isActive('orderedList') ? 'orderedList' : 'bulletList')

export function textNow(editor: Editor): Now {
  const { color, backgroundColor, fontFamily, fontSize } = editor.getAttributes('textStyle')
  // Outside a heading `level` is undefined, and the block is reported as `p`.
  const { level } = editor.getAttributes('heading')
  return {
    on: IS_ON.filter(([, ...what]) => editor.isActive(...what)).map(([mark]) => mark),
    off: [
      ...(editor.can().undo() ? [] : ['undo' as const]),
      ...(editor.can().redo() ? [] : ['redo' as const]),
    ],
    values: {
      block: level ? `h${level}` : 'p',
      font: fontFamily,
      size: fontSize,
      listStyle: editor.getAttributes(listAt(editor)).listStyle,
      color,
      ground: backgroundColor,
    },
  }
}

export function textSurface(editor: Editor): Surface {
  const run = () => editor.chain().focus()
  return {
    press: command => COMMANDS[command](run()).run(),
    set: (choice, value) => {
      const chain = run()
      if (choice === 'block') {
        // `h2` gives 2; `p` leaves an empty string, which becomes 0 and so leads to a paragraph.
        const level = Number(value.slice(1)) as 1 | 2 | 3 | 4
        ;(level ? chain.setHeading({ level }) : chain.setParagraph()).run()
      } else if (choice === 'font') (value ? chain.setFontFamily(value) : chain.unsetFontFamily()).run()
      else if (choice === 'size') (value ? chain.setFontSize(value) : chain.unsetFontSize()).run()
      else if (choice === 'listStyle')
        chain.updateAttributes(listAt(editor), { listStyle: value || null }).run()
      else if (choice === 'color') (value ? chain.setColor(value) : chain.unsetColor()).run()
      else (value ? chain.setBackgroundColor(value) : chain.unsetBackgroundColor()).run()
    },
    // Goes in as a text node, so `<b>` stays three letters, where `insertHtml` would parse it.
    insertText: text => run().insertContent({ type: 'text', text }).run(),
    insertHtml: html => run().insertContent(html).run(),
    linkAt: () => editor.getAttributes('link').href ?? '',
    link: href => {
      // A cursor within a link marks none of it, so the range first grows to the whole link.
      if (!href) return void run().extendMarkRange('link').unsetLink().run()
      if (!editor.state.selection.empty || editor.isActive('link'))
        return void run().extendMarkRange('link').setLink({ href }).run()
      run()
        .insertContent(`<a href="${attribute(href)}">${attribute(href)}</a>`)
        .run()
    },
    chosen: () => {
      const { from, to } = editor.state.selection
      // The space parts blocks, or the last word of one paragraph would run into the first of the
      // next.
      return editor.state.doc.textBetween(from, to, ' ')
    },
    find: words => {
      const wanted = words.toLowerCase()
      const places: number[] = []
      // Searched block by block, so words that run over two paragraphs aren't found. False keeps
      // the walk out of a block whose text has been read.
      editor.state.doc.descendants((node, start) => {
        if (!node.isTextblock) return true
        // Pictures and line breaks take the room of one letter.
        const text = node.textBetween(0, node.content.size, undefined, '\n').toLowerCase()
        for (let at = text.indexOf(wanted); at >= 0; at = text.indexOf(wanted, at + wanted.length))
          places.push(start + 1 + at)
        return false
      })
      // Goes on from the end of the selection and wraps round. With matches of two letters at 4
      // and 20 and the first one chosen, `to` is 6 and 20 comes next; after that `to` is 22, and
      // it returns to 4.
      const from = places.find(place => place >= editor.state.selection.to) ?? places[0]
      if (from === undefined || !wanted) return false
      return editor
        .chain()
        .setTextSelection({ from, to: from + wanted.length })
        .scrollIntoView()
        .run()
    },
    finish: () => undefined,
    keepPlace: () => {
      // A bare number goes stale once something is written before it. Each transaction maps it on:
      // three letters typed at 2 move a place at 10 to 13.
      let place = editor.state.selection.to
      const follow = ({ transaction }: { transaction: { mapping: { map: (place: number) => number } } }) => {
        place = transaction.mapping.map(place)
      }
      // Stays registered until `letGo`, which must hand `off` this same function; whoever keeps a
      // place has to let it go, also after a failure.
      editor.on('transaction', follow)
      return {
        // Once the editor is destroyed this answers false, which `usePictures` shows as a failed
        // picture.
        insertHtml: html => !editor.isDestroyed && editor.commands.insertContentAt(place, html),
        letGo: () => void editor.off('transaction', follow),
      }
    },
  }
}
