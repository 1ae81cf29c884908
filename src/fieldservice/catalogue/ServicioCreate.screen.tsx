/*
 * Opens the shared service form without a `service`, with the categories to choose from and the
 * wording for a new one; the form itself holds the fields and the sending.
 */
import { type CategoryChoice, ServiceForm } from '@/fieldservice/catalogue/ServiceForm'

const WORDS = {
  headTitle: 'Nuevo Servicio',
  title: 'Nuevo Servicio',
  subtitle: 'Crear un nuevo servicio de FieldService',
  submit: 'Crear Servicio',
  offline: 'Sin conexión a internet. Algunos datos podrían no estar actualizados.',
  namePlaceholder: 'ej: Instalación de POS',
  descriptionPlaceholder: 'Descripción detallada del servicio',
}

export default function ServicioCreate({ categorias }: { categorias: CategoryChoice[] }) {
  return <ServiceForm categories={categorias} words={WORDS} />
}
