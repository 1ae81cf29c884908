import { Copy } from 'lucide-react'
import { Button } from '@/ui/Button'
import { toast } from '@/ui/toast'

type TakenOverProps = {
  /** The colleague's name. */
  name?: string
  /** What was being written here. */
  text: string
}

/** In the composer's place once a colleague answers: nothing that was typed is lost with it. */
export function TakenOver({ name, text }: TakenOverProps) {
  const copy = async () => {
    await navigator.clipboard.writeText(text)
    toast.success('Texto copiado')
  }
  return (
    <div className="border-border border-t bg-card px-4 py-3">
      <p role="status" className="text-muted-foreground">
        {name || 'Otro agente'} atiende ahora esta conversación.
      </p>
      {text && (
        <div className="mt-2 flex items-end gap-2">
          <p className="wrap-anywhere max-h-32 min-w-0 flex-1 overflow-y-auto whitespace-pre-line rounded-md bg-muted px-3 py-2">
            <span className="block text-muted-foreground text-xs">Lo que escribiste no se envió:</span>
            {text}
          </p>
          <Button variant="outline" onClick={() => void copy()}>
            <Copy /> Copiar
          </Button>
        </div>
      )}
    </div>
  )
}
