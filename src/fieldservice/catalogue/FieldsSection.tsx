/*
 * Shows which dynamic fields each ticket type asks for, grouped by the moment at which they are
 * asked. Reserved base fields come first when there are any, then a legend of the moments, then
 * one card per type in order of id. Each card picks its own fields from the flat `fields` list and
 * divides them by `momento_uso`. Editing happens elsewhere: a card only links to the field
 * manager, filtered to its type.
 */
import { FieldFacts, MomentBadge } from '@/fieldservice/catalogue/fields/badges'
import { NoTypes, Section } from '@/fieldservice/catalogue/Section'
import type { TicketTypeRecord } from '@/fieldservice/model/catalogue'
import type { DynamicFieldRecord } from '@/fieldservice/model/dynamicFields'
import { PrioridadBadgeCompacta } from '@/fieldservice/model/tickets'
import { counted } from '@/lib/format'
import { grouped } from '@/lib/grouped'
import { useTenantId } from '@/lib/useTenantId'
import { Badge } from '@/ui/Badge'
import { Button, ButtonLink } from '@/ui/Button'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

/**
 * `grupo` is both the key for grouping and the heading shown above the group.
 */
export type BaseFieldEntry = { nombre: string; label: string; grupo: string }

/**
 * The keys are the values compared with `momento_uso`, and the texts explain the badges in the
 * legend. Their order here is also the order of the legend and of the groups in a card.
 */
const LEGEND = {
  creacion_coordinador: 'Al crear ticket (coordinador)',
  creacion_cliente: 'Al crear ticket (cliente)',
  informacion: 'Info general del ticket',
  cierre: 'Al cerrar ticket (técnico)',
}
/**
 * These four groups appear in every card, even when empty, so that a maintainer of the service
 * sees where fields can still be added.
 */
const ALWAYS = Object.keys(LEGEND)
/** Groups of their own, shown only where fields ask at such a closing. */
const SOMETIMES = ['cierre_exitoso', 'cierre_sin_exito', 'cierre_pausado']

type FieldsSectionProps = {
  types: TicketTypeRecord[]
  /**
   * Fields of several types together in one list; they are matched to a card by `tipo_ticket_id`.
   */
  fields: DynamicFieldRecord[]
  baseFields: BaseFieldEntry[]
  /**
   * When false, the card shows a disabled button in place of the link to the field manager.
   */
  canManage: boolean
  createType: string
}

/**
 * Types are sorted with `toSorted`, which returns a new array and leaves the prop untouched;
 * sorting in place would change data that belongs to the page.
 */
export function FieldsSection({ types, fields, baseFields, canManage, createType }: FieldsSectionProps) {
  const empresa = useTenantId()
  return (
    <Section
      title="Campos Dinámicos por Tipo de Ticket"
      subtitle="Campos personalizados según el momento de uso en el flujo del ticket"
    >
      {baseFields.length > 0 && <BaseFields entries={baseFields} />}
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2 text-muted-foreground text-xs">
        <span className="font-medium">Momentos de Uso:</span>
        {Object.entries(LEGEND).map(([moment, text]) => (
          <span key={moment} className="flex items-center gap-1.5">
            <MomentBadge moment={moment} short />
            {text}
          </span>
        ))}
      </div>
      {types.length === 0 && (
        <NoTypes
          createType={createType}
          text="Los campos dinámicos se configuran por tipo de ticket. Crea al menos un tipo de ticket antes de configurar campos."
        />
      )}
      {types
        .toSorted((one, other) => one.id - other.id)
        .map(type => {
          // Both the count in the card's header and the groups below are taken from this subset. A
          // type with 2 fields at creation and 1 at closing shows a count of 3, and then (2) and
          // (1) beside those moments.
          const own = fields.filter(({ tipo_ticket_id }) => tipo_ticket_id === type.id)
          const address = route('fieldservice.campos-dinamicos.index', { empresa, tipo_ticket_id: type.id })
          return (
            <div key={type.id} className="card">
              <header className="flex min-h-11 flex-wrap items-center gap-2.5 border-border border-b px-4 py-2">
                <h3 className="font-semibold">{type.nombre}</h3>
                <PrioridadBadgeCompacta prioridad={type.prioridad} />
                <Badge look="border border-border" icon={null}>
                  {counted(own.length, 'campo')}
                </Badge>
                {canManage ? (
                  <ButtonLink variant="outline" size="small" className="ml-auto" href={address}>
                    Gestionar Campos
                  </ButtonLink>
                ) : (
                  <Button variant="outline" size="small" className="ml-auto" disabled>
                    Gestionar Campos
                  </Button>
                )}
              </header>
              <div className="divide-y divide-border px-4">
                {[...ALWAYS, ...SOMETIMES].map(moment => {
                  // Only moments in the two constants are drawn, so a new moment needs an entry in
                  // one of them before its fields get a group here.
                  const asked = own.filter(({ momento_uso }) => momento_uso === moment)
                  // An empty group is dropped only if it is not among the permanent ones: without
                  // fields, `cierre_pausado` vanishes while `cierre` stays with a note that
                  // nothing is configured.
                  if (asked.length === 0 && !ALWAYS.includes(moment)) return null
                  return (
                    <div key={moment} className="flex flex-col gap-2.5 py-3">
                      <p className="flex items-center gap-2">
                        <MomentBadge moment={moment} short />
                        <span className="text-muted-foreground">({asked.length})</span>
                      </p>
                      {asked.length === 0 && (
                        <p className="text-muted-foreground text-xs">No hay campos configurados</p>
                      )}
                      {asked.map(field => (
                        <FieldFacts key={field.id} field={field} />
                      ))}
                    </div>
                  )
                })}
              </div>
            </div>
          )
        })}
    </Section>
  )
}

/**
 * A read-only reminder of names that are already taken. The box has a limited height and scrolls,
 * so a long list does not push the ticket types far down.
 */
function BaseFields({ entries }: { entries: BaseFieldEntry[] }) {
  // The result is spread into pairs of group name and entries, one block for each pair. `nombre`
  // serves as the key inside a block, so it must be unique within its group.
  const groups = grouped(entries, ({ grupo }) => grupo)
  return (
    <div {...scrollsByKeyboard} className="card max-h-72 overflow-y-auto p-4">
      <h3 className="font-semibold">🔐 Campos Base del Sistema (Reservados)</h3>
      <p className="text-muted-foreground">
        Estos campos ya existen como columnas fijas en todos los tickets.
        <strong> No pueden crearse como campos dinámicos.</strong>
      </p>
      {[...groups].map(([group, fields]) => (
        <div key={group} className="mt-3">
          <h4 className="font-medium text-xs">{group}</h4>
          <ul className="mt-1 flex flex-wrap gap-1.5">
            {fields.map(({ nombre, label }) => (
              <li key={nombre} className="rounded-sm bg-muted px-2 py-0.5 text-xs">
                {label}
              </li>
            ))}
          </ul>
        </div>
      ))}
    </div>
  )
}
