import { type CityChoices, CityForm } from '@/accounts/geography/CityForm'
import type { City } from '@/shell/places/geography'

export default function CityEdit({ ciudad, paises, regiones }: CityChoices & { ciudad: City }) {
  return (
    <CityForm
      city={ciudad}
      paises={paises}
      regiones={regiones}
      title="Editar Ciudad"
      subtitle={ciudad.nombre_ciudad}
      submitText="Actualizar Ciudad"
      draftKey={`ciudades_edit_${ciudad.id}`}
      method="put"
      url={route('ciudades.update', ciudad.id)}
      texts={{
        loading: 'Actualizando ciudad...',
        success: 'Ciudad actualizada exitosamente',
        error: 'Error al actualizar la ciudad',
        offline: 'No puedes actualizar ciudades sin conexión a internet',
      }}
    />
  )
}
