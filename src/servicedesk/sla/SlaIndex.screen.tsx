/*
 * Shows the SLA rules in a table and, below it, the incidents that are past their time. The
 * header's button, a row and its menu all lead to `edit`, which puts a rule, or none for a new
 * one, into the `edited` state; that state decides whether and with what the `SlaRuleForm` is
 * drawn. Deleting goes through `useDeletion`, whose list is what the table draws. The choices for
 * the form arrive as page props and are handed on untouched, except that the pause column also
 * takes its state names from them.
 */
import { Head, Link } from '@inertiajs/react'
import { Pencil, Plus, Timer, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { priorities } from '@/lib/priorities'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { inHours, type LateIncident, type SlaRule } from '@/servicedesk/model/sla'
import { SlaRuleForm, type SlaRuleFormProps } from '@/servicedesk/sla/SlaRuleForm'
import { AppLayout } from '@/shell/AppLayout'
import { EmptyList } from '@/shell/lists/EmptyList'
import { useDeletion } from '@/shell/lists/useDeletion'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { type Column, DataTable } from '@/ui/DataTable'
import { MenuItem } from '@/ui/Menu'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * The three picked props are the form's own, so what is left after taking out `reglas` and
 * `vencidos` can be spread into it as it is.
 */
type SlaIndexProps = Pick<SlaRuleFormProps, 'categorias' | 'prioridades' | 'estadosPausa'> & {
  reglas: SlaRule[]
  /**
   * Left out, it counts as an empty list, and the card of late incidents isn't drawn.
   */
  vencidos?: LateIncident[]
}

/** How soon incidents have to be answered and solved. */
export default function SlaIndex({ reglas, vencidos = [], ...choices }: SlaIndexProps) {
  // `opening` counts the openings and is the form's `key`. At 0 no form is mounted. Closing only
  // turns `open` off, so the rule and the mounted form stay as they are until the next opening.
  const [edited, setEdited] = useState<{ rule?: SlaRule; opening: number; open: boolean }>({
    opening: 0,
    open: false,
  })
  // Counts up even for the same rule, so that each opening mounts a fresh form. Opening a rule
  // gives 1, closing keeps 1, and opening it again gives 2, which drops whatever was typed and
  // left before.
  const edit = (rule?: SlaRule) => setEdited(now => ({ rule, opening: now.opening + 1, open: true }))
  // The hook takes the rules wrapped as `data` and gives back a list of the same shape. `remove`
  // wants the whole rule, since the question names its category and priority, while the address
  // needs just the id.
  const { list, remove } = useDeletion(
    { data: reglas },
    {
      address: id => route('qpl.sla.destroy', id),
      question: ({ categoria, prioridad }: SlaRule) =>
        `¿Eliminar la regla de ${categoria}, prioridad ${priorities.label(prioridad).toLowerCase()}?`,
    },
  )
  const columns: Column<SlaRule>[] = [
    {
      key: 'categoria',
      header: 'Categoría',
      className: 'wrap-anywhere font-semibold',
      cell: ({ categoria }) => categoria,
    },
    {
      key: 'prioridad',
      header: 'Prioridad',
      phone: 'corner',
      cell: ({ prioridad }) => <StatusBadge of={priorities} value={prioridad} />,
    },
    { key: 'respuesta', header: 'Respuesta', cell: rule => inHours(rule.minutos_respuesta) },
    { key: 'resolucion', header: 'Resolución', cell: rule => inHours(rule.minutos_resolucion) },
    {
      key: 'pausa',
      header: 'Se pausa en',
      width: '30%',
      // A state without a name in `estadosPausa` shows its raw key instead of vanishing. A rule
      // without pause states joins to an empty text, which is falsy and becomes the dash.
      cell: ({ estados_pausa }) =>
        estados_pausa.map(state => choices.estadosPausa[state] ?? state).join(', ') || '—',
    },
    {
      key: 'activo',
      header: 'Estado',
      cell: ({ activo }) => (
        <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Activa' : 'Inactiva'}</Badge>
      ),
    },
  ]
  // The header's button calls `edit()` inside a function of its own: passed directly, `edit` could
  // take an argument of the click for a rule.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Reglas SLA"
          subtitle="Plazos de respuesta y resolución"
          icon={<Timer />}
          actions={[{ label: 'Nueva regla', icon: <Plus />, onClick: () => edit() }]}
        />
      }
    >
      <Head title="Reglas SLA" />
      <DataTable
        label="Reglas SLA"
        rows={list.data}
        rowKey={({ id }) => id}
        columns={columns}
        onOpen={edit}
        actions={rule => (
          <>
            <MenuItem icon={<Pencil />} onClick={() => edit(rule)}>
              Editar
            </MenuItem>
            <MenuItem icon={<Trash2 />} destructive onClick={() => void remove(rule)}>
              Eliminar
            </MenuItem>
          </>
        )}
        empty={
          <EmptyList
            icon={Timer}
            none="No hay reglas SLA"
            purpose="Una regla dice en cuánto tiempo se responde y se resuelve un incidente."
          />
        }
      />
      <LateIncidents incidents={vencidos} />
      {edited.opening > 0 && (
        <SlaRuleForm
          key={edited.opening}
          {...choices}
          itemEditar={edited.rule}
          open={edited.open}
          onClose={() => setEdited(now => ({ ...now, open: false }))}
        />
      )}
    </AppLayout>
  )
}

/**
 * How many late incidents are listed at most. With 23 of them the title says 23, the list holds
 * the first 20 in the order received, and the last line reads "y 3 más"; with exactly 20 that line
 * is absent.
 */
const SHOWN = 20

/** Open incidents whose time is up: those that somebody should look at now. */
function LateIncidents({ incidents }: { incidents: LateIncident[] }) {
  // Has to stand above the early return, because React needs the same hooks in every render, also
  // when the list goes from empty to filled. Without this permission the number is plain bold
  // text, not a link.
  const seesIncidents = can(useUser(), 'ver incidentes')
  if (incidents.length === 0) return null
  return (
    <Card title={`Fuera de plazo (${incidents.length})`}>
      <ul aria-label="Incidentes fuera de plazo" className="flex flex-col divide-y divide-border">
        {incidents.slice(0, SHOWN).map(({ id, numero, comercio, prioridad, plazo, atraso }) => (
          <li key={id} className="flex flex-wrap items-center gap-x-3 gap-y-1 py-2 first:pt-0 last:pb-0">
            <StatusBadge of={priorities} value={prioridad} />
            <span className="min-w-0 flex-1 truncate max-phone:order-1 max-phone:basis-full">
              {seesIncidents ? (
                <Link
                  href={route('qpl.incidentes.show', id)}
                  className="rounded-sm font-medium hover:text-primary-ink"
                >
                  {numero}
                </Link>
              ) : (
                <b>{numero}</b>
              )}{' '}
              {comercio}
            </span>
            <span className="text-error-ink">
              {plazo === 'respuesta' ? 'Sin respuesta' : 'Sin resolver'}, {inHours(atraso)} de atraso
            </span>
          </li>
        ))}
      </ul>
      {incidents.length > SHOWN && (
        <p className="pt-2 text-muted-foreground">y {incidents.length - SHOWN} más</p>
      )}
    </Card>
  )
}
