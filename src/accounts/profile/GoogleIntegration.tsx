/*
 * Shows whether a Google account is linked and lets the user link or unlink it. The linked prop
 * picks the view and nothing here changes it: both actions go to the server, and the card switches
 * when the parent passes a new value. Unlinking asks for confirmation first, while linking goes
 * through a dialog that takes the address of the account.
 */
import { router } from '@inertiajs/react'
import { CalendarDays, Check, Link2, Mail, Unlink } from 'lucide-react'
import { useState } from 'react'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { refusedOffline } from '@/shell/forms/refusedOffline'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { ask } from '@/ui/ask'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input } from '@/ui/Field'

/** The user's Google account, with which visits and meetings reach their calendar. */
export function GoogleIntegration({ linked, account }: { linked: boolean; account?: string | null }) {
  // Says only whether the dialog is mounted, not whether an account is linked. Closing unmounts
  // the dialog, so an address typed earlier is gone at the next opening.
  const [linking, setLinking] = useState(false)
  const unlink = async () => {
    const sure = await ask({
      title: '¿Desvincular tu cuenta de Google?',
      description: 'Lo que agendes en Velora dejará de llegar a tu calendario.',
      confirmText: 'Desvincular',
    })
    // The order matters: a declined question stops at the first test, so the offline check runs
    // only after a yes, and the request only when both let it through.
    if (sure && !refusedOffline()) router.delete(route('profile.google.disconnect'), { preserveScroll: true })
  }
  return (
    <Card
      title="Google"
      action={
        linked && (
          <Badge tone="success" icon={<Check />}>
            Vinculada
          </Badge>
        )
      }
      className="flex flex-col items-start gap-3"
    >
      {linked ? (
        <>
          <p className="flex min-w-0 items-center gap-2">
            <Mail className="size-4 shrink-0 text-muted-foreground" aria-hidden />
            <span className="truncate">{account ?? 'Cuenta de Google'}</span>
          </p>
          <Button variant="outline" onClick={() => void unlink()}>
            <Unlink />
            Desvincular
          </Button>
        </>
      ) : (
        <>
          <p className="flex gap-2 text-muted-foreground">
            <CalendarDays className="mt-0.5 size-4 shrink-0" aria-hidden />
            Vincula tu cuenta para llevar visitas, tareas y reuniones a tu Google Calendar.
          </p>
          <Button variant="outline" onClick={() => setLinking(true)}>
            <Link2 />
            Vincular cuenta
          </Button>
        </>
      )}
      {linking && <LinkDialog onClose={() => setLinking(false)} />}
    </Card>
  )
}

/**
 * Owns the address being typed and its errors; the parent only decides whether the dialog exists.
 */
function LinkDialog({ onClose }: { onClose: () => void }) {
  const { fields, errors, change, send, busy } = useWriteForm({ google_email: '' })
  const submit = async () => {
    // Google's own question comes next, as the dialog's text says, so there is no point in
    // starting without a connection.
    if (refusedOffline()) return
    const options = { preserveScroll: true, neverWaits: true }
    // The outcome has to be awaited, since it decides whether to close. If isDone turns it down,
    // the dialog stays open with the typed address, and an error for google_email appears at the
    // field.
    if (isDone(await send('POST', route('profile.google.connect'), options))) onClose()
  }
  return (
    <FormDialog
      open
      onClose={onClose}
      title="Vincular cuenta de Google"
      description="Google te pedirá permiso para que Velora escriba en tu calendario."
      submitText="Continuar"
      busyText="Conectando..."
      busy={busy}
      onSubmit={() => void submit()}
      checksItself
    >
      <Field label="Correo de Google" error={errors.google_email}>
        <Input
          type="email"
          placeholder="nombre@gmail.com"
          value={fields.google_email}
          onChange={event => change({ google_email: event.target.value })}
        />
      </Field>
    </FormDialog>
  )
}
