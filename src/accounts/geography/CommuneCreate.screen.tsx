import type { RegionChoice } from '@/accounts/geography/CityFields'
import { CommuneForm } from '@/accounts/geography/CommuneForm'

export default function CommuneCreate({ regiones }: { regiones: RegionChoice[] }) {
  return (
    <CommuneForm
      regiones={regiones}
      title="Nueva Comuna"
      subtitle="Crear una nueva comuna en el sistema"
      submitText="Crear Comuna"
      draftKey="comunas_create_draft"
      method="post"
      url={route('comunas.store')}
      texts={{
        loading: 'Creando comuna...',
        success: 'Comuna creada exitosamente',
        error: 'Error al crear la comuna',
        offline: 'No hay conexión a internet. La comuna se guardará cuando se restaure la conexión.',
      }}
    />
  )
}
