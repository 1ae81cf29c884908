import clsx from 'clsx'
import { Eye, EyeOff, Trash2, Undo2 } from 'lucide-react'
import { type ComponentProps, useState } from 'react'
import { Button } from '@/ui/Button'
import { Input } from '@/ui/Field'

type SecretInputProps = Omit<ComponentProps<typeof Input>, 'value' | 'onChange' | 'type'> & {
  value: string
  onValueChange: (secret: string) => void
  /**
   * The server has one already, and keeps it while nothing is typed. Some servers send a mask in its place, which has to
   * go back to them unchanged: then the mask.
   */
  stored?: boolean | string
}

/**
 * Keys, tokens and other people's passwords: what is stored is never shown, only that there is something. The browser
 * neither fills it in nor offers to keep it. Stands in a `Field`; one's own password is a `PasswordField`.
 */
export function SecretInput({
  value,
  onValueChange,
  stored = false,
  className,
  required,
  ...rest
}: SecretInputProps) {
  const [isShown, setShown] = useState(false)
  const mask = typeof stored === 'string' ? stored : ''
  const isKept = Boolean(stored) && value === mask
  const isRemoved = mask !== '' && value === ''
  const Icon = isShown ? EyeOff : Eye
  return (
    <span className="relative">
      <Input
        type={isShown ? 'text' : 'password'}
        autoComplete="new-password"
        data-1p-ignore
        spellCheck={false}
        required={required && !isKept}
        value={isKept ? '' : value}
        placeholder={
          isKept ? 'Guardado. Escribe para cambiarlo' : isRemoved ? 'Se quitará al guardar' : undefined
        }
        onChange={event => onValueChange(event.target.value || mask)}
        className={clsx('pr-11', className)}
        {...rest}
      />
      {!isKept && value !== '' && (
        <Corner label={isShown ? 'Ocultar' : 'Mostrar'} onClick={() => setShown(!isShown)}>
          <Icon />
        </Corner>
      )}
      {mask !== '' && isKept && (
        <Corner label="Quitar" onClick={() => onValueChange('')}>
          <Trash2 />
        </Corner>
      )}
      {isRemoved && (
        <Corner label="Conservar" onClick={() => onValueChange(mask)}>
          <Undo2 />
        </Corner>
      )}
    </span>
  )
}

type CornerProps = { label: string; onClick: () => void; children: React.ReactNode }

const Corner = ({ label, onClick, children }: CornerProps) => (
  <Button
    variant="ghost"
    size="icon"
    className="absolute! top-0 right-0"
    aria-label={label}
    title={label}
    onClick={onClick}
  >
    {children}
  </Button>
)
