import type { RegionChoice } from '@/accounts/geography/CityFields'
import { CommuneForm } from '@/accounts/geography/CommuneForm'
import type { Commune } from '@/shell/places/geography'

export default function CommuneEdit({ comuna, regiones }: { comuna: Commune; regiones: RegionChoice[] }) {
  return (
    <CommuneForm
      commune={comuna}
      regiones={regiones}
      title="Editar Comuna"
      subtitle={comuna.nombre}
      submitText="Actualizar Comuna"
      draftKey={`comunas_edit_draft_${comuna.id}`}
      method="put"
      url={route('comunas.update', comuna.id)}
      texts={{
        loading: 'Actualizando comuna...',
        success: 'Comuna actualizada exitosamente',
        error: 'Error al actualizar la comuna',
        offline: 'No hay conexión a internet. Los cambios se guardarán cuando se restaure la conexión.',
      }}
    />
  )
}
