/*
 * Shows how a provider's ticket ended, in one of three ways. Without pickup data it gives the
 * reason for an unsuccessful closing; with data that providerPickup can't turn into a pickup it
 * shows an error; otherwise it lays out the person, devices, photos and signatures. The two early
 * returns must stay in this order, since the error is meant for data that exists but yields
 * nothing.
 */
import { storageUrl } from '@/lib/storageUrl'
import { type ProviderTicketRecord, providerPickup } from '@/servicedesk/model/providerTicket'
import { Alert } from '@/ui/Alert'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'

/** What was taken away, from whom, and the proof of it. */
export function PickupRecord({ ticket }: { ticket: ProviderTicketRecord }) {
  // The absence of datos_retiro is what marks a closing without success here; no result field is
  // consulted. An empty observation gets the fallback text as well.
  if (!ticket.datos_retiro) {
    return <Card title="Cierre sin éxito">{ticket.observaciones || 'Sin motivo registrado'}</Card>
  }
  const pickup = providerPickup(ticket)
  if (!pickup) return <Alert tone="error">Error al cargar datos de cierre</Alert>
  // An empty address and an empty list of serials both reach Facts as false instead of a blank
  // value. Serials are keyed by position, so the same number listed twice still gets two distinct
  // keys.
  const { direccion_retiro, tipo_contacto, series, fotos, firma_entrega, firma_tecnico } = pickup
  return (
    <>
      <Card title="Datos de quien entrega">
        <Facts
          facts={[
            ['Dirección de retiro', direccion_retiro || false],
            ['Nombre', pickup.nombre_entrega],
            [tipo_contacto === 'email' ? 'Email' : 'Teléfono', pickup.contacto_entrega],
          ]}
        />
      </Card>
      <Card title="Equipos Retirados">
        <Facts
          facts={[
            ['Cantidad', pickup.cantidad_equipos],
            [
              'Series',
              series.length > 0 && (
                <ul className="font-mono">
                  {series.map((serie, index) => (
                    <li key={index}>{serie}</li>
                  ))}
                </ul>
              ),
            ],
            ['Fecha y Hora de Retiro', pickup.fecha_retiro],
          ]}
        />
      </Card>
      {fotos.length > 0 && (
        <Card title="Fotos de Retiro">
          <ul className="grid grid-cols-3 gap-2.5 phone:grid-cols-5">
            {fotos.map((path, index) => (
              <li key={path}>
                <a href={storageUrl(path)} target="_blank" rel="noopener noreferrer">
                  <img
                    src={storageUrl(path)}
                    alt={`Foto ${index + 1}`}
                    loading="lazy"
                    className="aspect-square w-full rounded-md border border-border object-cover"
                  />
                </a>
              </li>
            ))}
          </ul>
        </Card>
      )}
      <Signature title="Firma de quien entrega" image={firma_entrega} />
      <Signature title="Firma del técnico" image={firma_tecnico} />
    </>
  )
}

function Signature({ title, image }: { title: string; image: string }) {
  // A signature that was not captured arrives as an empty string and leaves out the whole card,
  // title included.
  if (!image) return null
  return (
    <Card title={title}>
      <img
        src={storageUrl(image)}
        alt={title}
        className="max-h-32 rounded-md border border-border bg-white object-contain"
      />
    </Card>
  )
}
