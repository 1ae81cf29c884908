/*
 * Shows a closed visit as a folding section: its facts, photos, signatures and whatever actions
 * the caller adds. Most fields of the record are optional, so each part copes with a missing value
 * on its own. Signature draws one signature image and is used for both the person handing over and
 * the technician.
 */
import type { ReactNode } from 'react'
import { type FieldServiceVisitRecord, VISIT_RESULTS } from '@/fieldservice/model/visits'
import { formatDateTime } from '@/lib/format'
import { storageUrl } from '@/lib/storageUrl'
import { Gallery } from '@/shell/files/Gallery'
import { Facts } from '@/ui/Facts'
import { FoldingSection } from '@/ui/FoldingSection'

type VisitEntryProps = {
  visit: FieldServiceVisitRecord
  /**
   * Appears in the title as given; the caller does the counting.
   */
  number: number
  defaultOpen?: boolean
  /** What can be done with the visit's receipt. */
  actions?: ReactNode
}

/** One visit that has ended, with its proof. */
export function VisitEntry({ visit, number, defaultOpen, actions }: VisitEntryProps) {
  const { resultado, series, fotos, firmas, tipo_contacto } = visit
  // The index serves as key because nothing here guarantees that serials are present or distinct.
  // No series gives an empty array, and the length check then passes false on to Facts in place of
  // an empty list.
  const devices = (series ?? []).map(({ serie, modelo }, index) => (
    <li key={index} className="font-mono">
      {serie}
      {modelo && <span className="font-sans text-muted-foreground"> {modelo}</span>}
    </li>
  ))
  // A result without an entry in VISIT_RESULTS is shown by its raw value. Two labels depend on the
  // record: 'exitoso' turns 'Atendido por' into 'Entregado por', and an 'email' contact is
  // labelled 'Correo', any other 'Teléfono'.
  return (
    <FoldingSection
      title={`Visita ${number}`}
      aside={resultado && (VISIT_RESULTS[resultado] ?? resultado)}
      defaultOpen={defaultOpen}
      className="flex flex-col gap-4"
    >
      <Facts
        facts={[
          ['Fecha de Cierre', formatDateTime(visit.fecha_cierre, '-')],
          ['Técnico', visit.tecnico_datos?.nombre],
          ['Motivo', visit.motivo_cierre || false],
          ['Observaciones', visit.observaciones || false],
          ['Equipos Retirados', devices.length > 0 && <ul>{devices}</ul>],
          ['Dirección de Retiro', visit.direccion_retiro || false],
          [resultado === 'exitoso' ? 'Entregado por' : 'Atendido por', visit.nombre_entrega || false],
          [tipo_contacto === 'email' ? 'Correo' : 'Teléfono', visit.contacto_entrega || false],
          ['CUE', visit.cue?.numero_cue || false],
        ]}
      />
      {(fotos?.length ?? 0) > 0 && <Gallery photos={fotos!} />}
      <div className="flex flex-wrap gap-3 empty:hidden">
        <Signature label="Firma de quien entrega" path={firmas?.firma_entrega} />
        <Signature label="Firma del técnico" path={firmas?.firma_tecnico} />
      </div>
      {actions}
    </FoldingSection>
  )
}

function Signature({ label, path }: { label: string; path: string | null | undefined }) {
  // Returning null matters to the row around it: with neither signature the row has no children,
  // and its empty:hidden class then takes it out of the layout, gap included.
  if (!path) return null
  return (
    <figure className="flex flex-col gap-1">
      <img
        src={storageUrl(path)}
        alt={label}
        loading="lazy"
        className="h-20 rounded-md border border-border bg-white object-contain"
      />
      <figcaption className="text-muted-foreground text-xs">{label}</figcaption>
    </figure>
  )
}
