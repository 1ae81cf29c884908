/*
 * Shows the stored signature, or an invitation to register one, and opens a dialog with a drawing
 * pad. The card never holds the drawing itself: on saving it asks the pad for its picture through
 * a ref and hands that to saveSignature, which closes the dialog through the callback once the
 * server has accepted it.
 */
import { useRef, useState } from 'react'
import { saveSignature } from '@/accounts/profile/saveSignature'
import { SignatureCanvas, type SignatureHandle } from '@/shell/widgets/SignatureCanvas'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Dialog } from '@/ui/Dialog'

/** The signature that goes on documents and reports. */
export function SignatureCard({ signature }: { signature?: string | null }) {
  // Closing the dialog unmounts the pad, so cancelling drops what was drawn.
  const [drawing, setDrawing] = useState(false)
  // Null until the pad is mounted. Without a picture saveSignature gets null and returns without
  // calling back, so the dialog stays open.
  const pad = useRef<SignatureHandle>(null)
  return (
    <Card
      title="Firma"
      action={
        <Button variant="ghost" size="small" className="text-primary-ink" onClick={() => setDrawing(true)}>
          {signature ? 'Cambiar firma' : 'Registrar firma'}
        </Button>
      }
    >
      {signature ? (
        <img src={signature} alt="Tu firma" className="max-h-28 rounded-sm bg-white object-contain" />
      ) : (
        <p className="text-muted-foreground">
          Regístrala una vez y úsala en informes y documentos sin volver a dibujarla.
        </p>
      )}
      {drawing && (
        <Dialog
          open
          onOpenChange={setDrawing}
          title="Tu firma"
          className="max-w-lg"
          footer={
            <>
              <Button variant="outline" onClick={() => setDrawing(false)}>
                Cancelar
              </Button>
              <Button
                onClick={() =>
                  saveSignature(pad.current?.getSignatureData() ?? null, () => setDrawing(false))
                }
              >
                Guardar Firma
              </Button>
            </>
          }
        >
          <SignatureCanvas ref={pad} onSave={() => undefined} />
        </Dialog>
      )}
    </Card>
  )
}
