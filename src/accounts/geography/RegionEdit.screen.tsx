/*
 * Sets up RegionForm for an existing region: its values fill the fields, its name is the subtitle
 * and its id goes into the PUT address. Passing the region also keeps RegionForm from handing the
 * data to the queue by itself.
 */
import type { CountryChoice } from '@/accounts/geography/RegionFields'
import { RegionForm } from '@/accounts/geography/RegionForm'
import type { Region } from '@/shell/places/geography'

export default function RegionEdit({ region, paises }: { region: Region; paises: CountryChoice[] }) {
  return (
    <RegionForm
      region={region}
      paises={paises}
      title="Editar Región"
      subtitle={region.nombre}
      submitText="Actualizar Región"
      method="PUT"
      url={route('regiones.update', region.id)}
      words={{
        loading: 'Actualizando región...',
        success: 'Región actualizada exitosamente',
        failed: 'Error al actualizar la región',
      }}
      offlineText="No puedes actualizar regiones sin conexión."
    />
  )
}
