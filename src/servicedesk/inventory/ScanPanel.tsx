/*
 * Posts each scanned or typed serial and turns the reply into a verdict. `CodeField` hands
 * capitalised codes to `codes.take`, `useCodes` has `receive` as its handler, and `CodeLog` reads
 * the same `codes`. A recorded receipt also calls `onReceived`, so the parent learns of it.
 */
import { CodeField } from '@/shell/codes/CodeField'
import { CodeLog } from '@/shell/codes/CodeLog'
import { type CodeVerdict, useCodes } from '@/shell/codes/useCodes'
import { tellEndedSession } from '@/shell/forms/endedSession'
import { judgedCall } from '@/shell/forms/judgedCall'
import { complaintOf } from '@/shell/forms/write'
import { Card } from '@/ui/Card'
import { toast } from '@/ui/toast'

type ScanReply = { success: boolean; message: string; tipo: string }

const UNSENT = 'Error de conexión al procesar el escaneo'

/** The log has them all: a pile of messages would only cover it. */
const tell = {
  success: (text: string) => toast.success(text, { id: 'scan', duration: 3000 }),
  error: (text: string) => toast.error(text, { id: 'scan-error', duration: 5000 }),
}

/** Terminals as they come in at the warehouse, one scan after the other. */
export function ScanPanel({ onReceived }: { onReceived: () => void }) {
  const receive = async (serie: string): Promise<CodeVerdict> => {
    const url = route('qpl.inventario.scan-retirar')
    const outcome = await judgedCall<ScanReply>('POST', url, { body: { serie } })
    if (outcome.kind === 'recorded') {
      tell.success(outcome.data.message)
      onReceived()
      return { tone: 'success', text: outcome.data.message }
    }
    // A refusal with an `offline` error counts as lost, like an outcome that is neither recorded
    // nor refused. A plain refusal isn't lost and shows its own complaint; a lost scan shows
    // `UNSENT`, except after a sign-out, which keeps its complaint.
    const isLost = outcome.kind !== 'refused' || 'offline' in outcome.errors
    const text = isLost && outcome.kind !== 'signedOut' ? UNSENT : complaintOf(outcome)
    // An ended session has its own announcement instead of the error toast; the verdict is
    // returned either way.
    if (outcome.kind === 'signedOut') tellEndedSession(false)
    else tell.error(text)
    return { tone: 'error', text, isLost }
  }
  const codes = useCodes(receive)
  return (
    <Card title="Recepción en bodega" className="flex flex-col gap-3">
      <CodeField
        aria-label="Serie recibida"
        placeholder="Escanea o escribe una serie"
        onCode={(code, byCamera) => codes.take(code.toUpperCase(), byCamera)}
      />
      <CodeLog codes={codes} />
    </Card>
  )
}
