/*
 * Opens the shared country form on an existing country and sends the changes with PUT to that
 * country's route. Its words include one for changes that wait offline.
 */
import { CountryForm } from '@/accounts/geography/CountryForm'
import type { Country } from '@/shell/places/geography'

export default function CountryEdit({ pais }: { pais: Country }) {
  return (
    <CountryForm
      country={pais}
      title="Editar País"
      subtitle={pais.nombre_pais}
      submitText="Actualizar País"
      method="PUT"
      url={route('paises.update', pais.id)}
      words={{
        loading: 'Actualizando país...',
        success: 'País actualizado exitosamente',
        failed: 'Error al actualizar el país',
        waiting: 'Cambios guardados offline. Se sincronizarán cuando tengas conexión.',
      }}
    />
  )
}
