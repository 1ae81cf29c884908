import clsx from 'clsx'
import { Plus, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { UnknownCodes } from '@/finance/movements/UnknownCodes'
import { CodeField } from '@/shell/codes/CodeField'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'

type LineTableProps = {
  label: string
  /** The columns at a desk, as its rows have them: number, cells, button. */
  layout: string
  /** Above the cells; amounts stand at the right. */
  heads: readonly string[]
  onCode: (code: string, byCamera?: boolean) => void
  onAdd: () => void
  /** Codes that named no product, each as often as it was read. */
  unknown: string[]
  onForget: (code: string) => void
  /** What is wrong with the lines as a whole. */
  error?: string
  /** Why there may be nothing to write. */
  note?: ReactNode
  foot?: ReactNode
  /** `LineRow`s */
  children: ReactNode
}

/** Lines with a product each, to write in: a table at desks, cards on phones, and a field for codes that stays in sight. */
export function LineTable(props: LineTableProps) {
  const { label, layout, heads, onCode, onAdd, unknown, onForget, error, note, foot, children } = props
  return (
    <section aria-label={label} className="flex flex-col gap-2">
      <div className="sticky top-[calc(3.25rem+var(--inset-top)+var(--banner))] z-5 bg-background py-2 phone:top-[calc(7.5rem+var(--banner))]">
        <CodeField aria-label="Código" placeholder="Escanea o escribe un código" onCode={onCode} />
      </div>
      {error && <Alert tone="error">{error}</Alert>}
      {note && <Alert tone="info">{note}</Alert>}
      {unknown.length > 0 && <UnknownCodes codes={unknown} onForget={onForget} />}
      <div className="card">
        <div
          aria-hidden
          className={clsx(
            'hidden gap-3 border-border border-b px-3 py-2.5 font-medium text-muted-foreground text-xs phone:grid',
            layout,
          )}
        >
          <span>#</span>
          {heads.map((head, place) => (
            <span key={head} className={place > 0 ? 'text-right' : undefined}>
              {head}
            </span>
          ))}
        </div>
        <ul>{children}</ul>
        <div className="flex flex-wrap items-center justify-between gap-3 p-3">
          <Button variant="outline" onClick={onAdd}>
            <Plus /> Agregar línea
          </Button>
          {foot}
        </div>
      </div>
    </section>
  )
}

type LineRowProps = {
  index: number
  layout: string
  canRemove: boolean
  onRemove: (index: number) => void
  children: ReactNode
}

export const LineRow = ({ index, layout, canRemove, onRemove, children }: LineRowProps) => (
  <li
    data-line={index + 1}
    className={clsx(
      // A scan among two hundred lines moves nothing but those in sight.
      '[contain-intrinsic-size:auto_3.5rem] [content-visibility:auto]',
      // What was scanned comes into sight between the field for codes and what stands at the window's foot.
      'scroll-mt-32 scroll-mb-28 phone:scroll-mt-48 phone:scroll-mb-4',
      'grid items-start gap-3 border-border border-b p-3 before:hidden phone:py-2 phone:before:block phone:before:pt-2 phone:before:text-muted-foreground phone:before:text-xs phone:before:content-[attr(data-line)] phone:[&_label]:sr-only',
      layout,
    )}
  >
    {children}
    {canRemove && (
      <Button
        variant="ghost"
        size="icon"
        className="justify-self-end text-error-ink max-phone:self-end"
        aria-label={`Quitar la línea ${index + 1}`}
        onClick={() => onRemove(index)}
      >
        <Trash2 />
      </Button>
    )}
  </li>
)

/** What a line says by itself, in the place of a field. */
export const LineFigure = ({ className, children }: { className?: string; children: ReactNode }) => (
  <output className={clsx('block pt-1.5 tabular-nums phone:text-right', className)}>{children}</output>
)
