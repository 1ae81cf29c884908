/*
 * Opens the shared commune form without a commune, so that it starts blank and active, and has it
 * posted to `comunas.store`.
 */
import type { RegionChoice } from '@/accounts/geography/CityFields'
import { CommuneForm } from '@/accounts/geography/CommuneForm'

export default function CommuneCreate({ regiones }: { regiones: RegionChoice[] }) {
  return (
    <CommuneForm
      regiones={regiones}
      title="Nueva Comuna"
      subtitle="Crear una nueva comuna en el sistema"
      submitText="Crear Comuna"
      method="POST"
      url={route('comunas.store')}
      words={{
        loading: 'Creando comuna...',
        success: 'Comuna creada exitosamente',
        failed: 'Error al crear la comuna',
      }}
    />
  )
}
