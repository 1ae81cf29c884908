import { type CityChoices, CityForm } from '@/accounts/geography/CityForm'

export default function CityCreate({ paises, regiones }: CityChoices) {
  return (
    <CityForm
      paises={paises}
      regiones={regiones}
      title="Nueva Ciudad"
      subtitle="Crear una nueva ciudad en el sistema"
      submitText="Crear Ciudad"
      draftKey="ciudades_create_draft"
      method="post"
      url={route('ciudades.store')}
      texts={{
        loading: 'Creando ciudad...',
        success: 'Ciudad creada exitosamente',
        error: 'Error al crear la ciudad',
        offline: 'No puedes crear ciudades sin conexión a internet',
      }}
    />
  )
}
