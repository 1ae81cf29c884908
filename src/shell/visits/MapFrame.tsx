import { useEffect, useState } from 'react'

const PATIENCE_MS = 15_000

/** A map of another site. No frame tells that it failed, so one that takes too long counts as failed. */
export function MapFrame({ address, title = 'Mapa del comercio' }: { address: string; title?: string }) {
  const [loaded, setLoaded] = useState<string>()
  const [late, setLate] = useState<string>()
  useEffect(() => {
    const timer = setTimeout(() => setLate(address), PATIENCE_MS)
    return () => clearTimeout(timer)
  }, [address])
  return (
    <div className="relative aspect-4/3 bg-muted phone:aspect-21/9">
      {loaded !== address && (
        <p role="status" className="absolute inset-0 flex items-center justify-center text-muted-foreground">
          {late === address ? 'No se pudo cargar el mapa' : 'Cargando mapa...'}
        </p>
      )}
      <iframe
        title={title}
        className="relative block size-full border-0"
        src={address}
        onLoad={() => setLoaded(address)}
        allow="geolocation"
      />
    </div>
  )
}
