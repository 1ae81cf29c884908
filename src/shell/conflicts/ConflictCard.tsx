/*
 * Lays out one conflicting record field by field and reports which version was chosen. The card
 * takes the server's version out of the local record and hands both to the comparison, which draws
 * a pair of cells for each field. It changes no data itself: the choice goes up through the
 * callback, and the caller says when a resolution is under way.
 */
import clsx from 'clsx'
import { RefreshCw, Server, Smartphone, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { fieldLabel } from '@/offline/conflicts/fieldLabel'
import { comparedFields, showValue } from '@/offline/conflicts/recordFields'
import { tableLabel } from '@/offline/conflicts/tableLabels'
import type { Conflict, Resolution } from '@/offline/conflicts/useConflicts'
import type { Row } from '@/offline/store/values'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'

type ConflictCardProps = {
  conflict: Conflict
  /**
   * Disables both buttons, so that no second choice can be made for this record meanwhile.
   */
  isResolving: boolean
  onChoose: (resolution: Resolution) => void
}

/** One record as this device has it, beside the server's version, and the choice between them. */
export function ConflictCard({ conflict: { table, record }, isResolving, onChoose }: ConflictCardProps) {
  // A conflict may come without the server's version. Null becomes undefined here, the one form of
  // absence that the comparison below expects.
  const server = record._server_version ?? undefined
  // The server's id is shown unless it is null or undefined; a plain truth test would also hide an
  // id of 0.
  return (
    <article className="card">
      <header className="flex items-start justify-between gap-3 border-border border-b px-4 py-3">
        <div className="min-w-0">
          <h3 className="flex items-center gap-2 font-semibold">
            <TriangleAlert className="size-4 shrink-0 text-warning" aria-hidden />
            {tableLabel(table)}
          </h3>
          <p className="mt-0.5 break-all text-muted-foreground text-xs">
            ID Local: {record._offline_id}
            {record.id != null && ` | ID Servidor: ${record.id}`}
          </p>
        </div>
        <Badge tone="error" className="shrink-0">
          Conflicto
        </Badge>
      </header>
      <Versions local={record} server={server} />
      <footer className="flex justify-end gap-2 px-4 pb-4 max-phone:flex-col-reverse">
        <Button variant="outline" disabled={isResolving} onClick={() => onChoose('server')}>
          <Server />
          Usar versión servidor
        </Button>
        <Button disabled={isResolving} onClick={() => onChoose('local')}>
          {isResolving ? <RefreshCw className="animate-spin" /> : <Smartphone />}
          Conservar mis cambios
        </Button>
      </footer>
    </article>
  )
}

type VersionsProps = { local: Row; server: Row | undefined }

/** Side by side, one line a field; on phones one below the other. */
function Versions({ local, server }: VersionsProps) {
  // Runs without a server version too: each field then has its local cell alone, and one sentence
  // at the end says that the server's data is absent. Inside the map, local and theirs are single
  // values, no longer whole rows.
  const fields = comparedFields(local, server)
  return (
    <div className="grid gap-x-4 gap-y-2 p-4 phone:grid-cols-2">
      <Heading icon={<Smartphone />} className="text-info-ink">
        Tu versión (Local)
      </Heading>
      <Heading icon={<Server />} className="text-success-ink">
        Versión del servidor
      </Heading>
      {fields.map(({ name, local, server: theirs, isDifferent }) => (
        <div key={name} className="col-span-full grid gap-x-4 gap-y-1 phone:grid-cols-subgrid">
          <Side icon={<Smartphone />} className="text-info-ink" isDifferent={isDifferent}>
            <span className="text-muted-foreground">{fieldLabel(name)}:</span> {showValue(local)}
          </Side>
          {server && (
            <Side icon={<Server />} className="text-success-ink" isDifferent={isDifferent}>
              <span className="text-muted-foreground">{fieldLabel(name)}:</span> {showValue(theirs)}
            </Side>
          )}
        </div>
      ))}
      {!server && <p className="text-muted-foreground italic">Sin datos del servidor</p>}
    </div>
  )
}

type HeadingProps = { icon: ReactNode; className: string; children: ReactNode }

/**
 * Here className colours the whole heading, icon and text; in Side, which shares these props, it
 * reaches the icon alone.
 */
const Heading = ({ icon, className, children }: HeadingProps) => (
  <h4 className={clsx('flex items-center gap-2 font-medium [&>svg]:size-4', className)}>
    {icon}
    {children}
  </h4>
)

/** In full: long texts differ at their end. */
function Side({ icon, className, isDifferent, children }: HeadingProps & { isDifferent: boolean }) {
  // The background marks a difference on both sides alike. The icon tells whose value it is while
  // the cells stand one below the other; from the phone breakpoint up it is hidden, as the column
  // headings say so.
  return (
    <p
      className={clsx(
        'flex min-w-0 gap-2 rounded-sm px-2.5 py-1.5',
        isDifferent ? 'bg-warning-soft' : 'bg-muted',
      )}
    >
      <span className={clsx('mt-0.5 shrink-0 phone:hidden [&>svg]:size-4', className)} aria-hidden>
        {icon}
      </span>
      <span className="min-w-0 whitespace-pre-wrap break-words">{children}</span>
    </p>
  )
}
