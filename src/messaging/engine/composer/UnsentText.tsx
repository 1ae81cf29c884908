/*
 * Shows a text that was never sent, with a button that copies it and a toast that tells whether
 * that worked; an empty text renders nothing.
 */
import { Copy } from 'lucide-react'
import { copyText } from '@/lib/device/copyText'
import { Button } from '@/ui/Button'
import { toast } from '@/ui/toast'

/** What was being written where nobody may write any more: it can be taken along. */
export function UnsentText({ text }: { text: string }) {
  if (!text) return null
  // Handles both outcomes itself, so a refused copy ends in the error toast and the click can drop
  // the promise.
  const copy = () =>
    copyText(text).then(
      () => toast.success('Texto copiado'),
      () => toast.error('No se pudo copiar el texto'),
    )
  return (
    <div className="mt-2 flex basis-full items-end gap-2">
      <p className="wrap-anywhere max-h-32 min-w-0 flex-1 overflow-y-auto whitespace-pre-line rounded-md bg-muted px-3 py-2 text-foreground">
        <span className="block text-muted-foreground text-xs">Lo que escribiste no se envió:</span>
        {text}
      </p>
      <Button variant="outline" onClick={() => void copy()}>
        <Copy /> Copiar
      </Button>
    </div>
  )
}
