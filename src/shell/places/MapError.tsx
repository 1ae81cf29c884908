/*
 * Turns the technical message of a failed map into a text for the reader by searching it for known
 * fragments. A geocoding failure and a refusal over billing have their own wording; whatever else
 * comes is shown with the message itself. The caller's classes are passed on to the panel, which
 * can so take the size of the map it replaces.
 */
import clsx from 'clsx'
import { type LucideIcon, MapPin, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'

/** Says in the place of a map why there is none. */
export function MapError({ message, className }: { message: string; className: string }) {
  // This has to come first: "Geocoding REST failed: REQUEST_DENIED" fits the billing check below
  // as well, but is reported as an address that could not be placed.
  if (message.includes('Geocoding failed') || message.includes('Geocoding REST failed')) {
    return (
      <MapPanel icon={MapPin} className={clsx('border-border bg-muted text-muted-foreground', className)}>
        <p className="font-medium text-foreground">No se pudo ubicar la dirección en el mapa.</p>
        <p>Puedes ingresar las coordenadas manualmente si las conoces.</p>
      </MapPanel>
    )
  }
  // A fragment is enough, so "BillingNotEnabledMapError" is recognised too.
  const needsBilling = message.includes('REQUEST_DENIED') || message.includes('BillingNotEnabled')
  return (
    <MapPanel
      icon={TriangleAlert}
      className={clsx('border-warning/30 bg-warning-soft text-warning-ink', className)}
    >
      {needsBilling ? (
        <>
          <p className="font-medium">
            Mapa no disponible: la API de Google Maps requiere facturación habilitada en Google Cloud Console.
          </p>
          <p>Contacta al administrador para habilitar la facturación en el proyecto de Google Cloud.</p>
        </>
      ) : (
        <p>Error al cargar el mapa: {message}</p>
      )}
    </MapPanel>
  )
}

type MapPanelProps = { icon: LucideIcon; className: string; children: ReactNode }

/** Takes the place of a map that can't be shown. */
function MapPanel({ icon: Icon, className, children }: MapPanelProps) {
  return (
    <div
      role="status"
      className={clsx('flex flex-col items-center justify-center gap-1 border p-4 text-center', className)}
    >
      <Icon className="mb-1 size-7 opacity-70" strokeWidth={1.5} aria-hidden />
      {children}
    </div>
  )
}
