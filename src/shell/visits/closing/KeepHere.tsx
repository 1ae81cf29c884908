import { useEffect, useRef } from 'react'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'

/** For a closing that gets no answer: the phone sends it later, and the technician goes on to the next merchant. */
export function KeepHere({ onKeep }: { onKeep: () => void }) {
  const button = useRef<HTMLButtonElement>(null)
  // The form may be read anywhere, and only its end says why nothing happens.
  useEffect(() => {
    button.current?.scrollIntoView({ block: 'nearest' })
  }, [])
  return (
    <Alert tone="error">
      <p className="font-medium">El servidor no responde.</p>
      <p>Guarda el cierre y sigue con tu día: saldrá solo cuando haya conexión.</p>
      <Button ref={button} variant="outline" className="mt-2" onClick={onKeep}>
        Guardar en este teléfono
      </Button>
    </Alert>
  )
}
