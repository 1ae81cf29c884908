/*
 * Draws one visit of a ticket as a folding card that starts open: result, technician, equipment,
 * delivery, reason for closing, notes, photos and signatures. Each block appears only when its
 * data is there, so a visit with little data gives a short card. Equipment and the CUE number also
 * need a successful result. Paths of photos and signatures pass through one helper to become
 * addresses.
 */
import { Camera, UserRound } from 'lucide-react'
import type { ReactNode } from 'react'
import { type FieldServiceVisitRecord, VISIT_RESULTS, visitNumber } from '@/fieldservice/model/visits'
import { storageUrl } from '@/lib/storageUrl'
import { Badge, type Tone } from '@/ui/Badge'
import { FoldingSection } from '@/ui/FoldingSection'

/**
 * A result not listed here gets no tone, and its badge falls back to the raw value where no label
 * exists either.
 */
const TONES: Record<string, Tone> = { exitoso: 'success', sin_exito: 'error', en_espera: 'warning' }
/**
 * The class names are written out in full because Tailwind finds them by reading the source; names
 * put together from pieces would get no styles.
 */
const BOXES = { success: 'bg-success-soft', info: 'bg-info-soft', error: 'bg-error-soft' }

/**
 * A coloured box whose title is optional; the reason for closing goes without one.
 */
const Box = ({
  title,
  tone,
  children,
}: {
  title?: string
  /**
   * Limited to the three tones that have a background above, so a new tone needs its entry there
   * first.
   */
  tone: keyof typeof BOXES
  children: ReactNode
}) => (
  <div className={`rounded-md p-3 ${BOXES[tone]}`}>
    {title && <p className="pb-1 font-semibold">{title}</p>}
    {children}
  </div>
)

/** What came of one visit; the pieces and their number are told of those that succeeded. */
export function VisitCard({ visit, place }: { visit: FieldServiceVisitRecord; place: number }) {
  // All of these may be missing, which is why each is tested before use. A bare length of 0 would
  // be printed by React as "0", so the lists are tested with "> 0".
  const { resultado, series, fotos, firmas, cue, contacto_entrega, tipo_contacto, nombre_entrega } = visit
  // Exact match: a missing or unfamiliar result counts as not successful and hides both the
  // equipment and the CUE number.
  const isGood = resultado === 'exitoso'
  // Raises only the first letter, so "email" reads "Email". Null or an empty string passes through
  // unchanged, and its row is then left out.
  const kind = tipo_contacto && tipo_contacto.charAt(0).toUpperCase() + tipo_contacto.slice(1)
  // The delivery box opens for a name or a contact; a contact type alone does not open it, since
  // it only describes the contact. The signature block opens when at least one of the two is
  // there. Photos use their path as key, so a path should occur once per visit.
  return (
    <FoldingSection
      defaultOpen
      title={
        <span className="flex flex-wrap items-center gap-2">
          Visita #{visitNumber(visit, place)}
          {resultado && (
            <Badge tone={TONES[resultado]} icon={null}>
              {VISIT_RESULTS[resultado] ?? resultado}
            </Badge>
          )}
        </span>
      }
      aside={
        visit.fecha_cierre && <span className="text-muted-foreground text-sm">{visit.fecha_cierre}</span>
      }
    >
      <div className="flex flex-col gap-3">
        {visit.tecnico_datos?.nombre && (
          <p className="flex items-center gap-1.5">
            <UserRound className="size-4 text-muted-foreground" aria-hidden /> Técnico:{' '}
            {visit.tecnico_datos.nombre}
          </p>
        )}
        {isGood && series && series.length > 0 && (
          <Box tone="success" title={`Series de Equipos (${series.length})`}>
            {series.map(({ serie, modelo }, index) => (
              <p key={index}>
                Serie: <span className="font-mono">{serie || '-'}</span>
                {modelo && ` Modelo: ${modelo}`}
              </p>
            ))}
          </Box>
        )}
        {visit.direccion_retiro && <p>Dirección de retiro: {visit.direccion_retiro}</p>}
        {(nombre_entrega || contacto_entrega) && (
          <Box tone="info" title="Datos de Entrega">
            {nombre_entrega && <p>Nombre: {nombre_entrega}</p>}
            {contacto_entrega && <p>Contacto: {contacto_entrega}</p>}
            {kind && <p>Tipo: {kind}</p>}
          </Box>
        )}
        {visit.motivo_cierre && <Box tone="error">Motivo de cierre: {visit.motivo_cierre}</Box>}
        {visit.observaciones && <p className="whitespace-pre-line">Observaciones: {visit.observaciones}</p>}
        {fotos && fotos.length > 0 && (
          <div>
            <p className="flex items-center gap-1.5 pb-1.5">
              <Camera className="size-4 text-muted-foreground" aria-hidden /> Fotos ({fotos.length})
            </p>
            <div className="flex flex-wrap gap-2">
              {fotos.map((photo, index) => (
                <a key={photo} href={storageUrl(photo)} target="_blank" rel="noopener noreferrer">
                  <img
                    src={storageUrl(photo)}
                    alt={`Foto ${index + 1}`}
                    loading="lazy"
                    className="size-20 rounded-md object-cover"
                  />
                </a>
              ))}
            </div>
          </div>
        )}
        {(firmas?.firma_entrega || firmas?.firma_tecnico) && (
          <div>
            <p className="pb-1.5">Firmas</p>
            <div className="flex flex-wrap gap-4">
              <Signature path={firmas.firma_entrega} name="Firma Entrega" />
              <Signature path={firmas.firma_tecnico} name="Firma Técnico" />
            </div>
          </div>
        )}
        {isGood && cue && (
          <Box tone="info" title="Número CUE">
            <p className="font-mono">{cue.numero_cue}</p>
            {contacto_entrega && (
              <p className="text-sm">
                Enviado por {tipo_contacto === 'email' ? 'Email' : 'WhatsApp'} a: {contacto_entrega}
              </p>
            )}
          </Box>
        )}
      </div>
    </FoldingSection>
  )
}

/**
 * Gives nothing for a missing path, so the caller can list both signatures and a visit with one of
 * them shows just that one. The image is fitted whole into its frame, where the photos above are
 * cropped to a square.
 */
const Signature = ({ path, name }: { path?: string | null; name: string }) =>
  path ? (
    <figure>
      <img
        src={storageUrl(path)}
        alt={name}
        className="h-20 w-32 rounded-md border border-border bg-white object-contain"
      />
      <figcaption className="text-muted-foreground text-xs">{name}</figcaption>
    </figure>
  ) : null
