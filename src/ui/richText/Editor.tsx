/*
 * Lets people write HTML on one of three things: a paper for texts, a framed paper for whole
 * layouts, or a plain textarea with the source. `sheet` is what the paper was started with,
 * `written` the newest text, and `given` the last `value` from the parent. Edits from papers and
 * source meet in `change`, which stores them and tells the parent. The paper hands up a `Surface`,
 * through which the toolbar, the questions, the pictures and `insert` act on it; a paper starts
 * anew only when the sheet's `key` changes.
 */
import '@/ui/richText/text.css'
import clsx from 'clsx'
import { type Ref, useDeferredValue, useEffect, useImperativeHandle, useRef, useState } from 'react'
import { counted } from '@/lib/format'
import { Dialog } from '@/ui/Dialog'
import { CleanHtml } from '@/ui/richText/CleanHtml'
import { holds } from '@/ui/richText/holds'
import { LayoutFrame, LayoutPaper } from '@/ui/richText/LayoutPaper'
import { type LinkChoice, QuestionRow } from '@/ui/richText/QuestionRow'
import { NOTHING, type Now, type Surface } from '@/ui/richText/surface'
import { TextPaper } from '@/ui/richText/TextPaper'
import { Toolbar } from '@/ui/richText/Toolbar'
import { type Question, type Tool, type ToolMenu, USUAL, type View } from '@/ui/richText/tools'
import { type Uploading, usePictures } from '@/ui/richText/usePictures'

export type RichTextHandle = {
  /** Writes at the cursor, in place of what is chosen. */
  insert: (text: string) => void
}

export type RichTextProps = Uploading & {
  /** Names the field for screen readers; what people see is the `Field` around it. */
  label: string
  /** HTML. */
  value: string
  onChange: (html: string) => void
  /** In their order; `|` parts groups. */
  tools?: Tool[]
  /** Further tools behind words: `[{ label: 'Insertar', tools: ['symbol', 'date'] }]` */
  menus?: ToolMenu[]
  /** Offered where a link is asked for, such as the other articles. */
  links?: LinkChoice[]
  handle?: Ref<RichTextHandle>
  /** White paper of an e-mail's width, whatever the theme. */
  look?: 'page' | 'mail'
  /** Of the writing area, in pixels; it grows with the text, if not given. */
  height?: number
  /** Shows how many words there are. */
  counts?: boolean
  disabled?: boolean
  className?: string
}

/** The HTML on the table, and the kind of paper that holds it as it is. A fresh `key` starts it anew. */
const sheetOf = (html: string, isMail: boolean, key = 0) => ({ key, html, isLayout: !holds(html, isMail) })

export function Editor(props: RichTextProps) {
  const { label, value, onChange, upload, disabled = false, look = 'page', height, className } = props
  const { tools = USUAL, menus = [], links = [] } = props
  const isMail = look === 'mail'
  // The function form asks `holds` at the first render only, not at every letter.
  const [sheet, setSheet] = useState(() => sheetOf(value, isMail))
  // Kept apart from `sheet`, so that typing does not hand the running paper a new text.
  const [written, setWritten] = useState(value)
  const [given, setGiven] = useState(value)
  // Null until a paper has reported, and again when a layout paper goes away. Whatever uses it has
  // to allow for that.
  const [surface, setSurface] = useState<Surface | null>(null)
  // What the tools show for the cursor's place. A report with the same JSON keeps the old object,
  // so a cursor that moves within the same formatting causes no new render.
  const [now, setNow] = useState<Now>(NOTHING)
  const [asked, setAsked] = useState<Question | null>(null)
  // Views are switched one by one and may stand together, such as `blocks` with `fullScreen`.
  const [views, setViews] = useState<View[]>([])
  const chooser = useRef<HTMLInputElement>(null)
  const source = useRef<HTMLTextAreaElement>(null)
  const { running, failed, add } = usePictures(surface, props)
  const isSource = views.includes('source')

  // A draft that is restored, or a form that is emptied.
  if (value !== given) {
    // Set during the render, so React starts it over before anything old is drawn. This line also
    // makes the condition false the next time, which ends the loop.
    setGiven(value)
    // Type 'ab' and the parent gives 'ab' back: it equals `written`, so the paper and its cursor
    // are left alone. Any other text, such as a restored draft, goes on to a new sheet.
    if (value !== written) {
      setWritten(value)
      // The layout paper reads its content only when it starts, so the raised `key` is what brings
      // the new text in.
      setSheet(sheetOf(value, isMail, sheet.key + 1))
    }
  }
  const change = (html: string) => {
    setWritten(html)
    onChange(html)
  }
  const insert = (text: string) => {
    // The ref is filled only while the source is shown, so it tells where the text has to go.
    const code = source.current
    if (!code) return surface?.insertText(text)
    code.focus()
    // 'end' leaves the cursor behind the inserted text. `setRangeText` fires no input event, hence
    // the call of `change` by hand.
    code.setRangeText(text, code.selectionStart, code.selectionEnd, 'end')
    change(code.value)
  }
  // Without a list of dependencies the handle is renewed after each render; an older `insert`
  // would still hold an earlier surface.
  useImperativeHandle(props.handle, () => ({ insert }))
  const view = (view: View) => {
    // Pictures on their way would have no place to go to.
    if (view === 'source' && running > 0) return
    // A layout of 50,000 letters or more reports its changes after a pause. They are fetched now,
    // or the source and the preview would open with an older text.
    surface?.finish()
    setViews(views => (views.includes(view) ? views.filter(other => other !== view) : [...views, view]))
    if (view !== 'source') return
    // A question belongs to the paper, which comes or goes with this view.
    setAsked(null)
    // `isSource` is still the state before the switch, so this runs on the way back. The code may
    // have become another kind of text, so the choice of paper is made afresh.
    if (isSource) setSheet(sheetOf(written, isMail, sheet.key + 1))
  }
  // With `upload`, a picture comes from the file chooser and opens no row. Otherwise the
  // question's row opens, and a second press on the same tool closes it.
  const ask = (question: Question) => {
    if (question === 'picture' && upload) chooser.current?.click()
    else setAsked(asked === question ? null : question)
  }
  const Paper = sheet.isLayout ? LayoutPaper : TextPaper
  const isFull = views.includes('fullScreen')
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: Escape ends the full screen from anywhere in it
    <div
      className={clsx(
        'control flex h-auto flex-col p-0!',
        isFull && 'fixed! inset-0 z-50 rounded-none! border-0!',
        className,
      )}
      data-disabled={disabled || undefined}
      onKeyDown={event => {
        if (!isFull || event.key !== 'Escape') return
        // Keeps the key from handlers further out, such as those of a dialog around the editor,
        // which would otherwise act on it too.
        event.stopPropagation()
        view('fullScreen')
      }}
    >
      {!disabled && (
        <Toolbar
          tools={tools}
          menus={menus}
          surface={isSource ? null : surface}
          now={now}
          asked={asked}
          onAsk={ask}
          views={views}
          onView={view}
        />
      )}
      <input
        ref={chooser}
        type="file"
        accept="image/*"
        multiple
        hidden
        aria-label="Elegir imagen"
        onChange={event => {
          add(event.target.files)
          // A browser reports no change when the same file is chosen twice in a row; emptied, the
          // field lets a failed picture be tried again.
          event.target.value = ''
        }}
      />
      {asked && surface && !isSource && (
        <QuestionRow
          key={asked}
          question={asked}
          surface={surface}
          links={links}
          onDone={() => setAsked(null)}
        />
      )}
      <div
        className={clsx(
          'flex min-h-0 flex-col',
          isFull ? 'flex-1' : !height && 'max-h-[60dvh]',
          views.includes('blocks') && 'with-blocks',
        )}
        style={isFull ? undefined : { height }}
      >
        {isSource ? (
          <Source ref={source} label={label} value={written} disabled={disabled} onChange={change} />
        ) : (
          <Paper
            key={sheet.key}
            label={label}
            content={sheet.html}
            disabled={disabled}
            look={look}
            onChange={change}
            onSurface={setSurface}
            onNow={fresh => setNow(now => (JSON.stringify(fresh) === JSON.stringify(now) ? now : fresh))}
            onFiles={add}
            onEscape={() => isFull && view('fullScreen')}
            onLayout={html => {
              // The parent is told here because the layout paper reports nothing when it starts.
              // The sheet becomes a layout without asking `holds`, with a new `key` for the new
              // paper.
              change(html)
              setSheet({ key: sheet.key + 1, html, isLayout: true })
            }}
          />
        )}
      </div>
      {props.counts && <WordCount html={written} />}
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
      {views.includes('preview') && (
        <Dialog open onOpenChange={() => view('preview')} title="Vista previa" className="max-w-3xl!">
          {sheet.isLayout ? (
            <LayoutFrame html={written} label="Vista previa" className="h-[60dvh]" />
          ) : (
            <CleanHtml html={written} videos className={isMail ? 'mail-paper' : undefined} />
          )}
        </Dialog>
      )}
    </div>
  )
}

type SourceProps = {
  ref: Ref<HTMLTextAreaElement>
  label: string
  value: string
  disabled: boolean
  onChange: (html: string) => void
}

/**
 * Read-only instead of disabled, so that the code can still be selected and copied.
 */
const Source = ({ ref, label, value, disabled, onChange }: SourceProps) => (
  <textarea
    ref={ref}
    aria-label={`${label}, código HTML`}
    spellCheck={false}
    readOnly={disabled}
    value={value}
    onChange={event => onChange(event.target.value)}
    className="min-h-60 flex-1 resize-none px-3 py-2 font-mono text-xs leading-5 outline-none"
  />
)

function WordCount({ html }: { html: string }) {
  // After the letter that is being typed.
  const settled = useDeferredValue(html)
  const [count, setCount] = useState(0)
  useEffect(() => {
    // Text of neighbouring blocks has nothing between it: `<p>uno</p><p>dos</p>` would read
    // 'unodos', one word. The space before each tag makes it two.
    const { body } = new DOMParser().parseFromString(settled.replaceAll('<', ' <'), 'text/html')
    // `match` gives null for a text without words, which counts as 0.
    setCount(body.textContent?.match(/\S+/g)?.length ?? 0)
  }, [settled])
  return (
    <p className="border-border border-t px-3 py-1 text-right text-muted-foreground text-xs tabular-nums">
      {counted(count, 'palabra')}
    </p>
  )
}
