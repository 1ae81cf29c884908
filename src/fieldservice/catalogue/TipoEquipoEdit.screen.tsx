/*
 * Opens the shared equipment type form on an existing record; keyed by its id, the form starts
 * afresh when another record arrives.
 */
import { EquipmentTypeForm } from '@/fieldservice/catalogue/EquipmentTypeForm'
import type { EquipmentTypeRecord } from '@/fieldservice/model/catalogue'

export default function TipoEquipoEdit({ tipoEquipo }: { tipoEquipo: EquipmentTypeRecord }) {
  return (
    <EquipmentTypeForm
      key={tipoEquipo.id}
      type={tipoEquipo}
      title="Editar Tipo de Equipo"
      subtitle={`Modificando: ${tipoEquipo.nombre}`}
      submitText="Actualizar Tipo de Equipo"
    />
  )
}
