/*
 * Asks for a yes, and for a line of text where `requireInput` is set, then runs the caller's
 * `onConfirm` and waits for it. Returning normally clears the text and closes; throwing leaves the
 * dialog as it was, to try again. While it runs, neither closing nor a second confirmation gets
 * through.
 */
import { CircleCheck, CircleX, TriangleAlert } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTyped } from '@/offline/typed/useTyped'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Input } from '@/ui/Field'

type ModalConfirmacionProps = {
  isOpen: boolean
  onClose: () => void
  /** It may take its time; when it fails the dialog stays, with what was typed. */
  onConfirm: (input: string) => unknown
  title?: ReactNode
  message?: ReactNode
  confirmText?: string
  cancelText?: string
  /**
   * The `string & {}` lets in other words without losing the suggestions for the three known ones.
   * An unknown word gets the look of a warning.
   */
  type?: 'danger' | 'success' | 'warning' | (string & {})
  requireInput?: boolean
  inputPlaceholder?: string
}

/**
 * Stands apart from KINDS because it is also the fallback for a `type` that has no entry there.
 */
const WARNING = { icon: TriangleAlert, look: 'text-warning-ink', variant: 'default' } as const
const KINDS: Record<
  string,
  { icon: typeof CircleX; look: string; variant: 'default' | 'destructive' | 'success' }
> = {
  danger: { icon: CircleX, look: 'text-error-ink', variant: 'destructive' },
  success: { icon: CircleCheck, look: 'text-success-ink', variant: 'success' },
  warning: WARNING,
}

/** Asks before an invoice changes hands, and for a reason where one is wanted. */
export function ModalConfirmacion({
  isOpen,
  onClose,
  onConfirm,
  title = '¿Estás seguro?',
  message = 'Esta acción no se puede deshacer.',
  confirmText = 'Confirmar',
  cancelText = 'Cancelar',
  type = 'warning',
  requireInput = false,
  inputPlaceholder = 'Escribe aquí...',
}: ModalConfirmacionProps) {
  // Gets the title as well. The invoice list puts action and number in it, so two questions there
  // differ in their title.
  const [input, setInput] = useTyped('respuesta', '', String(title))
  const [isProcessing, setProcessing] = useState(false)
  const { icon: Icon, look, variant } = KINDS[type] ?? WARNING
  // Blanks alone don't count as a reason. Without `requireInput` nothing is ever missing.
  const isMissing = requireInput && input.trim() === ''
  // Serves the cancel button and the dialog's own closing alike. Giving up also throws away what
  // was typed.
  const close = () => {
    if (isProcessing) return
    setInput('')
    onClose()
  }
  // Repeats the conditions that disable the button, because Enter in the field comes here without
  // passing the button.
  const confirm = async () => {
    if (isMissing || isProcessing) return
    setProcessing(true)
    try {
      // The text goes out as typed, not trimmed. Clearing and closing stand after the await, so a
      // failure skips both.
      await onConfirm(input)
      setInput('')
      onClose()
    } catch {
      // Whoever failed has said why.
    } finally {
      // Runs after a failure too; otherwise the buttons would stay disabled and `close` would
      // refuse.
      setProcessing(false)
    }
  }
  return (
    <Dialog
      open={isOpen}
      onOpenChange={open => open || close()}
      staysOpen={input !== ''}
      title={
        <span className="flex items-center gap-2">
          <Icon className={`size-5 ${look}`} aria-hidden /> {title}
        </span>
      }
      footer={
        <>
          <Button variant="outline" onClick={close} disabled={isProcessing}>
            {cancelText}
          </Button>
          <Button variant={variant} onClick={() => void confirm()} disabled={isProcessing || isMissing}>
            {isProcessing ? 'Procesando...' : confirmText}
          </Button>
        </>
      }
    >
      <p className="text-muted-foreground">{message}</p>
      {requireInput && (
        <Input
          className="mt-3"
          data-first-focus
          aria-label={inputPlaceholder}
          placeholder={inputPlaceholder}
          value={input}
          disabled={isProcessing}
          onChange={event => setInput(event.target.value)}
          onKeyDown={event => {
            if (event.key === 'Enter') void confirm()
          }}
        />
      )}
    </Dialog>
  )
}
