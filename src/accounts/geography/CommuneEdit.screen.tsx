/*
 * Opens the shared commune form on an existing commune and sends the changes with PUT to that
 * commune's route. The subtitle is the name from the page's props, so it does not follow the
 * typing.
 */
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
      method="PUT"
      url={route('comunas.update', comuna.id)}
      words={{
        loading: 'Actualizando comuna...',
        success: 'Comuna actualizada exitosamente',
        failed: 'Error al actualizar la comuna',
      }}
    />
  )
}
