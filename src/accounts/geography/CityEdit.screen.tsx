/*
 * Opens the shared city form on an existing city and sends the changes with PUT to that city's
 * route. The subtitle comes from the page's props, not from the fields, so it stays put while the
 * name is typed over.
 */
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
      method="PUT"
      url={route('ciudades.update', ciudad.id)}
      words={{
        loading: 'Actualizando ciudad...',
        success: 'Ciudad actualizada exitosamente',
        failed: 'Error al actualizar la ciudad',
      }}
      offlineText="No puedes actualizar ciudades sin conexión a internet"
    />
  )
}
