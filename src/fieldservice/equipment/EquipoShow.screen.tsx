/*
 * Shows one piece of equipment read-only: its facts, state, current place, custom values and
 * movement history. Everything comes from two page props, and the page keeps no state and writes
 * nothing itself; the edit button merely links to the form. Missing values are replaced while
 * drawing, mostly by a dash, so that a sparsely filled record still gives a complete page. The
 * history goes through a fixed set of table columns, while the rest is laid out in cards.
 */
import { Head } from '@inertiajs/react'
import { History as HistoryIcon, Package, Pencil } from 'lucide-react'
import { Condition, EquipmentState } from '@/fieldservice/equipment/EquipmentBadges'
import type { EquipmentHistoryEntry, EquipmentRecord } from '@/fieldservice/model/equipment'
import { can } from '@/lib/user'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Card } from '@/ui/Card'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { Facts } from '@/ui/Facts'

/**
 * The history may be missing and then counts as empty, which gives the table its empty state.
 */
type EquipoShowProps = { equipo: EquipmentRecord; historial?: EquipmentHistoryEntry[] }

/**
 * Makes a stored key readable: "taller_norte" becomes "Taller Norte". The underscore has to go
 * first, because the second step finds a word's start only at the beginning or after whitespace.
 * Its match includes that whitespace, which upper-casing leaves as it is.
 */
const inWords = (key: string) => key.replace('_', ' ').replace(/(^|\s)\S/g, letter => letter.toUpperCase())

/**
 * The cells depend on nothing but their row, so the columns stand outside the component and are
 * built once.
 */
const COLUMNS: Column<EquipmentHistoryEntry>[] = [
  { key: 'fecha', header: 'Fecha', cell: ({ fecha }) => <span className="whitespace-nowrap">{fecha}</span> },
  {
    key: 'accion',
    header: 'Acción',
    phone: 'title',
    // Shows the action as it is stored, without looking up a label.
    cell: ({ accion }) => <Badge icon={null}>{accion}</Badge>,
  },
  {
    key: 'antes',
    header: 'Ubicación Anterior',
    // An entry need not have an earlier place, in which case the dash stands in.
    cell: ({ ubicacion_anterior }) => ubicacion_anterior?.nombre ?? '—',
  },
  {
    key: 'ahora',
    header: 'Ubicación Nueva',
    // The new place can be absent too, and is handled like the earlier one.
    cell: ({ ubicacion_nueva }) => ubicacion_nueva?.nombre ?? '—',
  },
  { key: 'usuario', header: 'Usuario', className: 'truncate', cell: ({ usuario }) => usuario?.name ?? '—' },
  {
    key: 'observacion',
    header: 'Observación',
    // An empty string gets the dash as well, which ?? would let through as a blank cell.
    cell: ({ observacion }) => <span className="text-muted-foreground">{observacion || '—'}</span>,
  },
]

export default function EquipoShow({ equipo, historial = [] }: EquipoShowProps) {
  const empresa = useTenantId()
  // Affects only the edit button; the facts and the history are drawn either way.
  const mayWrite = can(useUser(), 'gestionar inventario field service')
  // The default matters because the length of campo_valores is read below. With no values the
  // whole custom card is left out, not drawn empty.
  const { codigo_interno, tipo_equipo, ubicacion, campo_valores = [], notas } = equipo
  // Dropping empty parts before joining avoids stray spaces: "HP" with no model gives "HP", and
  // with "LaserJet" it gives "HP LaserJet".
  const model = [equipo.marca, equipo.modelo].filter(Boolean).join(' ')
  // Elements inside the facts arrays carry keys because React treats them as list items. Notes
  // keep their line breaks through whitespace-pre-line and are left out when empty. A place shows
  // its kind and address only where it has them. A custom value whose field definition is not
  // loaded is still listed, under the general label "Campo".
  return (
    <AppLayout
      header={
        <PageHeader
          title={codigo_interno}
          subtitle={`${tipo_equipo?.nombre ?? 'Equipo'} · ${model}`}
          icon={<Package />}
          actions={[
            backAction(route('fieldservice.inventario.equipos.index', empresa)),
            ...(mayWrite
              ? [
                  {
                    label: 'Editar',
                    icon: <Pencil />,
                    variant: 'outline' as const,
                    href: route('fieldservice.inventario.equipos.edit', { empresa, equipo: equipo.id }),
                  },
                ]
              : []),
          ]}
        />
      }
    >
      <Head title={`Equipo - ${codigo_interno}`} />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[2fr_1fr]">
        <Card title="Información del Equipo">
          <Facts
            facts={[
              [
                'Código Interno',
                <b key="code" className="font-mono">
                  {codigo_interno}
                </b>,
              ],
              ['Tipo de Equipo', tipo_equipo?.nombre ?? '—'],
              ['Marca', equipo.marca || '—'],
              ['Modelo', equipo.modelo || '—'],
              [
                'Número de Serie',
                <span key="serial" className="font-mono">
                  {equipo.numero_serie || '—'}
                </span>,
              ],
              ['Fecha de Ingreso', equipo.fecha_ingreso || '—'],
            ]}
          />
          {notas && (
            <div className="mt-3 border-border border-t pt-3">
              <p className="text-muted-foreground text-sm">Notas</p>
              <p className="whitespace-pre-line">{notas}</p>
            </div>
          )}
        </Card>
        <div className="flex flex-col gap-4">
          <Card title="Estado">
            <Facts
              facts={[
                ['Estado', <EquipmentState key="state" estado={equipo.estado} />],
                ['Condición', <Condition key="condition" condicion={equipo.condicion} />],
              ]}
            />
          </Card>
          <Card title="Ubicación Actual">
            {ubicacion ? (
              <>
                <b>{ubicacion.nombre}</b>
                {ubicacion.tipo && <p className="text-muted-foreground">{inWords(ubicacion.tipo)}</p>}
                {ubicacion.direccion && <p className="text-sm">{ubicacion.direccion}</p>}
              </>
            ) : (
              <p className="text-muted-foreground">Sin ubicación asignada</p>
            )}
          </Card>
        </div>
      </div>
      {campo_valores.length > 0 && (
        <Card title="Campos Personalizados">
          <dl className="grid gap-4 phone:grid-cols-2 lg:grid-cols-3">
            {campo_valores.map(({ id, valor, campo_custom }) => (
              <div key={id} className="wrap-anywhere min-w-0">
                <dt className="text-muted-foreground text-sm">{campo_custom?.nombre ?? 'Campo'}</dt>
                <dd>{valor || '—'}</dd>
              </div>
            ))}
          </dl>
        </Card>
      )}
      <Card title="Historial de Movimientos">
        <DataTable
          label="Historial"
          rows={historial}
          rowKey={({ id }) => id}
          columns={COLUMNS}
          empty={<EmptyState icon={HistoryIcon} title="Sin historial registrado" />}
        />
      </Card>
    </AppLayout>
  )
}
