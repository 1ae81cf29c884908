/*
 * Shows one consultation read-only in a dialog: its facts first, then the vital signs that have a
 * reading. Everything comes from the consulta prop and nothing is kept in state, so the caller
 * decides which record is shown and when the dialog is open. The state badge takes its colour from
 * stateTone, the same lookup the list of consultations uses.
 */
import { stateTone } from '@/crm/clinical/ConsultasTab'
import { formatFecha } from '@/crm/clinical/patient'
import { type ConsultaClinica, VITAL_SIGNS } from '@/crm/model/clinical'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Facts } from '@/ui/Facts'

type ConsultaDetailModalProps = { open: boolean; onClose: () => void; consulta: ConsultaClinica }

/**
 * Object.entries widens the keys to plain strings; the cast restores them so that each name can
 * index signos_vitales. The order of VITAL_SIGNS is the order on screen.
 */
const VITALS = Object.entries(VITAL_SIGNS) as [keyof typeof VITAL_SIGNS, { label: string; unit: string }][]

/** A consultation to read, with what was measured. */
export function ConsultaDetailModal({ open, onClose, consulta }: ConsultaDetailModalProps) {
  // A sign that is missing, null, an empty text or the number 0 is left out. If none remains, the
  // dialog says that nothing was recorded instead of drawing an empty grid.
  const measured = VITALS.filter(([name]) => consulta.signos_vitales?.[name])
  // Keeps the line breaks typed into the long texts. A missing or empty value is passed on as it
  // is, without a span around it.
  const text = (value?: string | null) => value && <span className="whitespace-pre-line">{value}</span>
  return (
    <Dialog
      open={open}
      onOpenChange={isOpen => isOpen || onClose()}
      title="Consulta Médica"
      description={[formatFecha(consulta.fecha_consulta), consulta.especialidad].filter(Boolean).join(' · ')}
      footer={
        <Button variant="outline" onClick={onClose}>
          Cerrar
        </Button>
      }
    >
      <Facts
        facts={[
          [
            'Estado',
            <Badge key="state" tone={stateTone(consulta.estado)} className="capitalize">
              {consulta.estado}
            </Badge>,
          ],
          ['Motivo', text(consulta.motivo_consulta)],
          ['Diagnóstico', text(consulta.diagnostico)],
          ['Indicaciones', text(consulta.indicaciones)],
          ['Médico', consulta.medico_nombre],
        ]}
      />
      <h4 className="mt-5 mb-2 font-semibold">Signos Vitales</h4>
      {measured.length ? (
        <dl className="grid grid-cols-2 gap-2 phone:grid-cols-3">
          {measured.map(([name, { label, unit }]) => (
            <div key={name} className="rounded-md bg-muted px-3 py-2">
              <dt className="text-muted-foreground text-xs">{label}</dt>
              <dd className="font-medium tabular-nums">
                {consulta.signos_vitales?.[name]} {unit}
              </dd>
            </div>
          ))}
        </dl>
      ) : (
        <p className="text-muted-foreground">Sin signos vitales registrados</p>
      )}
    </Dialog>
  )
}
