/*
 * A card shows one of three bodies: grey bars while a page loads, the page in an iframe, or a hint
 * when there is none. It keeps no state, so the parent owns both the HTML and the loading flag,
 * and the button just calls back to it.
 */
import clsx from 'clsx'
import { Eye, RefreshCw } from 'lucide-react'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'

type PlantillaPreviewProps = {
  /** A whole page. */
  html?: string | null
  loading?: boolean
  onRefresh: () => void
}

/** A page that the server made of a template. */
export function PlantillaPreview({ html, loading = false, onRefresh }: PlantillaPreviewProps) {
  return (
    <Card
      title={
        <span className="flex items-center gap-2">
          <Eye className="size-4" aria-hidden />
          Vista Previa
        </span>
      }
      action={
        <Button variant="outline" size="small" disabled={loading} onClick={onRefresh}>
          <RefreshCw className={clsx(loading && 'animate-spin')} aria-hidden />
          Actualizar
        </Button>
      }
    >
      <Content html={html} loading={loading} />
    </Card>
  )
}

function Content({ html, loading }: Pick<PlantillaPreviewProps, 'html' | 'loading'>) {
  // Loading wins over HTML, so a refresh hides the previous page until the parent lowers the flag.
  if (loading) {
    return (
      <div className="flex flex-col gap-3" aria-busy>
        {[70, 100, 90, 100, 50].map((width, line) => (
          <div key={line} className="h-4 animate-pulse rounded-sm bg-muted" style={{ width: `${width}%` }} />
        ))}
      </div>
    )
  }
  // An empty string counts as no page, like null, and falls through to the hint.
  if (html) {
    // The sandbox list lacks allow-scripts, so scripts inside the page don't run.
    return (
      <iframe
        title="Preview OT"
        sandbox="allow-same-origin"
        srcDoc={html}
        className="h-[70dvh] w-full bg-white"
      />
    )
  }
  return (
    <div className="flex flex-col items-center gap-1 py-10 text-center text-muted-foreground">
      <Eye className="size-8 opacity-30" aria-hidden />
      <p className="font-medium">Sin preview</p>
      <p>Haz clic en "Preview" para ver cómo se verá la OT</p>
    </div>
  )
}
