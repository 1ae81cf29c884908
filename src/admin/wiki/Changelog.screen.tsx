/*
 * Shows the published versions page by page, each as a card with its changes sorted under their
 * kinds, and lets the reader filter by kind. Pressing a filter marks its button at once and asks
 * the server for the matching entries, so the filtering itself isn't done here. `changeKinds`
 * decides which kinds exist: it supplies the filter buttons, and a card leaves out changes of a
 * kind it doesn't know.
 */
import { Head, router } from '@inertiajs/react'
import {
  ArrowUpRight,
  Bug,
  CalendarDays,
  CircleUser,
  type LucideIcon,
  RefreshCw,
  ScrollText,
  Settings,
  Sparkles,
} from 'lucide-react'
import { useState } from 'react'
import { type ChangelogChange, type ChangelogEntry, changeKinds } from '@/admin/model/wiki'
import { dateAs } from '@/lib/dates'
import { toDate } from '@/lib/format'
import { grouped } from '@/lib/grouped'
import type { LinkedData } from '@/lib/page'
import { fullName } from '@/lib/people'
import { AppLayout } from '@/shell/AppLayout'
import { LinkPager } from '@/shell/lists/LinkPager'
import { PageHeader } from '@/shell/PageHeader'
import { Badge, type Tone } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { SafeHtml } from '@/ui/SafeHtml'

/**
 * Keyed by the value of a kind as `changeKinds` has it. The filter buttons do without an icon when
 * one is missing here, but the cards count on finding one, so a kind added there needs its line
 * here too.
 */
const KIND_ICONS: Record<string, LucideIcon> = {
  'nueva-funcionalidad': Sparkles,
  mejora: ArrowUpRight,
  correccion: Bug,
  cambio: RefreshCw,
}
/**
 * The heading colour of a kind, by its tone. The class names are written out in full because
 * Tailwind collects them from the source text: a name put together at run time would get no style.
 */
const INKS: Partial<Record<Tone, string>> = {
  success: 'text-success-ink',
  info: 'text-info-ink',
  error: 'text-error-ink',
  warning: 'text-warning-ink',
}

/**
 * `tipoFiltro` is the filter behind the entries received, and missing or null stands for all of
 * them. `esSuperAdmin` only decides whether the header offers the way to the administration.
 */
type ChangelogProps = {
  changelogs: LinkedData<ChangelogEntry>
  tipoFiltro?: string | null
  esSuperAdmin?: boolean
}

export default function Changelog({ changelogs, tipoFiltro, esSuperAdmin }: ChangelogProps) {
  // Kept apart from `tipoFiltro` so that the pressed button changes before the answer arrives. The
  // prop only gives the first value; the wording of the empty notice still follows the prop, and
  // so the entries actually shown.
  const [chosen, setChosen] = useState(tipoFiltro ?? 'todos')
  const choose = (kind: string) => {
    setChosen(kind)
    router.get(route('wiki.changelog'), kind === 'todos' ? {} : { tipo: kind }, { preserveState: true })
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title="Changelog"
          subtitle="Historial de cambios y actualizaciones"
          icon={<ScrollText />}
          backHref={route('wiki.index')}
          backLabel="Volver a Wiki"
          actions={
            esSuperAdmin ? [{ label: 'Administrar', icon: <Settings />, href: route('wiki.admin') }] : []
          }
        />
      }
    >
      <Head title="Changelog" />
      <section className="card flex flex-wrap items-center gap-2 p-3">
        <h2 className="mr-1 font-medium">Filtrar por tipo:</h2>
        {[{ value: 'todos', label: 'Todos' }, ...changeKinds.options].map(({ value, label }) => {
          const Icon = KIND_ICONS[value]
          return (
            <Button
              key={value}
              size="small"
              variant={chosen === value ? 'default' : 'outline'}
              aria-pressed={chosen === value}
              onClick={() => choose(value)}
            >
              {Icon && <Icon />} {label}
            </Button>
          )
        })}
      </section>
      {changelogs.data.length === 0 && (
        <EmptyState
          icon={ScrollText}
          title="No hay changelogs"
          description={
            tipoFiltro ? 'No se encontraron changelogs con este filtro.' : 'Aún no se han publicado cambios.'
          }
        />
      )}
      {changelogs.data.map(entry => (
        <VersionCard key={entry.id} entry={entry} />
      ))}
      <LinkPager data={changelogs} />
    </AppLayout>
  )
}

/**
 * Gathers the changes of a version by kind, as pairs of kind and changes. With mejora, correccion,
 * mejora there are two pairs, and the first kind holds two changes. Unknown kinds are dropped
 * here, before the card asks `changeKinds` for their label and tone.
 */
const byKind = (changes: readonly ChangelogChange[]) =>
  [...grouped(changes, ({ tipo }) => tipo)].filter(([kind]) => changeKinds.has(kind))

/**
 * Title, description, changes and author are each optional and take their part of the card with
 * them when missing. The lines of a kind are keyed by position, which is enough for a list that is
 * only read and never reordered here.
 */
function VersionCard({ entry }: { entry: ChangelogEntry }) {
  const { version, titulo, descripcion, fecha, destacado, cambios, creador } = entry
  // May come out empty; the calendar icon then stands without a date instead of the format call
  // getting nothing to work on.
  const day = toDate(fecha)
  return (
    <article aria-label={`Versión ${version}`} className="card">
      <header className="flex flex-col gap-2 border-border border-b p-4">
        <div className="flex flex-wrap items-center justify-between gap-2">
          <span className="flex flex-wrap items-center gap-2">
            <h3 className="font-semibold text-lg">Versión {version}</h3>
            {destacado && (
              <Badge tone="primary" icon={<Sparkles />}>
                Destacado
              </Badge>
            )}
          </span>
          <span className="flex items-center gap-1.5 text-muted-foreground">
            <CalendarDays className="size-4" aria-hidden /> {day && dateAs('5 de mayo de 2025', day)}
          </span>
        </div>
        {titulo && <p className="font-medium">{titulo}</p>}
        {descripcion && <SafeHtml html={descripcion} videos className="text-muted-foreground" />}
      </header>
      {cambios && cambios.length > 0 && (
        <div className="flex flex-col gap-4 p-4">
          {byKind(cambios).map(([kind, changes]) => {
            // Reached only with kinds that passed the filter in `byKind`.
            const { label, tone } = changeKinds.term(kind)
            // The `!` rests on `KIND_ICONS` covering every kind `changeKinds` knows. Without an
            // entry `Icon` would be undefined, and React throws when asked to render that.
            const Icon = KIND_ICONS[kind]!
            return (
              <section key={kind}>
                <h4 className={`mb-1.5 flex items-center gap-2 font-semibold ${INKS[tone]}`}>
                  <Icon className="size-4" aria-hidden /> {label}
                </h4>
                <ul className="list-disc pl-6">
                  {changes.map(({ descripcion }, at) => (
                    <li key={at}>{descripcion}</li>
                  ))}
                </ul>
              </section>
            )
          })}
        </div>
      )}
      {creador && (
        <footer className="flex items-center gap-1.5 border-border border-t px-4 py-2.5 text-muted-foreground text-sm">
          <CircleUser className="size-4" aria-hidden /> Publicado por {fullName(creador)}
        </footer>
      )}
    </article>
  )
}
