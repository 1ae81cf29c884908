/*
 * Draws one conflict for a person to settle: the local record beside the server's version, then
 * the differences that hiddenDifferences finds, then two buttons. The record carries both sides,
 * since the server's version hangs on it as `_server_version`. The card changes nothing itself; a
 * click passes 'server' or 'local' to `onChoose`, and the parent says through `isResolving` when
 * the work is under way. Values are turned into text by showValue, so the columns and the list of
 * differences write them alike.
 */
import clsx from 'clsx'
import { RefreshCw, Server, Smartphone, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { differ, firstFields, hiddenDifferences, showValue } from '@/offline/conflicts/recordFields'
import { tableLabel } from '@/offline/conflicts/tableLabels'
import type { Conflict, Resolution } from '@/offline/conflicts/useConflicts'
import type { Row } from '@/offline/store/values'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'

/**
 * While `isResolving` is true both buttons are off, so a second choice can't start over the first
 * from this card. The spinner sits on the local button whichever was chosen.
 */
type ConflictCardProps = {
  conflict: Conflict
  isResolving: boolean
  onChoose: (resolution: Resolution) => void
}

/** One record as this device has it, beside the server's version, and the choice between them. */
export function ConflictCard({ conflict: { table, record }, isResolving, onChoose }: ConflictCardProps) {
  // Null becomes undefined, the one sign for no server version that the parts below test for. The
  // right column then says so, no value is marked as different, and the list of differences is
  // left out.
  const server = record._server_version ?? undefined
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
        <Badge tone="error">Conflicto</Badge>
      </header>
      <div className="grid gap-4 p-4 phone:grid-cols-2">
        <Version
          title="Tu versión (Local)"
          icon={<Smartphone />}
          className="text-info-ink"
          record={record}
          other={server}
        />
        <Version
          title="Versión del servidor"
          icon={<Server />}
          className="text-success-ink"
          record={server}
          other={record}
        />
        {server && <HiddenDifferences local={record} server={server} />}
      </div>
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

type VersionProps = { title: string; icon: ReactNode; className: string; record?: Row; other?: Row }

/**
 * Each column lists fields of its own record and looks up each name in the other. A name that the
 * other lacks counts as different unless the value here is null or empty, because both sides then
 * read '-'. A local 1 against a server `true` isn't marked, though the two texts differ: differ
 * compares booleans as numbers.
 */
function Version({ title, icon, className, record, other }: VersionProps) {
  return (
    <section className="min-w-0">
      <h4 className={clsx('flex items-center gap-2 font-medium [&>svg]:size-4', className)}>
        {icon}
        {title}
      </h4>
      {record ? (
        <dl className="mt-2 flex flex-col gap-1">
          {firstFields(record).map(([name, value]) => (
            <Field key={name} name={name}>
              <Value value={value} isDifferent={other !== undefined && differ(value, other[name])} />
            </Field>
          ))}
        </dl>
      ) : (
        <p className="mt-2 text-muted-foreground italic">Sin datos del servidor</p>
      )}
    </section>
  )
}

/** Nobody should decide over a field that isn't in sight. */
function HiddenDifferences({ local, server }: { local: Row; server: Row }) {
  // An empty list draws nothing, heading included. In the map below, `local` and `server` are the
  // two values of one field and hide the records of the same names.
  const differences = hiddenDifferences(local, server)
  if (differences.length === 0) return null
  return (
    <section className="min-w-0 phone:col-span-2">
      <h4 className="font-medium text-muted-foreground">Diferencias</h4>
      {differences.map(({ name, local, server }) => (
        <div key={name} className="mt-2 grid gap-x-4 gap-y-1 phone:grid-cols-2">
          <Side name={name} value={local} from="Tu versión" icon={<Smartphone />} className="text-info-ink" />
          <Side name={name} value={server} from="Servidor" icon={<Server />} className="text-success-ink" />
        </div>
      ))}
    </section>
  )
}

type SideProps = { name: string; value: unknown; from: string; icon: ReactNode; className: string }

/** In full: long texts differ at their end. */
function Side({ name, value, from, icon, className }: SideProps) {
  return (
    <p className="flex min-w-0 gap-2 rounded-sm bg-muted px-2.5 py-1.5">
      <span className={clsx('mt-0.5 shrink-0 [&>svg]:size-4', className)} title={from}>
        {icon}
        <span className="sr-only">{from}</span>
      </span>
      <span className="min-w-0 whitespace-pre-wrap break-words">
        <span className="text-muted-foreground">{name}:</span> {showValue(value)}
      </span>
    </p>
  )
}

function Field({ name, children }: { name: string; children: ReactNode }) {
  return (
    <div className="flex items-baseline justify-between gap-3">
      <dt className="shrink-0 text-muted-foreground">{name}:</dt>
      <dd className="flex min-w-0 items-baseline gap-2">{children}</dd>
    </div>
  )
}

/**
 * Cut to one line to keep the columns narrow; the full text is in `title`. showValue gives '-' for
 * null, undefined and '', so an empty field still has something to mark.
 */
function Value({ value, isDifferent }: { value: unknown; isDifferent: boolean }) {
  const text = showValue(value)
  return (
    <code
      title={text}
      className={clsx(
        'max-w-56 truncate rounded-sm px-1.5 py-0.5 font-mono text-xs',
        isDifferent ? 'bg-warning-soft font-medium text-warning-ink' : 'bg-muted',
      )}
    >
      {text}
    </code>
  )
}
