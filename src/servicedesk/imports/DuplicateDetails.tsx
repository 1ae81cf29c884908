/*
 * Explains a doubtful import row according to its `tipo`, in small coloured boxes. The details
 * arrive in `datos_originales`, either as an object or as JSON text, and `detailsOf` brings both
 * to one shape before the `switch` picks a layout. Two kinds set the sent values beside the stored
 * ones, and two describe a move between merchants. A row with unreadable details or an unlisted
 * kind draws nothing.
 */
import clsx from 'clsx'
import type { ReactNode } from 'react'
import type { ImportDuplicateRecord } from '@/servicedesk/imports/merchantImport'

type Value = string | number | null | undefined
type Terminal = { ddll?: Value; valorizado?: Value } | null
type Person = { contacto_nombre?: Value; contacto_telefono?: Value } | null
/**
 * Every field is optional because each kind of row reads its own few: `serie_existente_bd` needs
 * `datos_excel` and `serie_existente`, `contacto_duplicado` needs `datos_excel` and
 * `contacto_existente`.
 */
type Details = {
  datos_excel?: (Terminal & Person) | null
  serie_existente?: Terminal
  contacto_existente?: Person
  datos_actualizados?: Terminal
  comercio_anterior?: Value
  comercio_nuevo?: Value
  codigo_comercio?: Value
  serie?: Value
}

/**
 * An object is taken as it is, and null becomes undefined, so the caller has a single empty case
 * to handle.
 */
function detailsOf({ datos_originales }: ImportDuplicateRecord): Details | undefined {
  if (typeof datos_originales !== 'string') return (datos_originales as Details | null) ?? undefined
  try {
    const details: unknown = JSON.parse(datos_originales)
    // Text such as `null` or `5` parses without an error but has no fields to read, so it counts
    // as no details, just like broken JSON.
    return typeof details === 'object' && details !== null ? details : undefined
  } catch {
    return undefined
  }
}

/** What a row clashed with, in the words of its kind. */
export function DuplicateDetails({ row }: { row: ImportDuplicateRecord }) {
  // This kind is answered before the details are read, since its message uses none of them and
  // must appear even when they are missing.
  if (row.tipo === 'serie_duplicada_excel') {
    return (
      <Box tone="warning" title="📋 Duplicada en Excel">
        <p>Serie aparece múltiples veces en el archivo</p>
      </Box>
    )
  }
  const details = detailsOf(row)
  if (!details) return null
  const { datos_excel, comercio_anterior, comercio_nuevo, codigo_comercio, serie } = details
  switch (row.tipo) {
    case 'serie_existente_bd':
      return (
        <Pair
          sent={<TerminalLines of={datos_excel} />}
          stored={<TerminalLines of={details.serie_existente} />}
        />
      )
    case 'contacto_duplicado':
      return (
        <Pair
          sent={<PersonLines of={datos_excel} />}
          stored={<PersonLines of={details.contacto_existente} />}
        />
      )
    case 'serie_transferida':
      return (
        <div className="flex flex-col gap-1">
          <Box tone="info" title="🔄 Transferencia:">
            <Line name="De:" value={comercio_anterior} />
            <Line name="A:" value={comercio_nuevo} />
            <Line name="Serie:" value={serie} />
          </Box>
          <Box tone="success" title="✅ Datos actualizados:">
            <TerminalLines of={details.datos_actualizados} />
          </Box>
        </div>
      )
    // The destination comes from `codigo_comercio` here, whereas `serie_transferida` reads it from
    // `comercio_nuevo`.
    case 'serie_cambio_comercio':
      return (
        <Box tone="accent" title="🔄 Cambio de comercio:">
          <Line name="Desde:" value={comercio_anterior} />
          <Line name="Hacia:" value={codigo_comercio} />
          <p>Se transferirá la serie</p>
        </Box>
      )
    default:
      return null
  }
}

/**
 * Its keys are the tones that `Box` accepts, so a tone added here can be used there at once.
 */
const TONES = {
  info: 'bg-info-soft text-info-ink',
  success: 'bg-success-soft text-success-ink',
  warning: 'bg-warning-soft text-warning-ink',
  accent: 'bg-primary-soft text-primary-ink',
  muted: 'bg-muted text-foreground',
}

function Box({ tone, title, children }: { tone: keyof typeof TONES; title: string; children: ReactNode }) {
  return (
    <div className={clsx('min-w-0 rounded-md px-2 py-1 text-xs', TONES[tone])}>
      <p className="font-medium">{title}</p>
      {children}
    </div>
  )
}

const Pair = ({ sent, stored }: { sent: ReactNode; stored: ReactNode }) => (
  <div className="flex gap-1 *:flex-auto *:basis-24">
    <Box tone="info" title="Excel:">
      {sent}
    </Box>
    <Box tone="muted" title="BD:">
      {stored}
    </Box>
  </div>
)

/**
 * Shows the value as given: a missing one leaves just the label. Callers that want `N/A` pass the
 * value through `known` first.
 */
const Line = ({ name, value }: { name: string; value: Value }) => (
  <p className="wrap-anywhere">
    {name} {value}
  </p>
)

/**
 * Compares with each empty value by name instead of testing for falsy, so a `valorizado` of 0 is
 * shown as 0 and not as `N/A`.
 */
const known = (value: Value) => (value === null || value === undefined || value === '' ? 'N/A' : value)

/**
 * `of` itself may be missing or null; both lines are still drawn, each with `N/A`, so the two
 * sides of a `Pair` keep the same lines.
 */
const TerminalLines = ({ of }: { of?: Terminal }) => (
  <>
    <Line name="DDLL:" value={known(of?.ddll)} />
    <Line name="Val:" value={known(of?.valorizado)} />
  </>
)

const PersonLines = ({ of }: { of?: Person }) => (
  <>
    <Line name="Nombre:" value={known(of?.contacto_nombre)} />
    <Line name="Tel:" value={known(of?.contacto_telefono)} />
  </>
)
