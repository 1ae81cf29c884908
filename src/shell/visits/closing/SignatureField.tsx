import { PenLine } from 'lucide-react'
import { useRef, useState } from 'react'
import { keepAtOnce } from '@/offline/typed/keptInput'
import { SignatureCanvas, type SignatureHandle } from '@/shell/widgets/SignatureCanvas'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Star } from '@/ui/Field'

type SignatureFieldProps = {
  label: string
  required?: boolean
  /** A JPEG data URL. */
  value: string | null
  onChange: (signature: string | null) => void
  /** The signature of the user's profile, which takes one press. */
  savedSignature?: string | null
}

/** A signature as a picture. It is drawn on a sheet of its own, where no finger that only scrolls can sign. */
export function SignatureField({ label, required, value, onChange, savedSignature }: SignatureFieldProps) {
  const [isSigning, setIsSigning] = useState(false)
  const pad = useRef<SignatureHandle>(null)
  /** A signature can't be asked for twice: as soon as it stands in the form, it is kept. */
  const take = (signature: string | null) => {
    onChange(signature)
    setTimeout(keepAtOnce)
  }
  const finish = () => {
    const drawn = pad.current?.getSignatureData()
    if (drawn && drawn !== value) take(drawn)
    setIsSigning(false)
  }

  return (
    <fieldset className="flex flex-col gap-2.5 rounded-md border border-border bg-card p-3">
      <legend className="px-1 font-medium text-muted-foreground text-sm">
        {label}
        {required && <Star />}
      </legend>
      {value && (
        <img
          src={value}
          alt={label}
          className="max-h-32 self-start rounded-md border border-border bg-white object-contain"
        />
      )}
      <div className="flex flex-wrap gap-2">
        <Button variant="outline" className="flex-1" onClick={() => setIsSigning(true)}>
          <PenLine aria-hidden />
          {value ? 'Firmar de nuevo' : 'Firmar'}
        </Button>
        {value && (
          <Button variant="ghost" onClick={() => onChange(null)}>
            Quitar
          </Button>
        )}
        {!value && savedSignature && (
          <Button variant="outline" className="flex-1" onClick={() => onChange(savedSignature)}>
            Usar mi firma guardada
          </Button>
        )}
      </div>
      <Dialog
        open={isSigning}
        onOpenChange={finish}
        title={label}
        footer={
          <Button onClick={finish} className="max-phone:h-12">
            Listo
          </Button>
        }
      >
        <SignatureCanvas ref={pad} onSave={take} />
      </Dialog>
    </fieldset>
  )
}
