import { Field, Input } from '@/ui/Field'
import { SecretInput } from '@/ui/SecretInput'

export type BankLogin = { username: string; password: string }
export const NO_LOGIN: BankLogin = { username: '', password: '' }

type BankLoginFieldsProps = {
  login: BankLogin
  onChange: (login: BankLogin) => void
  disabled?: boolean
}

/** What somebody signs in to the bank with. The browser neither fills it in nor keeps it as a password of this site. */
export const BankLoginFields = ({ login, onChange, disabled }: BankLoginFieldsProps) => (
  <>
    <Field label="Usuario del banco">
      <Input
        value={login.username}
        onChange={event => onChange({ ...login, username: event.target.value })}
        autoComplete="off"
        data-1p-ignore
        spellCheck={false}
        disabled={disabled}
      />
    </Field>
    <Field label="Contraseña del banco">
      <SecretInput
        value={login.password}
        onValueChange={password => onChange({ ...login, password })}
        disabled={disabled}
      />
    </Field>
  </>
)
