import clsx from 'clsx'
import { type ReactEventHandler, useEffect, useRef } from 'react'
import { cleanLayout } from '@/ui/richText/cleanHtml'
import { layoutNow, layoutSurface } from '@/ui/richText/layoutSurface'
import type { PaperProps } from '@/ui/richText/surface'

/** Nothing runs in the frame, whatever the layout holds; pictures and fonts may come from anywhere. */
const POLICY =
  "default-src 'none'; img-src http: https: data: blob:; style-src 'unsafe-inline' http: https:; font-src http: https: data:"
/** Writing out so many letters takes longer than typing one. */
const LONG = 50_000
const PAUSE_MS = 300
const OWN = 'data-of-editor'
const HEAD = `<meta ${OWN} http-equiv="Content-Security-Policy" content="${POLICY}"><style ${OWN}>
  :where(body) { font: 14px/1.6 Arial, Helvetica, sans-serif; color: #333; margin: 16px; }
  :where(img) { max-width: 100%; height: auto; }
  :where(table) { font-size: inherit; }
</style>`

/**
 * A whole layout, such as an e-mail of nested tables: people write in it as it looks, and what they don't touch stays as
 * it was written.
 */
export function LayoutPaper(props: PaperProps) {
  const { label, content, disabled } = props
  const frame = useRef<HTMLIFrameElement>(null)
  const latest = useRef(props)
  useEffect(() => {
    latest.current = props
  })
  const letGo = useRef(() => {})
  useEffect(() => {
    const document = frame.current?.contentDocument
    if (document) document.designMode = disabled ? 'off' : 'on'
  }, [disabled])

  // Written on the spot: the frame's own `load` would wait for the slowest picture.
  useEffect(() => {
    const document = frame.current?.contentDocument
    if (!document) return
    document.open()
    document.write(pageOf(content))
    document.close()
    start(document)
    return () => {
      letGo.current()
      latest.current.onSurface(null)
    }
  }, [])

  const start = (document: Document) => {
    document.designMode = disabled ? 'off' : 'on'
    document.execCommand('styleWithCSS', false, 'true')
    const show = () => latest.current.onNow(layoutNow(document))
    let length = content.length
    let pause: ReturnType<typeof setTimeout> | undefined
    const tell = () => {
      clearTimeout(pause)
      pause = undefined
      const html = htmlOf(document, content)
      length = html.length
      latest.current.onChange(html)
    }
    const finish = () => pause !== undefined && tell()
    const change = () => {
      if (length < LONG) return tell()
      clearTimeout(pause)
      pause = setTimeout(tell, PAUSE_MS)
    }
    // A text that came from elsewhere stands: what waits here belongs to the one before.
    letGo.current = () => clearTimeout(pause)
    document.addEventListener('input', change)
    document.defaultView?.addEventListener('blur', finish)
    document.addEventListener('selectionchange', show)
    document.addEventListener('click', event => event.preventDefault())
    // No key leaves the frame by itself.
    document.addEventListener('keydown', ({ key }) => key === 'Escape' && latest.current.onEscape())
    const takeFiles = (event: Event, files: FileList | undefined) => {
      if (latest.current.onFiles(files)) event.preventDefault()
    }
    document.addEventListener('paste', event => takeFiles(event, event.clipboardData?.files))
    document.addEventListener('drop', event => takeFiles(event, event.dataTransfer?.files))
    latest.current.onSurface(layoutSurface(document, { onChange: change, onPress: show, finish }))
  }
  return <iframe ref={frame} title={label} className="min-h-80 w-full flex-1 rounded-b-sm bg-white" />
}

type LayoutFrameProps = {
  html: string
  label: string
  className?: string
  onLoad?: ReactEventHandler<HTMLIFrameElement>
}

/** A layout to be looked at, with the pictures that only its reader may see. Its links open beside our page. */
export const LayoutFrame = ({ html, label, className, onLoad }: LayoutFrameProps) => (
  <iframe
    title={label}
    sandbox="allow-popups allow-same-origin"
    onLoad={onLoad}
    srcDoc={pageOf(html)}
    className={clsx('w-full bg-white', className)}
  />
)

const isWhole = (html: string) => /<(html|body)\b/i.test(html)

function pageOf(content: string): string {
  const clean = cleanLayout(content)
  if (!isWhole(content)) return `<!doctype html><html><head>${HEAD}</head><body>${clean}</body></html>`
  return /<head[^>]*>/i.test(clean) ? clean.replace(/<head[^>]*>/i, head => head + HEAD) : HEAD + clean
}

/** As it was given: a part of a page, or a page with its head. */
function htmlOf(page: Document, given: string): string {
  if (!isWhole(given)) return page.body.innerHTML
  const copy = page.documentElement.cloneNode(true) as Element
  for (const own of copy.querySelectorAll(`[${OWN}]`)) own.remove()
  const doctype = given.match(/^\s*<!doctype[^>]*>/i)?.[0].trim()
  return [doctype, copy.outerHTML].filter(Boolean).join('\n')
}
