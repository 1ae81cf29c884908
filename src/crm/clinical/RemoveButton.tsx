/*
 * Asks `question` in a browser confirm and sends a DELETE to `address` only after a yes; the
 * button stays disabled while `useBusy` reports it as running.
 */
import { Trash2 } from 'lucide-react'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { Button } from '@/ui/Button'

type RemoveButtonProps = { name: string; question: string; address: string }

export function RemoveButton({ name, question, address }: RemoveButtonProps) {
  const { busy, run } = useBusy()
  return (
    <Button
      variant="ghost"
      size="icon"
      aria-label={`Eliminar ${name}`}
      disabled={busy}
      onClick={() => {
        if (confirm(question)) void run(() => write('DELETE', address))
      }}
    >
      <Trash2 />
    </Button>
  )
}
