import '@/ui/richText/text.css'
import { Image } from '@tiptap/extension-image'
import { TableKit } from '@tiptap/extension-table'
import { EditorContent, type Editor as Kit, useEditor } from '@tiptap/react'
import { StarterKit } from '@tiptap/starter-kit'
import clsx from 'clsx'
import { useEffect, useRef, useState } from 'react'
import { Toolbar } from '@/ui/richText/Toolbar'

export type RichTextProps = {
  /** Names the field for screen readers; what people see is the `Field` around it. */
  label: string
  /** HTML. */
  value: string
  onChange: (html: string) => void
  /** Stores a picture and answers with its address. Without it there are no pictures. */
  upload?: (file: File) => Promise<string>
  /** Told when the first upload starts and the last one ends: what is sent meanwhile lacks its pictures. */
  onUploading?: (running: boolean) => void
  disabled?: boolean
  className?: string
}

const EXTENSIONS = [
  StarterKit.configure({
    heading: { levels: [2, 3] },
    link: { openOnClick: false, defaultProtocol: 'https' },
  }),
  Image,
  TableKit,
]

export function Editor({
  label,
  value,
  onChange,
  upload,
  onUploading,
  disabled = false,
  className,
}: RichTextProps) {
  const written = useRef(value)
  const emit = useRef(onChange)
  useEffect(() => {
    emit.current = onChange
  })
  const addPictures = useRef<(files: FileList | null | undefined) => boolean>(() => false)

  const editor = useEditor({
    extensions: EXTENSIONS,
    content: value,
    editorProps: {
      attributes: {
        role: 'textbox',
        'aria-multiline': 'true',
        'aria-label': label,
        class: 'written min-h-40 px-3 py-2 text-[length:var(--field-text)] outline-none',
      },
      handlePaste: (_view, event) => addPictures.current(event.clipboardData?.files),
      handleDrop: (_view, event) => addPictures.current(event.dataTransfer?.files),
    },
    onUpdate: ({ editor }) => {
      written.current = htmlOf(editor)
      emit.current(written.current)
    },
  })

  // A draft that is restored, or a form that is emptied.
  useEffect(() => {
    if (value === written.current) return
    written.current = value
    editor.commands.setContent(value, { emitUpdate: false })
  }, [value, editor])
  useEffect(() => editor.setEditable(!disabled, false), [disabled, editor])

  const { running, failed, add } = usePictures(editor, upload, onUploading)
  useEffect(() => {
    addPictures.current = add
  })

  return (
    <div
      className={clsx('control flex h-auto flex-col p-0!', className)}
      data-disabled={disabled || undefined}
    >
      {!disabled && <Toolbar editor={editor} onPictures={upload && add} />}
      <EditorContent editor={editor} className="max-h-[60dvh] overflow-y-auto" />
      {running > 0 && (
        <p role="status" className="border-border border-t px-3 py-1.5 text-muted-foreground text-xs">
          {running === 1 ? 'Subiendo una imagen…' : `Subiendo ${running} imágenes…`}
        </p>
      )}
      {failed && (
        <p role="alert" className="border-border border-t px-3 py-1.5 text-error-ink text-xs">
          No se pudo subir {failed}. Inténtelo otra vez.
        </p>
      )}
    </div>
  )
}

/** The empty line that the editor keeps below everything is for writing on, not for storing. */
const htmlOf = (editor: Kit) => (editor.isEmpty ? '' : editor.getHTML().replace(/(<p><\/p>)+$/, ''))

/** Pictures appear where the cursor was when they were chosen, however much is written meanwhile. */
function usePictures(
  editor: Kit,
  upload: RichTextProps['upload'],
  onUploading: RichTextProps['onUploading'],
) {
  const [running, setRunning] = useState(0)
  const [failed, setFailed] = useState<string | null>(null)
  const isRunning = running > 0
  const told = useRef(false)
  useEffect(() => {
    if (told.current === isRunning) return
    told.current = isRunning
    onUploading?.(isRunning)
  }, [isRunning])

  const store = async (file: File, upload: (file: File) => Promise<string>) => {
    let place = editor.state.selection.to
    const follow = ({ transaction }: { transaction: { mapping: { map: (place: number) => number } } }) => {
      place = transaction.mapping.map(place)
    }
    editor.on('transaction', follow)
    setRunning(running => running + 1)
    try {
      const src = await upload(file)
      if (!editor.isDestroyed)
        editor.commands.insertContentAt(place, { type: 'image', attrs: { src, alt: file.name } })
    } catch {
      setFailed(file.name)
    }
    editor.off('transaction', follow)
    setRunning(running => running - 1)
  }

  /** Answers whether there was anything for it among the files. */
  const add = (files: FileList | null | undefined): boolean => {
    const pictures = [...(files ?? [])].filter(({ type }) => type.startsWith('image/'))
    if (!upload || pictures.length === 0) return false
    setFailed(null)
    for (const picture of pictures) void store(picture, upload)
    return true
  }
  return { running, failed, add }
}
