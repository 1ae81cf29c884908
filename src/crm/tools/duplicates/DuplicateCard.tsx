/*
 * Draws one record of a group of possible duplicates, with its data, its linked-record counts and
 * the two actions on a pair. An action needs a second record: in a group of two it is the
 * remaining one, in a larger group it comes from a select whose choice lives in this card's state.
 * Both actions hand the pair to the parent through callbacks, this card's record first, and the
 * card writes nothing itself. Names, route names and labels come from the KINDS entry of the given
 * kind, so the same markup serves contacts and companies.
 */
import { Link } from '@inertiajs/react'
import clsx from 'clsx'
import { ArrowRight, Check, Eye, EyeOff, Pencil } from 'lucide-react'
import { useState } from 'react'
import { OWNER_LINKS } from '@/crm/model/activities'
import { counted, type DuplicateKind, type DuplicateRecord, KINDS } from '@/crm/tools/duplicates/duplicates'
import { routeIfKnown } from '@/lib/routes'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { Badge } from '@/ui/Badge'
import { Button, buttonClass } from '@/ui/Button'

type DuplicateCardProps = {
  kind: DuplicateKind
  record: DuplicateRecord
  /** The group without this record. */
  others: DuplicateRecord[]
  /**
   * Locks both action buttons; the select stays usable meanwhile.
   */
  busy: boolean
  /**
   * The order of the arguments carries the meaning: the record to keep comes first, the one to
   * merge into it second.
   */
  onKeep: (record: DuplicateRecord, other: DuplicateRecord) => void
  onIgnore: (record: DuplicateRecord, other: DuplicateRecord) => void
}

export function DuplicateCard({ kind, record, others, busy, onKeep, onIgnore }: DuplicateCardProps) {
  const [chosen, setChosen] = useState('')
  const { family, see, edit, nameOf, detailOf } = KINDS[kind]
  // With one other record the pair is settled and no select is drawn. Otherwise the choice is
  // looked up by id on each render, as strings because a select yields strings: with others 7 and
  // 9, "9" finds record 9. The initial '' matches no id, and neither does an id that has left the
  // group, so `other` is undefined and both buttons stay disabled.
  const other = others.length === 1 ? others[0] : others.find(({ id }) => String(id) === chosen)
  // An unknown total counts as 0, which gives the plain border and no badge.
  const total = record.total_registros ?? 0
  const mayOpen = can(useUser(), OWNER_LINKS[kind].permission)
  // False without the permission, and then no route is looked up. Any falsy result turns the name
  // into plain text and drops the icon link.
  const page = mayOpen && routeIfKnown(`${family}.show`, [record.id])
  const form = mayOpen && routeIfKnown(`${family}.edit`, [record.id])
  const name = nameOf(record)
  // Text of one option: a company "Norte" with rut "1-9" and 4 linked records reads "Norte (1-9) —
  // 4 reg.". Without a detail the parentheses go too, giving "Norte — 4 reg.".
  const optionText = (one: DuplicateRecord) => {
    const detail = detailOf(one)
    return `${nameOf(one)}${detail ? ` (${detail})` : ''} — ${one.total_registros ?? 0} reg.`
  }
  return (
    <article
      aria-label={name}
      className={clsx(
        'flex min-w-0 flex-col gap-2 rounded-md border bg-card p-3',
        total > 0 ? 'border-success' : 'border-border',
      )}
    >
      <header className="flex items-start gap-1">
        <h4 className="wrap-anywhere mr-auto min-w-0 font-medium">
          {page ? (
            <Link href={page} className="hover:text-primary-ink hover:underline">
              {name}
            </Link>
          ) : (
            name
          )}
        </h4>
        {total > 0 && (
          <Badge tone="success" icon={null} className="shrink-0">
            {total} reg.
          </Badge>
        )}
        {page && <IconLink href={page} title={see} icon={<Eye />} />}
        {form && <IconLink href={form} title={edit} icon={<Pencil />} />}
      </header>
      <div className="wrap-anywhere text-muted-foreground text-xs">
        {kind === 'empresa' && record.rut && <p>RUT: {record.rut}</p>}
        {record.email && <p>{record.email}</p>}
        {kind === 'contacto' && record.telefono && <p>{record.telefono}</p>}
        {record.created_at && <p>Creado: {record.created_at}</p>}
        <LinkedRecordsLine kind={kind} stats={record.stats} />
      </div>
      <div className="mt-auto flex flex-col gap-2">
        {others.length > 1 && (
          <select
            aria-label={`Duplicado de ${name}`}
            className="control"
            value={chosen}
            onChange={event => setChosen(event.target.value)}
          >
            <option value="">Seleccionar duplicado a fusionar...</option>
            {others.map(one => (
              <option key={one.id} value={one.id}>
                {optionText(one)}
              </option>
            ))}
          </select>
        )}
        <div className="flex flex-wrap gap-2">
          <Button
            variant="outline"
            className="border-success/60 text-success-ink"
            disabled={busy || !other}
            title={other ? undefined : 'Selecciona un duplicado primero'}
            onClick={() => other && onKeep(record, other)}
          >
            <Check />
            <ArrowRight />
            <span className="max-phone:sr-only">Conservar</span>
          </Button>
          <Button
            variant="ghost"
            disabled={busy || !other}
            title="Marcar como no duplicados"
            onClick={() => other && onIgnore(record, other)}
          >
            <EyeOff />
            <span className="max-phone:sr-only">No es duplicado</span>
          </Button>
        </div>
      </div>
    </article>
  )
}

/**
 * The icon carries no text, so the title doubles as the accessible name.
 */
const IconLink = ({ href, title, icon }: { href: string; title: string; icon: React.ReactNode }) => (
  <Link
    href={href}
    title={title}
    aria-label={title}
    className={buttonClass({ variant: 'ghost', size: 'icon', className: '-my-1 shrink-0' })}
  >
    {icon}
  </Link>
)

/**
 * Lists the counts in the order of the kind's `stats`, whatever order the record has them in. A
 * key that the kind doesn't list is not shown. Absent stats are treated like zeros and give the
 * "Sin registros asociados" line.
 */
function LinkedRecordsLine({ kind, stats = {} }: { kind: DuplicateKind; stats?: Record<string, number> }) {
  const some = KINDS[kind].stats.filter(([key]) => (stats[key] ?? 0) > 0)
  if (some.length === 0) return <p className="text-muted-foreground italic">Sin registros asociados</p>
  // A count of 1 takes the singular from `counted`, a higher one the label: { deals: 1, tareas: 3
  // } reads "1 deal · 3 Tareas".
  return (
    <p className="text-foreground">
      {some
        .map(([key, label]) => (stats[key] === 1 ? counted(1, key) : `${stats[key]} ${label}`))
        .join(' · ')}
    </p>
  )
}
