import { Loading } from '@/ui/Loading'

export type LoaderStatus = 'LOADING' | 'FAILURE' | 'SUCCESS'

/** What stands in the place of a map that isn't there yet, or can't come. */
export function MapLoadStatus({ status }: { status: LoaderStatus }) {
  if (status === 'SUCCESS') return null
  return (
    <div className="flex flex-1 flex-col items-center justify-center gap-2 bg-muted p-6 text-muted-foreground">
      {status === 'LOADING' ? (
        <>
          <Loading />
          Cargando mapa...
        </>
      ) : (
        <p role="alert">Error al cargar Google Maps</p>
      )}
    </div>
  )
}
