/*
 * Lists the consultations of a clinical history as cards and passes each action on to the parent
 * through callbacks. Opening, editing and creating all leave this component with the record
 * concerned, or with none for a new one; no dialog or request is handled here. The permission
 * flags decide which controls are drawn. The module also holds what its neighbours share: the base
 * props of the panels and the mapping from a consultation's state to a badge tone.
 */
import { CalendarDays, ChevronRight, Pencil, Plus, Stethoscope } from 'lucide-react'
import { Panel } from '@/crm/clinical/Panel'
import type { FormatFecha, Patient } from '@/crm/clinical/patient'
import type { ConsultaClinica, HistoriaClinica } from '@/crm/model/clinical'
import { Badge, type Tone } from '@/ui/Badge'
import { Button } from '@/ui/Button'

/**
 * The common base of the tab props here and in the notes tab, which each add their own callbacks.
 * A change here reaches both.
 */
export type PanelProps = {
  historiaClinica: HistoriaClinica
  contacto: Patient
  /**
   * The flags only show or hide controls; they do not guard the callbacks themselves.
   */
  puedeCrear: boolean
  puedeEditar: boolean
  puedeEliminar: boolean
  formatFecha: FormatFecha
}

type ConsultasTabProps = PanelProps & {
  onNuevaConsulta: () => void
  onEditarConsulta: (consulta: ConsultaClinica) => void
  onVerConsulta: (consulta: ConsultaClinica) => void
}

/**
 * Keyed by plain string with undefined in the value type, so the compiler insists on a fallback
 * for states that have no entry.
 */
const STATE_TONES: Record<string, Tone | undefined> = { completada: 'success', cancelada: 'error' }
/**
 * 'completada' gives success and 'cancelada' gives error; anything else, such as 'programada',
 * comes out neutral. The detail dialog calls this too, so both views agree.
 */
export const stateTone = (estado: string) => STATE_TONES[estado] ?? 'neutral'

export function ConsultasTab(props: ConsultasTabProps) {
  const { historiaClinica, puedeCrear, puedeEditar, onNuevaConsulta, onEditarConsulta, onVerConsulta } = props
  // A history without a list counts as an empty one. The list element below is then not rendered,
  // and Panel receives false as its children next to the text for the empty case.
  const consultas = historiaClinica.consultas ?? []
  return (
    <Panel
      title="Consultas Médicas"
      description="Historial de consultas y atenciones"
      add={
        puedeCrear && {
          icon: <Plus />,
          text: 'Nueva Consulta',
          firstText: 'Registrar primera consulta',
          onPress: onNuevaConsulta,
        }
      }
      empty={{ icon: Stethoscope, text: 'No hay consultas registradas' }}
    >
      {consultas.length > 0 && (
        <ul className="flex flex-col gap-2.5">
          {consultas.map(consulta => (
            <li key={consulta.id} className="card relative flex items-center gap-2 p-4 hover:bg-muted/50">
              <div className="min-w-0 flex-1">
                <p className="flex flex-wrap items-center gap-2">
                  <span className="inline-flex items-center gap-1.5 font-medium">
                    <CalendarDays className="size-4 text-muted-foreground" aria-hidden />
                    {props.formatFecha(consulta.fecha_consulta)}
                  </span>
                  {consulta.especialidad && (
                    <span className="badge border border-border leading-5!">{consulta.especialidad}</span>
                  )}
                  <Badge tone={stateTone(consulta.estado)} className="capitalize">
                    {consulta.estado}
                  </Badge>
                </p>
                {/* The whole card opens it: its button lies over everything but the other controls. */}
                <button
                  type="button"
                  className="mt-1.5 text-left after:absolute after:inset-0 after:rounded-[inherit]"
                  onClick={() => onVerConsulta(consulta)}
                >
                  {consulta.motivo_consulta}
                </button>
                {consulta.diagnostico && (
                  <p className="mt-1 line-clamp-2 text-muted-foreground">
                    Diagnóstico: {consulta.diagnostico}
                  </p>
                )}
                {consulta.medico_nombre && (
                  <p className="mt-1 text-muted-foreground">Dr(a). {consulta.medico_nombre}</p>
                )}
              </div>
              {puedeEditar && (
                <Button
                  variant="ghost"
                  size="icon"
                  className="relative"
                  aria-label={`Editar consulta del ${props.formatFecha(consulta.fecha_consulta)}`}
                  onClick={() => onEditarConsulta(consulta)}
                >
                  <Pencil />
                </Button>
              )}
              <ChevronRight className="size-4 shrink-0 text-muted-foreground" aria-hidden />
            </li>
          ))}
        </ul>
      )}
    </Panel>
  )
}
