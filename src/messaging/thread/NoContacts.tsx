import { Button } from '@/ui/Button'

type NoContactsProps = { children?: string; retry: (() => void) | undefined }

/** In the place of people: why there are none, or that nobody knows. */
export const NoContacts = ({ children, retry }: NoContactsProps) => (
  <div className="flex flex-col items-center gap-3 px-4 py-8 text-center text-muted-foreground">
    {retry ? 'No pudimos cargar los contactos' : children}
    {retry && (
      <Button variant="outline" onClick={retry}>
        Reintentar
      </Button>
    )}
  </div>
)
