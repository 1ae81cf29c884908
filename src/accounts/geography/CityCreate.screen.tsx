/*
 * Opens the shared city form without a city, so that it starts blank and active, and has it posted
 * to `ciudades.store`.
 */
import { type CityChoices, CityForm } from '@/accounts/geography/CityForm'

export default function CityCreate({ paises, regiones }: CityChoices) {
  return (
    <CityForm
      paises={paises}
      regiones={regiones}
      title="Nueva Ciudad"
      subtitle="Crear una nueva ciudad en el sistema"
      submitText="Crear Ciudad"
      method="POST"
      url={route('ciudades.store')}
      words={{
        loading: 'Creando ciudad...',
        success: 'Ciudad creada exitosamente',
        failed: 'Error al crear la ciudad',
      }}
      offlineText="No puedes crear ciudades sin conexión a internet"
    />
  )
}
