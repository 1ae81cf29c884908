/*
 * Lists the notes of a clinical history as cards, with an icon and colour by type and a highlight
 * for the important ones. Creating and editing are passed to the parent through callbacks, while
 * removal is given to RemoveButton together with the address of the note. The flags for creating,
 * editing and deleting each govern their own control.
 */
import {
  Activity,
  ClipboardList,
  Clock,
  FileText,
  type LucideIcon,
  Pencil,
  Plus,
  TriangleAlert,
} from 'lucide-react'
import type { PanelProps } from '@/crm/clinical/ConsultasTab'
import { Panel } from '@/crm/clinical/Panel'
import { RemoveButton } from '@/crm/clinical/RemoveButton'
import type { NotaClinica } from '@/crm/model/clinical'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'

type NotasTabProps = PanelProps & {
  /**
   * Maps a stored type to the name shown for it. A type without an entry is shown under its stored
   * value, so the label is not left blank.
   */
  tiposNota: Record<string, string>
  onNuevaNota: () => void
  onEditarNota: (nota: NotaClinica) => void
}

/**
 * Serves both as the look of ordinary notes and as the fallback for types that LOOKS does not
 * know.
 */
const PLAIN: [LucideIcon, string] = [FileText, 'text-info']
/**
 * The icon component and its colour class travel as a pair. The undefined in the value type makes
 * the compiler demand a fallback at the lookup.
 */
const LOOKS: Record<string, [LucideIcon, string] | undefined> = {
  nota_clinica: PLAIN,
  recordatorio: [Clock, 'text-warning'],
  alerta: [TriangleAlert, 'text-error'],
  seguimiento: [Activity, 'text-success'],
}

export function NotasTab(props: NotasTabProps) {
  const { historiaClinica, tiposNota, puedeCrear, puedeEditar, puedeEliminar, formatFecha } = props
  // A history without notes is treated as an empty list, which leaves the list element out and
  // Panel with its empty text.
  const notas = historiaClinica.notas ?? []
  return (
    <Panel
      title="Notas Clínicas"
      description="Observaciones, recordatorios y alertas"
      add={
        puedeCrear && {
          icon: <Plus />,
          text: 'Nueva Nota',
          firstText: 'Crear primera nota',
          onPress: props.onNuevaNota,
        }
      }
      empty={{ icon: ClipboardList, text: 'No hay notas registradas' }}
    >
      {notas.length > 0 && (
        <ul className="flex flex-col gap-2.5">
          {notas.map(nota => {
            // The name needs its capital: JSX takes a lower-case tag for an HTML element, not for
            // a component held in a variable.
            const [Icon, color] = LOOKS[nota.tipo] ?? PLAIN
            return (
              <li
                key={nota.id}
                className={`card flex items-start gap-3 p-4 ${nota.importante ? 'border-warning! bg-warning-soft!' : ''}`}
              >
                <Icon className={`mt-0.5 size-4 shrink-0 ${color}`} aria-hidden />
                <div className="min-w-0 flex-1">
                  <p className="flex flex-wrap items-center gap-2">
                    <span className="wrap-anywhere font-medium">{nota.titulo}</span>
                    {nota.importante && <Badge tone="warning">Importante</Badge>}
                    <span className="badge border border-border leading-5!">
                      {tiposNota[nota.tipo] ?? nota.tipo}
                    </span>
                  </p>
                  <p className="wrap-anywhere mt-1 whitespace-pre-line">{nota.contenido}</p>
                  <p className="mt-2 text-muted-foreground text-xs">
                    {formatFecha(nota.created_at)}
                    {nota.creador && ` • ${nota.creador.nombre}`}
                  </p>
                </div>
                <div className="flex shrink-0 max-phone:flex-col">
                  {puedeEditar && (
                    <Button
                      variant="ghost"
                      size="icon"
                      aria-label={`Editar ${nota.titulo}`}
                      onClick={() => props.onEditarNota(nota)}
                    >
                      <Pencil />
                    </Button>
                  )}
                  {puedeEliminar && (
                    <RemoveButton
                      name={nota.titulo}
                      question="¿Eliminar esta nota?"
                      address={route('crm.historia-clinica.notas.destroy', nota.id)}
                    />
                  )}
                </div>
              </li>
            )
          })}
        </ul>
      )}
    </Panel>
  )
}
