import { type HomeWorth, worthInWords } from '@/finance/model/rates'
import { Alert } from '@/ui/Alert'

type WorthNoteProps = {
  /** Of the document. */
  moneda: string
  worth?: HomeWorth | null
}

/** What a document in another currency comes to in the company's own; an alert where its rate looks like a slip. */
export function WorthNote({ moneda, worth }: WorthNoteProps) {
  const words = worthInWords(moneda, worth)
  if (!words) return null
  return worth?.habitual ? (
    <Alert tone="warning">{words}</Alert>
  ) : (
    <p className="text-right text-muted-foreground">{words}</p>
  )
}
