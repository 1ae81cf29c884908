import { ArrowLeft } from 'lucide-react'
import { Button } from '@/ui/Button'

/** On a phone, from an open conversation to the others. */
export function BackToList({ onClick }: { onClick: () => void }) {
  return (
    <Button
      variant="ghost"
      size="icon"
      className="-mx-2"
      aria-label="Volver a conversaciones"
      title="Volver a conversaciones"
      onClick={onClick}
    >
      <ArrowLeft />
    </Button>
  )
}
