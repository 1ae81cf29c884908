/*
 * Opens the shared equipment type form without a record, worded for a new one.
 */
import { EquipmentTypeForm } from '@/fieldservice/catalogue/EquipmentTypeForm'

export default function TipoEquipoCreate() {
  return (
    <EquipmentTypeForm
      title="Nuevo Tipo de Equipo"
      subtitle="Crea un nuevo tipo de equipo para servicios"
      submitText="Crear Tipo de Equipo"
    />
  )
}
