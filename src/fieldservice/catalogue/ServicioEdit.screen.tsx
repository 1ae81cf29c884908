/*
 * Opens the shared service form on an existing service, with wording that names it. The key is the
 * service's id, so React builds a new form when another service arrives and nothing typed for the
 * former one is carried over.
 */
import { type CategoryChoice, ServiceForm } from '@/fieldservice/catalogue/ServiceForm'
import type { ServiceRecord } from '@/fieldservice/model/catalogue'

type ServicioEditProps = { servicio: ServiceRecord; categorias: CategoryChoice[] }

export default function ServicioEdit({ servicio, categorias }: ServicioEditProps) {
  return (
    <ServiceForm
      key={servicio.id}
      service={servicio}
      categories={categorias}
      words={{
        headTitle: `Editar ${servicio.nombre}`,
        title: 'Editar Servicio',
        subtitle: `Modificando: ${servicio.nombre}`,
        submit: 'Actualizar Servicio',
        offline: 'Sin conexión a internet. Los cambios no se podrán guardar.',
        namePlaceholder: 'ej: Soporte Técnico IT',
        descriptionPlaceholder: 'Descripción general del servicio',
      }}
    />
  )
}
