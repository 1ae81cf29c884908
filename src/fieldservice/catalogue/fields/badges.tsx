/*
 * Turns a field's stored codes into what the user sees: a badge for the moment of use, a label for
 * the type, and FieldFacts, which joins them with the field's other details. Icons and words come
 * from the model's tables, and the colours are kept here.
 */
import {
  type DynamicFieldRecord,
  FIELD_TYPES,
  type FieldType,
  USE_MOMENTS,
  type UseMoment,
} from '@/fieldservice/model/dynamicFields'
import { Badge, type Tone } from '@/ui/Badge'

const OUTLINED = 'border border-border text-foreground'
/**
 * Typed as a Record over UseMoment, so a moment added to the model does not compile until it has a
 * look here.
 */
const MOMENT_LOOKS: Record<UseMoment, { tone?: Tone; look?: string }> = {
  creacion_coordinador: { tone: 'primary' },
  creacion_cliente: { tone: 'neutral' },
  informacion: { look: OUTLINED },
  cierre: { tone: 'error' },
  cierre_exitoso: { tone: 'primary' },
  cierre_sin_exito: { tone: 'error' },
  cierre_pausado: { tone: 'neutral' },
}

/**
 * Gives the value back if the table has it as its own key, otherwise `usual`. Thus an unknown
 * moment 'otro' is shown as 'informacion' instead of failing on a missing entry. Object.hasOwn
 * also turns down inherited names such as 'toString', which `in` would accept.
 */
const known = <Key extends string>(table: Record<Key, unknown>, value: string, usual: Key): Key =>
  Object.hasOwn(table, value) ? (value as Key) : usual

/** `short` is the word of a service's page, where one group holds all closings. */
export function MomentBadge({ moment, short = false }: { moment: string; short?: boolean }) {
  const key = known<UseMoment>(USE_MOMENTS, moment, 'informacion')
  const { icon, label } = USE_MOMENTS[key]
  return (
    <Badge {...MOMENT_LOOKS[key]} icon={icon}>
      {short && key === 'cierre' ? 'Cierre' : label}
    </Badge>
  )
}

export function fieldTypeLabel(type: string): string {
  // An unknown type is labelled like 'text'.
  const { icon, label } = FIELD_TYPES[known<FieldType>(FIELD_TYPES, type, 'text')]
  return `${icon} ${label}`
}

/** What a field asks and how, on two lines. */
export function FieldFacts({
  field,
  showMoment = false,
}: {
  field: DynamicFieldRecord
  showMoment?: boolean
}) {
  // The options are checked to be a non-empty array before joining, so a field without them gets
  // no bare "Opciones:" label.
  const { etiqueta, momento_uso, tipo, requerido, es_campo_base, nombre, ayuda, opciones, orden } = field
  return (
    <div className="min-w-0 flex-1">
      <p className="flex flex-wrap items-center gap-2">
        <span className="font-semibold">{etiqueta}</span>
        {showMoment && <MomentBadge moment={momento_uso} />}
        <span className="text-muted-foreground">{fieldTypeLabel(tipo)}</span>
        {requerido && (
          <Badge tone="error" icon={null}>
            ⚠️ Obligatorio
          </Badge>
        )}
        {es_campo_base && (
          <Badge look="border border-warning text-warning-ink" icon={null}>
            🔐 Campo Base
          </Badge>
        )}
      </p>
      <p className="mt-1 flex flex-wrap gap-x-3 gap-y-0.5 text-muted-foreground text-xs">
        <code>{nombre}</code>
        {ayuda && <span>💡 {ayuda}</span>}
        {Array.isArray(opciones) && opciones.length > 0 && <span>Opciones: {opciones.join(', ')}</span>}
        <span>Orden: {orden}</span>
      </p>
    </div>
  )
}
