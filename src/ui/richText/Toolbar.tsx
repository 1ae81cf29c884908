import { type Editor, useEditorState } from '@tiptap/react'
import clsx from 'clsx'
import {
  Bold,
  Columns3,
  Heading2,
  Heading3,
  ImagePlus,
  Italic,
  Link,
  List,
  ListOrdered,
  type LucideIcon,
  Redo2,
  Rows3,
  Table,
  Trash2,
  Undo2,
} from 'lucide-react'
import { useRef, useState } from 'react'
import { webAddress } from '@/lib/webAddress'
import { Button } from '@/ui/Button'

type ToolbarProps = { editor: Editor; onPictures?: (files: FileList | null) => boolean }

export function Toolbar({ editor, onPictures }: ToolbarProps) {
  // The editor object never changes, so what it says has to be asked for.
  const now = useEditorState({
    editor,
    selector: ({ editor }) => ({
      bold: editor.isActive('bold'),
      italic: editor.isActive('italic'),
      title: editor.isActive('heading', { level: 2 }),
      subtitle: editor.isActive('heading', { level: 3 }),
      bullets: editor.isActive('bulletList'),
      numbers: editor.isActive('orderedList'),
      link: editor.isActive('link'),
      table: editor.isActive('table'),
      canUndo: editor.can().undo(),
      canRedo: editor.can().redo(),
    }),
  })
  const [linking, setLinking] = useState(false)
  const picture = useRef<HTMLInputElement>(null)
  const run = () => editor.chain().focus()

  return (
    <>
      <div role="toolbar" aria-label="Formato" className="flex flex-wrap gap-0.5 border-border border-b p-1">
        <Tool
          icon={Heading2}
          name="Título"
          on={now.title}
          press={() => run().toggleHeading({ level: 2 }).run()}
        />
        <Tool
          icon={Heading3}
          name="Subtítulo"
          on={now.subtitle}
          press={() => run().toggleHeading({ level: 3 }).run()}
        />
        <Tool icon={Bold} name="Negrita" on={now.bold} press={() => run().toggleBold().run()} />
        <Tool icon={Italic} name="Cursiva" on={now.italic} press={() => run().toggleItalic().run()} />
        <Tool icon={List} name="Lista" on={now.bullets} press={() => run().toggleBulletList().run()} />
        <Tool
          icon={ListOrdered}
          name="Lista numerada"
          on={now.numbers}
          press={() => run().toggleOrderedList().run()}
        />
        <Tool icon={Link} name="Enlace" on={now.link || linking} press={() => setLinking(!linking)} />
        {onPictures && <Tool icon={ImagePlus} name="Imagen" press={() => picture.current?.click()} />}
        {!now.table && (
          <Tool icon={Table} name="Tabla" press={() => run().insertTable({ rows: 3, cols: 3 }).run()} />
        )}
        {now.table && (
          <>
            <Tool icon={Rows3} name="Agregar fila" press={() => run().addRowAfter().run()} />
            <Tool icon={Columns3} name="Agregar columna" press={() => run().addColumnAfter().run()} />
            <Tool icon={Trash2} name="Quitar tabla" press={() => run().deleteTable().run()} />
          </>
        )}
        <Tool icon={Undo2} name="Deshacer" disabled={!now.canUndo} press={() => run().undo().run()} />
        <Tool icon={Redo2} name="Rehacer" disabled={!now.canRedo} press={() => run().redo().run()} />
      </div>
      <input
        ref={picture}
        type="file"
        accept="image/*"
        multiple
        hidden
        aria-label="Elegir imagen"
        onChange={event => {
          onPictures?.(event.target.files)
          event.target.value = ''
        }}
      />
      {linking && <LinkRow editor={editor} onDone={() => setLinking(false)} />}
    </>
  )
}

type ToolProps = { icon: LucideIcon; name: string; on?: boolean; disabled?: boolean; press: () => void }

function Tool({ icon: Icon, name, on, disabled, press }: ToolProps) {
  return (
    <button
      type="button"
      aria-label={name}
      title={name}
      aria-pressed={on}
      disabled={disabled}
      // The text keeps the focus, and what is chosen in it.
      onMouseDown={event => event.preventDefault()}
      onClick={press}
      className={clsx(
        'flex size-8 items-center justify-center rounded-sm hover:bg-muted disabled:opacity-40 max-phone:size-11',
        on ? 'bg-primary-soft text-primary-ink' : 'text-muted-foreground',
      )}
    >
      <Icon className="size-4" aria-hidden />
    </button>
  )
}

function LinkRow({ editor, onDone }: { editor: Editor; onDone: () => void }) {
  const [address, setAddress] = useState<string>(editor.getAttributes('link').href ?? '')
  const [refused, setRefused] = useState(false)
  const apply = () => {
    const link = editor.chain().focus().extendMarkRange('link')
    if (address.trim() === '') link.unsetLink().run()
    else {
      const href = webAddress(address)
      if (!href) return setRefused(true)
      if (editor.state.selection.empty && !editor.isActive('link')) {
        editor
          .chain()
          .focus()
          .insertContent({ type: 'text', text: address.trim(), marks: [{ type: 'link', attrs: { href } }] })
          .run()
      } else link.setLink({ href }).run()
    }
    onDone()
  }
  return (
    <div className="flex items-center gap-2 border-border border-b p-2">
      <input
        // biome-ignore lint/a11y/noAutofocus: it was just asked for
        autoFocus
        type="text"
        inputMode="url"
        aria-label="Dirección del enlace"
        aria-invalid={refused}
        placeholder="www.empresa.cl"
        value={address}
        onChange={event => {
          setAddress(event.target.value)
          setRefused(false)
        }}
        onKeyDown={event => {
          if (event.key === 'Escape') onDone()
          if (event.key !== 'Enter') return
          // Not the form around it.
          event.preventDefault()
          apply()
        }}
        className="control"
      />
      <Button variant="outline" onClick={apply}>
        Aplicar
      </Button>
    </div>
  )
}
