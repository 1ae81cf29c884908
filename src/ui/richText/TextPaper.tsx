/*
 * Runs a Tiptap editor and reports to its parent through callbacks: HTML when the text changes,
 * the state of the tools on each transaction, and a `Surface` to act on the text. The handlers
 * read their callbacks from `latest`, so they don't depend on the render that created them.
 */
import { getHTMLFromFragment } from '@tiptap/core'
import { type Editor, EditorContent, useEditor } from '@tiptap/react'
import clsx from 'clsx'
import { useEffect, useRef } from 'react'
import { EXTENSIONS } from '@/ui/richText/extensions'
import { pastedLayout, withoutLostGrounds } from '@/ui/richText/pasted'
import type { PaperProps } from '@/ui/richText/surface'
import { textNow, textSurface } from '@/ui/richText/textSurface'

/** A text of headings, lists, tables and pictures. */
export function TextPaper(props: PaperProps) {
  const { label, content, disabled, look } = props
  const latest = useRef(props)
  // Runs after every render, and stands before the other effects so that they find the current
  // props.
  useEffect(() => {
    latest.current = props
  })

  const editor = useEditor({
    extensions: EXTENSIONS,
    content,
    editable: !disabled,
    editorProps: {
      attributes: {
        role: 'textbox',
        'aria-multiline': 'true',
        'aria-label': label,
        class: clsx(
          'written min-h-40 w-full px-3 py-2 text-[length:var(--field-text)] outline-none',
          look === 'mail' && 'mail-paper',
        ),
      },
      // True tells the editor that the paste is dealt with. Files come first, then a whole layout
      // for mail, and the rest is pasted as usual.
      handlePaste: (view, event) => {
        const { onFiles, onLayout } = latest.current
        if (onFiles(event.clipboardData?.files)) return true
        const layout = look === 'mail' && pastedLayout(event.clipboardData?.getData('text/html') ?? '')
        if (!layout) return false
        const { doc, schema, selection } = view.state
        const part = (from: number, to?: number) =>
          tidy(getHTMLFromFragment(doc.cut(from, to).content, schema))
        // The layout replaces what was chosen. With the cursor between a and b in one paragraph,
        // the result is `<p>a</p>`, the layout, `<p>b</p>`.
        onLayout(part(0, selection.from) + layout + part(selection.to))
        return true
      },
      transformPastedHTML: withoutLostGrounds,
      handleDrop: (_view, event) => latest.current.onFiles(event.dataTransfer?.files),
    },
    onUpdate: ({ editor }) => latest.current.onChange(htmlOf(editor)),
    // Also runs when only the cursor moves, which `onUpdate` doesn't.
    onTransaction: ({ editor }) => latest.current.onNow(textNow(editor)),
  })
  useEffect(() => {
    latest.current.onSurface(textSurface(editor))
    return () => latest.current.onSurface(null)
  }, [editor])
  // False keeps this from counting as an update, so `onChange` isn't called.
  useEffect(() => editor.setEditable(!disabled, false), [disabled, editor])

  return (
    <EditorContent
      editor={editor}
      className={clsx('flex min-h-0 flex-1 flex-col overflow-y-auto *:flex-1', look === 'mail' && 'bg-white')}
    />
  )
}

/** The empty line that the editor keeps below everything is for writing on, not for storing. */
const htmlOf = (editor: Editor) => (editor.isEmpty ? '' : tidy(editor.getHTML()))
const tidy = (html: string) => html.replace(/(<p><\/p>)+$/, '')
