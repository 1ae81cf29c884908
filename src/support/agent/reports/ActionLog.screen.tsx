/*
 * Shows the log of actions on tickets as a table with filters and pages. The rows, the choices for
 * the filters and the filters in force arrive as page props; a changed filter is handed to
 * useServerList, and paging follows the links that came with the rows. The device and the user's
 * permissions decide whether the detail column appears and whether tickets are links.
 */
import { Head, Link, router } from '@inertiajs/react'
import { ExternalLink, History, UserRound, X } from 'lucide-react'
import { useDeviceDetection } from '@/lib/device/useDeviceDetection'
import { formatNumber } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { peopleOptions } from '@/lib/people'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { DayInput } from '@/shell/lists/DaysFilter'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import type { TicketActionLogEntry } from '@/support/model/actionLog'
import { Badge } from '@/ui/Badge'
import { Button, buttonClass } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { Field, NativeSelect } from '@/ui/Field'

/**
 * Badge classes by action code. They are written out in full because Tailwind finds class names by
 * scanning the source text; a name put together at run time, such as from a colour variable, would
 * get no styles. The grey of archivo_subido also serves codes that have no entry here.
 */
const ACTION_KIND_COLORS: Record<string, string> = {
  estado_cambiado: 'bg-blue-500/12 text-blue-700 dark:text-blue-300',
  asignado: 'bg-purple-500/12 text-purple-700 dark:text-purple-300',
  prioridad_cambiada: 'bg-orange-500/12 text-orange-700 dark:text-orange-300',
  respuesta_agregada: 'bg-green-500/12 text-green-700 dark:text-green-300',
  archivo_subido: 'bg-gray-500/12 text-gray-700 dark:text-gray-300',
  reabierto: 'bg-yellow-500/15 text-yellow-800 dark:text-yellow-300',
  calificado: 'bg-pink-500/12 text-pink-700 dark:text-pink-300',
}

type Entry = TicketActionLogEntry

/**
 * Takes the first form that has something to say: the written description, the change, the new
 * value alone, or a dash. Without a description, "baja" and "alta" give "baja → alta", and "alta"
 * alone gives "alta". An old value without a new one ends in the dash, as it wouldn't tell what
 * happened.
 */
function detailOf({ descripcion, valor_anterior, valor_nuevo }: Entry): string {
  if (descripcion) return descripcion
  if (valor_anterior && valor_nuevo) return `${valor_anterior} → ${valor_nuevo}`
  return valor_nuevo || '—'
}

/**
 * A function and not a constant, because the set of columns and the ticket cell depend on the
 * device and on permissions known only at render. On a phone the detail column is left out
 * altogether, so the description and the old and new values aren't shown there.
 */
const columns = (isMobile: boolean, opensTickets: boolean): Column<Entry>[] => [
  {
    key: 'fecha',
    header: 'Fecha',
    width: '9.5rem',
    // The date is printed as it arrives, so its format is settled before it gets here.
    cell: entry => <span className="whitespace-nowrap text-muted-foreground">{entry.created_at}</span>,
  },
  {
    key: 'agente',
    header: 'Agente',
    width: '14rem',
    cell: entry => (
      <span className="flex min-w-0 items-center gap-2">
        <span className="flex size-6 shrink-0 items-center justify-center rounded-full bg-muted text-muted-foreground">
          <UserRound className="size-3.5" aria-hidden />
        </span>
        <span className="truncate">{entry.usuario_nombre}</span>
      </span>
    ),
  },
  {
    key: 'accion',
    header: 'Acción',
    width: '11rem',
    phone: 'corner',
    // The colour comes from the code and the text from the entry's own label. An action kind
    // missing from the colour table therefore still reads correctly and is merely grey.
    cell: entry => (
      <Badge look={ACTION_KIND_COLORS[entry.accion] ?? ACTION_KIND_COLORS.archivo_subido}>
        {entry.accion_label}
      </Badge>
    ),
  },
  {
    key: 'ticket',
    header: 'Ticket',
    cell: entry => {
      // An entry without a ticket number has nothing to name or link to, so this check comes
      // before the name is built.
      if (!entry.numero_ticket) return '—'
      // Shared by the plain and the linked form below, so both read the same. A phone shows just
      // the number; wider screens add the subject, which is cut off when it doesn't fit.
      const name = (
        <>
          <span className="font-mono">#{entry.numero_ticket}</span>
          {!isMobile && <span className="min-w-0 truncate">— {entry.ticket_asunto}</span>}
        </>
      )
      // Users who may not open tickets get the same text without a link and without the icon that
      // announces one.
      if (!opensTickets) return <span className="inline-flex max-w-full items-center gap-1">{name}</span>
      // The address needs ticket_id, which the type allows to be missing. The exclamation mark
      // only satisfies the type checker, so this relies on an entry with a ticket number having an
      // id as well.
      return (
        <Link
          href={route('soporte.admin.tickets.show', entry.ticket_id!)}
          className="inline-flex max-w-full items-center gap-1 text-primary-ink hover:underline"
        >
          {name}
          <ExternalLink className="size-3 shrink-0" aria-hidden />
        </Link>
      )
    },
  },
  ...(isMobile ? [] : [{ key: 'detalle', header: 'Detalle', cell: detailOf } satisfies Column<Entry>]),
]

type ActionLogProps = {
  /**
   * One page of entries, together with its position in the whole and the links to its neighbours.
   */
  acciones: LinkedData<Entry>
  agentes: { id: number; nombre: string; apellido: string }[]
  /**
   * Action codes with their labels. The code becomes the value of the filter, the label the text
   * of the option.
   */
  tiposAccion: Record<string, string>
  filters: Filters
}

export default function ActionLog({ acciones, agentes, tiposAccion, filters }: ActionLogProps) {
  const { isMobile } = useDeviceDetection()
  const user = useUser()
  // Either permission is enough for the ticket links. The back link in the header asks for the
  // first one alone, since it leads to the dashboard and not to a single ticket.
  const opensTickets = can(user, 'ver soporte tickets') || can(user, 'ver soporte ticket detalle')
  // Used for filtering and also, without any parameters, for clearing the filters.
  const address = route('soporte.admin.acciones-admin.index')
  const list = useServerList(address, filters, { wait: 300 })
  // Without a last_page the list counts as a single page, and the page navigation stays hidden.
  // The previous and next links are drawn only where an address came for them, so the first page
  // has no Anterior and the last no Siguiente.
  const { from, to, total, last_page = 1, prev_page_url, next_page_url } = acciones
  // Builds one date field tied to the filter called name. It is used for fecha_desde and
  // fecha_hasta, and the computed key makes each field change its own filter and not the other.
  const day = (label: string, name: string) => (
    <Field label={label}>
      <div className="flex">
        <DayInput name={label} value={list.value(name)} onChange={day => list.choose({ [name]: day })} />
      </div>
    </Field>
  )
  // Limpiar filtros visits the bare address, which drops all filters in one request instead of
  // emptying them one after another. The page links carry preserveState, so Inertia keeps this
  // component's local state while the rows change. The empty table suggests adjusting the filters
  // only if some are set.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Acciones del Administrador"
          subtitle="Registro de todas las acciones realizadas por agentes y administradores en tickets."
          icon={<History />}
          backHref={can(user, 'ver soporte tickets') ? route('soporte.admin.dashboard') : null}
        />
      }
    >
      <Head title="Acciones Admin - Soporte Técnico" />
      <search className="card grid gap-4 p-4 phone:grid-cols-2 lg:grid-cols-4">
        <Field label="Agente">
          <NativeSelect
            value={list.value('usuario_id')}
            placeholder="Todos los agentes"
            options={peopleOptions(agentes)}
            onChange={event => list.choose({ usuario_id: event.target.value })}
          />
        </Field>
        <Field label="Tipo de acción">
          <NativeSelect
            value={list.value('accion')}
            placeholder="Todas las acciones"
            options={Object.entries(tiposAccion).map(([value, label]) => ({ value, label }))}
            onChange={event => list.choose({ accion: event.target.value })}
          />
        </Field>
        {day('Desde', 'fecha_desde')}
        {day('Hasta', 'fecha_hasta')}
        {list.isFiltered && (
          <Button
            variant="ghost"
            className="col-span-full justify-self-end"
            onClick={() => router.visit(address)}
          >
            <X aria-hidden />
            Limpiar filtros
          </Button>
        )}
      </search>
      <DataTable
        label="Acciones"
        rows={acciones.data}
        rowKey={entry => entry.id}
        columns={columns(isMobile, opensTickets)}
        loading={list.loading}
        empty={
          <EmptyState
            icon={History}
            title="No hay acciones registradas"
            description={list.isFiltered ? 'Prueba ajustando los filtros' : undefined}
          />
        }
      />
      {last_page > 1 && (
        <nav aria-label="Páginas" className="flex items-center justify-between gap-3 text-muted-foreground">
          <p className="tabular-nums">
            {isMobile
              ? `${from}–${to} de ${formatNumber(total)}`
              : `Mostrando ${from} a ${to} de ${formatNumber(total)} acciones`}
          </p>
          <div className="flex gap-2">
            {prev_page_url && (
              <Link href={prev_page_url} preserveState className={buttonClass({ variant: 'outline' })}>
                Anterior
              </Link>
            )}
            {next_page_url && (
              <Link href={next_page_url} preserveState className={buttonClass({ variant: 'outline' })}>
                Siguiente
              </Link>
            )}
          </div>
        </nav>
      )}
    </AppLayout>
  )
}
