/*
 * Draws the page of one service from a header and up to three sections. The props are shared out
 * here: equipment types go to AssociationSection, fields and base fields to FieldsSection, and
 * both also take the same `shared` bundle of service id, ticket types, permission and create link.
 * TemplatesSection gets just the service id and loads its own list, so it is left out when
 * routeIfKnown gives nothing for its index route.
 */
import { Head } from '@inertiajs/react'
import { Plus, Settings2 } from 'lucide-react'
import { AssociationSection } from '@/fieldservice/catalogue/AssociationSection'
import { type BaseFieldEntry, FieldsSection } from '@/fieldservice/catalogue/FieldsSection'
import { TemplatesSection } from '@/fieldservice/catalogue/TemplatesSection'
import type { TicketTypeRecord } from '@/fieldservice/model/catalogue'
import type { DynamicFieldRecord } from '@/fieldservice/model/dynamicFields'
import { routeIfKnown } from '@/lib/routes'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'

type ServicioConfiguracionShowProps = {
  servicio: { id: number; nombre: string }
  tiposTickets: TicketTypeRecord[]
  tiposEquipo: { id: number; nombre: string }[]
  campos: DynamicFieldRecord[]
  camposBase: BaseFieldEntry[]
  puedeGestionar: boolean
}

/** What one service asks and prints: equipment and fields by ticket type, and its work orders. */
export default function ServicioConfiguracionShow(props: ServicioConfiguracionShowProps) {
  const { servicio, tiposTickets, tiposEquipo, campos, camposBase, puedeGestionar } = props
  const empresa = useTenantId()
  // Built once because it has two uses: the header's button, which is there when puedeGestionar is
  // true, and the `shared` bundle. Both have to lead to the creation page of this same service.
  const createType = route('fieldservice.servicios.tipos-tickets.create', { empresa, servicio: servicio.id })
  const shared = { servicio: servicio.id, types: tiposTickets, canManage: puedeGestionar, createType }
  return (
    <AppLayout
      header={
        <PageHeader
          title={servicio.nombre}
          subtitle="Configuración del servicio"
          icon={<Settings2 />}
          backHref={route('fieldservice.configuracion.index', empresa)}
          actions={
            puedeGestionar ? [{ label: 'Nuevo Tipo de Ticket', icon: <Plus />, href: createType }] : []
          }
        />
      }
    >
      <Head title={`Configuración de ${servicio.nombre}`} />
      <AssociationSection {...shared} equipment={tiposEquipo} />
      <FieldsSection {...shared} fields={campos} baseFields={camposBase} />
      {routeIfKnown('fieldservice.plantillas-ot.index', { empresa, servicio: servicio.id }) && (
        <TemplatesSection servicio={servicio.id} />
      )}
    </AppLayout>
  )
}
