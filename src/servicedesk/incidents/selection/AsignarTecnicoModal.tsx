/*
 * Offers the technicians in the shared dialog, with an extra entry for taking the present one
 * away.
 */
import { Cog } from 'lucide-react'
import { nameOfTechnician, type Tecnico } from '@/servicedesk/incidents/list/people'
import { AssignmentDialog } from '@/servicedesk/incidents/selection/AssignmentDialog'

/** Stands for taking the technician away. */
export const SIN_TECNICO = '_REMOVE_'

type AsignarTecnicoModalProps = {
  isOpen: boolean
  onClose: () => void
  tecnicos?: Tecnico[]
  incidentesCount: number
  /** Called with a technician's id, or with `SIN_TECNICO`. */
  onAsignar: (tecnico: string) => void
}

export function AsignarTecnicoModal({ tecnicos = [], ...rest }: AsignarTecnicoModalProps) {
  // The picker deals in strings, so ids are turned into them here and back into numbers by whoever
  // handles `onAsignar`. An empty name falls through to the next one, and at last to `?`.
  const people = tecnicos.map(tecnico => ({
    value: String(tecnico.id),
    label: nameOfTechnician(tecnico),
    initial: (tecnico.nombre || tecnico.name || '?').charAt(0),
  }))
  // The entry for removal comes first and is there even when the list of technicians is empty.
  return (
    <AssignmentDialog
      {...rest}
      icon={<Cog aria-hidden />}
      title="Asignar Técnico Terreno"
      label="Seleccionar Técnico de Terreno"
      placeholder="Seleccione un técnico..."
      note='Los tickets seleccionados serán asignados al técnico de terreno, o se quitará la asignación si selecciona "Sin técnico"'
      people={[
        { value: SIN_TECNICO, label: 'Sin técnico (quitar asignación)', initial: '✕', isRemoval: true },
        ...people,
      ]}
    />
  )
}
