import { Field, Input } from '@/ui/Field'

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
      <Input
        type="password"
        value={login.password}
        onChange={event => onChange({ ...login, password: event.target.value })}
        autoComplete="new-password"
        data-1p-ignore
        disabled={disabled}
      />
    </Field>
  </>
)
