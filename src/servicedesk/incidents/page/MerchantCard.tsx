/*
 * Shows who the merchant of an incident is, where it stands and whom to contact, with a way to a
 * map. The record may carry two sets of place data, the received and the confirmed, and the card
 * picks one set for both street and area. It sends nothing itself: the two dialogs do the writing,
 * and the card draws what the `incidente` prop then holds.
 */
import { MapPin } from 'lucide-react'
import { useState } from 'react'
import { CardAction } from '@/servicedesk/incidents/page/CardAction'
import { MerchantDataModal } from '@/servicedesk/incidents/page/MerchantDataModal'
import { ValidacionDatosModal } from '@/servicedesk/incidents/page/ValidacionDatosModal'
import { joined, nameOf } from '@/servicedesk/model/address'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import { buildMapsLink } from '@/servicedesk/model/incidenteFormatters'
import { Badge } from '@/ui/Badge'
import { Button, buttonClass } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'

/**
 * One value for both dialogs, so they can't be open together; null means neither is.
 */
type Open = 'place' | 'data' | null

/** Which merchant it is, and where. */
export function MerchantCard({ incidente, canEdit }: { incidente: IncidentRecord; canEdit: boolean }) {
  const [open, setOpen] = useState<Open>(null)
  // The iframe exists only while this is true, so no map is requested until somebody asks for it.
  // Hiding the map removes the frame, and showing it again loads it anew.
  const [showsMap, setShowsMap] = useState(false)
  const { direccion_validada, numero_validado, local_validado, dir_concat } = incidente
  // The street decides: with direccion_validada null or empty, the address counts as unconfirmed
  // even if a number or unit is filled in. The card then shows dir_concat, or '-' if that is empty
  // too, with the badge "Sin validar".
  const confirmed = direccion_validada && joined([direccion_validada, numero_validado, local_validado], ' ')
  // Follows the same choice as the street, so a confirmed street never stands beside the received
  // area. There is no mixing per field: a confirmed address without comuna_validada doesn't borrow
  // the received commune.
  const area = confirmed
    ? joined([incidente.comuna_validada, incidente.ciudad_validada, incidente.region_validada])
    : joined([nameOf(incidente.comuna), incidente.ciudad, nameOf(incidente.region)])
  // Without canEdit the two buttons are left out, `open` stays null and neither dialog can appear;
  // the map is there for everybody. buildMapsLink is called with `true` for the link to a new tab
  // and without it for the address that the iframe embeds.
  return (
    <Card
      title="Comercio"
      action={
        canEdit && (
          <span className="flex gap-1">
            <CardAction onClick={() => setOpen('data')}>Editar</CardAction>
            <CardAction onClick={() => setOpen('place')}>Validar datos</CardAction>
          </span>
        )
      }
      className="flex flex-col gap-4"
    >
      <div className="grid grid-cols-1 gap-x-8 gap-y-2.5 phone:grid-cols-2">
        <Facts
          facts={[
            ['Código', incidente.codigo_comercio],
            ['Nombre', incidente.nombre_fantasia],
            ['Razón social', incidente.razon_social],
            ['RUT', incidente.comercio?.rut],
          ]}
        />
        <Facts
          facts={[
            [
              'Dirección',
              <span key="address" className="flex flex-col items-start gap-1">
                {confirmed || dir_concat || '-'}
                {confirmed ? (
                  <Badge tone="success">Validada</Badge>
                ) : (
                  <Badge tone="warning">Sin validar</Badge>
                )}
              </span>,
            ],
            ['Comuna', area],
            [
              'Contacto',
              joined(
                [incidente.contacto_validado, incidente.telefono_validado, incidente.correo_validado],
                ' · ',
              ),
            ],
          ]}
        />
      </div>
      <div className="flex flex-wrap gap-2">
        <a
          href={buildMapsLink(incidente, true)}
          target="_blank"
          rel="noopener noreferrer"
          className={buttonClass({ variant: 'outline' })}
        >
          <MapPin aria-hidden />
          Cómo llegar
        </a>
        <Button variant="outline" aria-expanded={showsMap} onClick={() => setShowsMap(!showsMap)}>
          {showsMap ? 'Ocultar mapa' : 'Ver mapa'}
        </Button>
      </div>
      {showsMap && (
        <iframe
          title="Mapa del comercio"
          src={buildMapsLink(incidente)}
          loading="lazy"
          referrerPolicy="no-referrer"
          className="h-64 w-full rounded-md border border-border"
        />
      )}
      <ValidacionDatosModal isOpen={open === 'place'} onClose={() => setOpen(null)} incidente={incidente} />
      <MerchantDataModal isOpen={open === 'data'} onClose={() => setOpen(null)} incidente={incidente} />
    </Card>
  )
}
