/*
 * Sets up RegionForm for a region that does not exist yet: no region is passed, so the fields
 * start from their defaults, and the data goes by POST to regiones.store.
 */
import type { CountryChoice } from '@/accounts/geography/RegionFields'
import { RegionForm } from '@/accounts/geography/RegionForm'

export default function RegionCreate({ paises }: { paises: CountryChoice[] }) {
  return (
    <RegionForm
      paises={paises}
      title="Nueva Región"
      subtitle="Crear una nueva región en el sistema"
      submitText="Crear Región"
      method="POST"
      url={route('regiones.store')}
      words={{
        loading: 'Creando región...',
        success: 'Región creada exitosamente',
        failed: 'Error al crear la región',
      }}
      offlineText="No puedes crear nuevas regiones sin conexión."
    />
  )
}
