/*
 * Opens the shared country form without a country and has it posted to `paises.store`, with an
 * extra text for a write that waits offline.
 */
import { CountryForm } from '@/accounts/geography/CountryForm'

export default function CountryCreate() {
  return (
    <CountryForm
      title="Nuevo País"
      subtitle="Crear un nuevo país en el sistema"
      submitText="Crear País"
      method="POST"
      url={route('paises.store')}
      words={{
        loading: 'Creando país...',
        success: 'País creado exitosamente',
        failed: 'Error al crear el país',
        waiting: 'País guardado offline. Se sincronizará cuando tengas conexión.',
      }}
    />
  )
}
